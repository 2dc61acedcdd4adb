import { expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { identityOf } from '../../../../../server/patientInfo/data'
import { patientInfo } from '@/api/patientInfo'
import { events } from '@/common/events'
import { openPage } from '@/platform/navigation'
import { idCardFault } from './idCard'

const callerRoute = 'pages/my/setting/about-us/about-us'
const number = '440106196104120011'

it.each([
  ['440106196104120011', true],
  ['44010619610412001X', true],
  ['44010619610412001x', true],
  ['44010619610412001Y', false],
  ['500106196104120011', true],
  ['100106196104120011', false],
  ['700106196104120011', false],
  ['810106196104120011', false],
  ['440106196113120011', false],
  ['440106196110120011', true],
  ['440106196104000011', false],
  ['440106196104320011', false],
  ['440106196104190011', true],
  ['440106196104290011', true],
  ['440106196104300011', true],
  ['440106176104120011', false],
  ['4401061961041200110', false],
])('judges %s', (text, isRight) => {
  expect(idCardFault(text)).toBe(isRight ? undefined : '身份证号格式不正确')
})

async function open() {
  const app = await openApp(`/${callerRoute}`, { as: 'patient' })
  openPage('/pages/my/setting/user-IDCard-setting/user-IDCard-setting')
  await app.sees('身份证号')
  return app
}

const field = () => document.querySelector<HTMLInputElement>('[placeholder=请输入身份证号]') ?? expect.fail('no field')

it('saves a right number, tells who waits for it, and covers it from then on', async () => {
  const saved = vi.fn()
  events.once('SetPatientIDCardSuccess', saved)
  const app = await open()
  await app.tap('保存')
  await app.sees('请输入身份证号')
  await app.type('请输入身份证号', number.slice(1))
  await app.tap('保存')
  await app.sees('身份证号格式不正确')
  expect(servers.sentTo(patientInfo.setIDCard)).toEqual([])

  await app.type('请输入身份证号', ` ${number}`)
  servers.faults.next(patientInfo.setIDCard, { code: 500, tips: '请稍后再试' })
  await app.tap('保存')
  await app.sees('请稍后再试')
  expect([saved.mock.calls.length, field().value]).toEqual([0, number])

  await app.tap('保存')
  await app.sees('保存成功')
  expect([saved.mock.calls.length, app.screen()]).toEqual([1, callerRoute])

  openPage('/pages/my/setting/user-IDCard-setting/user-IDCard-setting')
  await eventually(() => expect(field().value).toBe('440***********0011'))
  field().dispatchEvent(new Event('focus'))
  await eventually(() => expect(field().value).toBe(number))
  expect(JSON.stringify({ ...localStorage })).not.toContain(number)
})

it('takes no number before it knows the stored one', async () => {
  identityOf(servers.world.users.sample('patient')).idCard = number
  servers.faults.next(patientInfo.getIDCard, { status: 500 })
  const app = await openApp(`/pages/my/setting/user-IDCard-setting/user-IDCard-setting`, { as: 'patient' })
  await app.sees('加载失败')
  expect(app.text()).not.toContain('保存')
  await app.tap('重试')
  await eventually(() => expect(field().value).toBe('440***********0011'))
})

it('brings no old number back that another phone has corrected meanwhile', async () => {
  const identity = identityOf(servers.world.users.sample('patient'))
  identity.idCard = number
  const app = await openApp(`/pages/my/setting/user-IDCard-setting/user-IDCard-setting`, { as: 'patient' })
  await eventually(() => expect(field().value).toBe('440***********0011'))
  identity.idCard = '44010619610412001X'
  await app.tap('保存')
  await app.sees('保存成功')
  expect(identity.idCard).toBe('44010619610412001X')
})
