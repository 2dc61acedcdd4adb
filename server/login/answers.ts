import { loginEndpoints } from '@/api/login'
import { appEndpoints } from '@/common/appEndpoints'
import type { LocalServers } from '../core/localServers'
import { md5 } from '../core/md5'
import { refusalCode, refuse } from '../core/refuse'
import { sampleCode } from '../world/sampleAccounts'
import type { User } from '../world/users'

/** `VITE_SIGNATURE_SALT` of `.env.development`. */
const signatureSalt = 'Local#Salt2024'
/** How soon a phone may be sent another code. */
const codePauseMs = 60_000

export default function login({ main, newApi, world: { users, now }, issueToken }: LocalServers) {
  const codesSentAt = new Map<string, number>()

  main.evenExpired.on(appEndpoints.RefreshToken, (_, user) => issueToken(user))

  main.anyone.on(loginEndpoints.SendLoginCode, ({ mobile, timestamp, sign }) => {
    if (sign !== md5(signatureSalt + mobile + timestamp)) refuse(refusalCode.refused, '签名错误')
    checkMobile(mobile)
    const sentAt = now().getTime()
    if (sentAt - (codesSentAt.get(mobile) ?? 0) < codePauseMs)
      refuse(refusalCode.refused, '验证码发送过于频繁，请稍后再试')
    codesSentAt.set(mobile, sentAt)
  })
  main.anyone.on(loginEndpoints.SmsLogin, ({ mobile, code }) => {
    checkCode(code)
    return issueToken(userWithPhone(mobile))
  })
  // The simulated operator's token is the phone's number.
  newApi.anyone.on(loginEndpoints.Uverify, ({ token }) => issueToken(userWithPhone(token)))
  main.anyone.on(loginEndpoints.Login, ({ user: login, pwd }) => {
    const user = users.byLogin(login)
    if (!user?.passwordDigest || user.passwordDigest !== pwd) refuse(refusalCode.refused, '账号或密码错误')
    return issueToken(user)
  })

  main.anyone.on(loginEndpoints.ResetPwdSmsCode, ({ phone }) => void registered(phone))
  main.anyone.on(loginEndpoints.CheckResetPwdSmsCode, ({ code }) => checkCode(code))
  main.anyone.on(loginEndpoints.UserResetPwd, ({ phone, code, pwd }) => {
    checkCode(code)
    registered(phone).passwordDigest = pwd
  })

  /** Whoever logs in with a new number gets an account. */
  function userWithPhone(phone: string): User {
    checkMobile(phone)
    return users.byLogin(phone) ?? users.addPatient({ name: `糖友${phone.slice(-4)}`, phone })
  }

  function registered(phone: string): User {
    checkMobile(phone)
    return users.byLogin(phone) ?? refuse(refusalCode.refused, '该手机号未注册')
  }
}

function checkMobile(phone: string) {
  if (!/^1[3-9]\d{9}$/.test(phone)) refuse(refusalCode.refused, '手机号格式不对')
}

function checkCode(code: string) {
  if (code !== sampleCode) refuse(refusalCode.refused, '验证码错误')
}
