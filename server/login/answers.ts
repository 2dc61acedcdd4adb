/*
 * Answers the ways to log in (SMS code, operator token, password), the renewal of a token, and the
 * reset of a forgotten password. Each login ends in issueToken for the user it found. SMS codes
 * and passwords are checked by helpers that throw on refusal, so the statements after such a call
 * run only once it has passed.
 */
import { loginEndpoints } from '@/api/login'
import { appEndpoints } from '@/common/appEndpoints'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import type { User } from '../world/users'
import { checkPassword, setPassword } from './passwords'
import { checkSignature, smsCodesOf } from './smsCodes'

export default function login({ main, newApi, world, issueToken }: LocalServers) {
  const { users } = world
  const codes = smsCodesOf(world)

  main.evenExpired.on(appEndpoints.RefreshToken, (_, user) => issueToken(user))

  main.anyone.on(loginEndpoints.SendLoginCode, ({ mobile, timestamp, sign }) => {
    // The signed text is the number directly followed by the timestamp. It is checked before
    // sending, so a wrong signature does not start the pause between codes.
    checkSignature(sign, mobile + timestamp)
    codes.send('login', mobile)
  })
  main.anyone.on(loginEndpoints.SmsLogin, ({ mobile, code }) => {
    // Must come before userWithPhone, which creates an account for a number it does not know.
    codes.use('login', mobile, code)
    return issueToken(userWithPhone(mobile))
  })
  // The simulated operator's token is the phone's number.
  newApi.anyone.on(loginEndpoints.Uverify, ({ token }) => issueToken(userWithPhone(token)))
  main.anyone.on(loginEndpoints.Login, ({ user: login, pwd }) => {
    // One text for an unknown login and for a wrong password, so that the reply does not tell
    // which it was.
    const wrong = '账号或密码错误'
    const user = users.byLogin(login)
    // Turns away accounts without a password here, because checkPassword would compare them with a
    // default digest.
    if (!user?.passwordDigest) return refuse(refusalCode.refused, wrong)
    checkPassword(user, pwd, wrong)
    return issueToken(user)
  })

  main.anyone.on(loginEndpoints.ResetPwdSmsCode, ({ phone }) => {
    // Called for its refusal alone: an unregistered number gets no code.
    registered(phone)
    codes.send('resetPassword', phone)
  })
  main.anyone.on(loginEndpoints.CheckResetPwdSmsCode, ({ phone, code }) => {
    // Leaves the code good, since the reset that follows needs it again.
    codes.check('resetPassword', phone, code)
  })
  main.anyone.on(loginEndpoints.UserResetPwd, ({ phone, code, pwd }) => {
    codes.use('resetPassword', phone, code)
    setPassword(registered(phone), pwd)
  })

  /** Whoever logs in with a new number gets an account. */
  function userWithPhone(phone: string): User {
    // The name ends in the last four digits: 13912345678 becomes 糖友5678.
    return users.byLogin(phone) ?? users.addPatient({ name: `糖友${phone.slice(-4)}`, phone })
  }

  const registered = (phone: string): User => users.byLogin(phone) ?? refuse(refusalCode.refused, '该手机号未注册')
}
