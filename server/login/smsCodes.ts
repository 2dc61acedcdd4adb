import { md5 } from '../core/md5'
import { refusalCode, refuse } from '../core/refuse'
import { perWorld } from '../world/collections'
import { sampleCode } from '../world/sampleAccounts'

const refused = (text: string) => refuse(refusalCode.refused, text)

/** How soon a phone may be sent another code, and how long one is good. */
const pauseMs = 60_000
const validForMs = 5 * 60_000
const triesAllowed = 5

type Purpose = 'login' | 'resetPassword' | 'bindPhone' | 'registerCounselor' | 'withdrawal'

/** Codes sent by SMS: each is for one phone and one purpose, and good for one use. */
class SmsCodes {
  private readonly sent = new Map<string, { at: number; wrongTries: number; isUsed: boolean }>()

  constructor(private readonly now: () => Date) {}

  send(purpose: Purpose, phone: string): void {
    if (!/^1[3-9]\d{9}$/.test(phone)) refused('手机号格式不对')
    const at = this.now().getTime()
    const last = this.sent.get(purpose + phone)
    if (last && at - last.at < pauseMs) refused('验证码发送过于频繁，请稍后再试')
    this.sent.set(purpose + phone, { at, wrongTries: 0, isUsed: false })
  }

  /** Refuses all but the right code, which stays good. */
  check(purpose: Purpose, phone: string, code: string) {
    const sent = this.sent.get(purpose + phone) ?? refused('请先获取验证码')
    if (sent.isUsed) refused('验证码已失效，请重新获取')
    if (this.now().getTime() - sent.at > validForMs) refused('验证码已过期，请重新获取')
    if (sent.wrongTries >= triesAllowed) refused('错误次数过多，请重新获取验证码')
    if (code === sampleCode) return sent
    sent.wrongTries++
    return refused('验证码错误')
  }

  use(purpose: Purpose, phone: string, code: string): void {
    this.check(purpose, phone, code).isUsed = true
  }
}

/** `VITE_SIGNATURE_SALT` of `.env.development`. */
const signatureSalt = 'Local#Salt2024'

/** Logged-out phones sign the phone number and the time when they ask for a code. */
export function checkSignature(sign: string, signed: string): void {
  if (sign !== md5(signatureSalt + signed)) refused('签名错误')
}

export const smsCodesOf = perWorld((world) => new SmsCodes(world.now))
