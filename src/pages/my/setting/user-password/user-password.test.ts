import { expect, it } from 'vitest'
import { md5 } from '../../../../../server/core/md5'
import { samplePassword } from '../../../../../server/world/sampleAccounts'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { accountEndpoints } from '@/api/account'

const route = '/pages/my/setting/user-password/user-password'
const digest = () => servers.world.users.sample('patient').passwordDigest

async function typeNew(app: Awaited<ReturnType<typeof openApp>>, password: string) {
  await app.type('请输入新密码', password)
  await app.type('请确认密码', password)
}

it('says below each field what is wrong with it, and sends nothing', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.type('请输入新密码', 'sugar2027')
  await app.type('请确认密码', 'sugar')
  await app.tap('保存')
  await app.sees('两次输入的密码不相等')
  await app.sees('请输入密码')
  expect(servers.sentTo(accountEndpoints.ChangePwd)).toEqual([])
})

it('changes the password, also when the first answer was lost', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.type('请输入原密码', 'wrong')
  await typeNew(app, 'sugar2027')
  await app.tap('保存')
  await app.sees('原密码错误')
  expect(digest()).toBe(md5(samplePassword))

  await app.type('请输入原密码', samplePassword)
  servers.faults.next(accountEndpoints.ChangePwd, { answerLost: true })
  await app.tap('保存')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  await typeNew(app, 'sugar2028')
  await app.tap('保存')
  await app.sees('修改密码成功')
  expect(digest()).toBe(md5('sugar2028'))
})

it('asks an account without a password for no old one, and nobody for a new one before it knows', async () => {
  delete servers.world.users.sample('patient').passwordDigest
  servers.faults.next(accountEndpoints.isPwd, { status: 500 })
  const app = await openApp(route, { as: 'patient' })
  await app.tap('重试')
  await typeNew(app, 'sugar2027')
  expect(app.text()).not.toContain('原密码')
  await app.tap('保存')
  await eventually(() =>
    expect(servers.sentTo(accountEndpoints.ChangePwd)).toEqual([{ old: md5(''), change: md5('sugar2027') }]),
  )
  await app.sees('修改密码成功')
})
