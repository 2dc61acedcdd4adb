import { endpoint } from '@/common/endpoint'
import { envConfig } from '@/common/envConfig'
import { textOf } from './answers'

interface PhoneAndCode {
  phone: string
  code: string
}

/** All ways to log in, and to set a new password. If the answer is a text, it is the new token. */
export const loginEndpoints = {
  /** `user` is an account name or a phone number, `pwd` the password's MD5 in hexadecimal digits. */
  Login: endpoint.post<{ user: string; pwd: string; version: string }, string>('/Login/SignIn/2.9.3/', textOf),
  /** `timestamp` and `sign` come from `generateSignInfo(mobile)`. */
  SendLoginCode: endpoint.post<{ mobile: string; timestamp: string; sign: string }, void>('/Login/SendLoginCode/2.9.3'),
  SmsLogin: endpoint.post<{ mobile: string; code: string; version: string }, string>('/Login/SmsLogin/2.9.3', textOf),
  /** One-tap login with the token of the phone's operator. */
  Uverify: endpoint.postNew<{ token: string; os: 'android' | 'ios' }, string>('/user/uverify', textOf),
  /** Reports the app's version and the device. */
  setapp: endpoint.post<
    {
      version: string
      os: 'app'
      deviceBrand: string
      deviceModel: string
      deviceType: string
      system: string
    },
    void
  >('/Login/setapp'),
  /** Sends a code to the phone. The field `code` stays empty. */
  ResetPwdSmsCode: endpoint.post<PhoneAndCode, void>('/RegisterBBSUser/ResetPwdSmsCode/2.9.3/'),
  CheckResetPwdSmsCode: endpoint.post<PhoneAndCode, void>('/RegisterBBSUser/CheckResetPwdSmsCode/2.9.3/'),
  UserResetPwd: endpoint.post<PhoneAndCode & { pwd: string }, void>('/RegisterBBSUser/UserResetPwd/2.9.3/'),
  /** No screen sends it: a logout happens on the phone alone. */
  LoginOut: '/Login/LoginOut/2.9.3',
}

/** What a user agrees to at a login, as web pages. */
export const statementPages = {
  PrivacyStatement: `${envConfig.staticFilesUrl}/app/3.3.0/PrivacyStatement.html`,
  ServiceStatement: `${envConfig.staticFilesUrl}/app/3.3.0/ServiceStatement.html`,
}
