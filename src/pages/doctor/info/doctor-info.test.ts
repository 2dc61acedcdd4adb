/*
 * Edits the counselor's own profile in the whole app and compares it with what the test server
 * holds afterwards. The tests cover which name is published, a profile that fails to load and a
 * change made elsewhere while the form is open.
 */
import { expect, it } from 'vitest'
import { openApp, servers } from '../../../../testing/app'
import { hear } from '../../../../testing/heard'
import { consultantInfoEndpoints } from '@/api/counselorProfile'
import { profileOf } from '../../../../server/counselorProfile/data'

const route = '/pages/doctor/info/doctor-info'
const heard = hear('refreshMyPage')

it('publishes the nickname, never the legal name', async () => {
  const counselor = servers.world.users.sample('counselor')
  profileOf(counselor).nickname = '小林'
  const app = await openApp(route, { as: 'counselor' })
  // A decimal comma is accepted: "57,5" is stored as 57.5.
  await app.type('请输入体重', '57,5')
  await app.type('请输入身高', '16.5')
  await app.tap('保存')
  // A height of 16.5 is refused, which holds back the whole form, the valid weight included. An
  // emptied height is fine and is stored as null.
  expect(servers.sentTo(consultantInfoEndpoints.setConsultantInfo)).toEqual([])
  await app.type('请输入身高', '')
  await app.tap('保存')
  await app.sees('成功')
  expect(profileOf(counselor)).toMatchObject({ nickname: '小林', weightKg: 57.5, heightCm: null })
  expect([counselor.name, counselor.birthDate, heard]).toEqual(['林佳慧', '1982-06-18', ['refreshMyPage']])
})

it('saves nothing over a profile that could not be loaded', async () => {
  servers.faults.next(consultantInfoEndpoints.getConsultantInfo, { offline: true })
  const app = await openApp(route, { as: 'counselor' })
  await app.sees('加载失败')
  expect(app.text()).not.toContain('保存')
})

it('keeps what was changed on another phone', async () => {
  const profile = profileOf(servers.world.users.sample('counselor'))
  const app = await openApp(route, { as: 'counselor' })
  await app.type('请输入体重', '57.5')
  // These fields change on the server after the form was loaded. Saving the weight must not write
  // the older values back.
  Object.assign(profile, { introduction: '擅长妊娠糖尿病', isRecommended: false, heightCm: 166 })
  await app.tap('保存')
  await app.sees('成功')
  expect(profile).toMatchObject({
    weightKg: 57.5,
    introduction: '擅长妊娠糖尿病',
    isRecommended: false,
    heightCm: 166,
  })
})
