/*
 * Simulates one-key login: one call tells whether it is available, the other waits for an outcome
 * and answers with a failure or with the login of a sample account.
 */
import { sampleAccounts } from '../../server/world/sampleAccounts'
import { ask, failure, Simulator, success } from '../simulator'

export const oneKeyLogin = new Simulator('一键登录', {
  available: { title: '一键登录', options: { yes: '可用', no: '不可用' } },
  login: {
    title: '本机号码一键登录',
    options: {
      ...ask,
      patient: '以患者登录',
      counselor: '以咨询师登录',
      newUser: '以新用户登录',
      cancelled: '用户取消',
      failed: '登录失败',
    },
  },
})

oneKeyLogin.plugin('Orvo-YouMengVerify', {
  checkOneKeyLogin: (_, answer) =>
    answer(oneKeyLogin.next.available === 'yes' ? success() : failure('当前网络不支持一键登录')),
  async oneKeyLogin({ privacyName }: { privacyName: string }, answer) {
    // Any outcome besides the two failures must be a key of `sampleAccounts`: `patient` answers
    // with `sampleAccounts.patient.login`.
    const outcome = await oneKeyLogin.decide('login', [privacyName])
    if (outcome === 'cancelled') answer(failure('用户取消登录'))
    else if (outcome === 'failed') answer(failure('获取号码失败'))
    // The real token stands for the phone's number. The local servers take the number itself.
    else answer(success(sampleAccounts[outcome].login))
  },
})
