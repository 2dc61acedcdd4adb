import type { OtherPerson } from './webkit'

/** Logs a sample patient in, from the home tab of a new installation. */
export async function logIn({ tap, type }: Pick<OtherPerson, 'tap' | 'type'>): Promise<void> {
  await tap('立 即 登 录')
  await tap('账号密码登录')
  await type('请输入账号或手机号', '13800000002')
  await type('请输入密码', 'sample123')
  await tap('我已经阅读并同意')
  await tap('登录')
}
