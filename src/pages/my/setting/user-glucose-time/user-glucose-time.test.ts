import { expect, it } from 'vitest'
import { timeSlotsOf } from '../../../../../server/glucoseTimeSlots/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { glucoseTimeSlotEndpoints } from '@/api/glucoseTimeSlots'

const open = () => openApp('/pages/my/setting/user-glucose-time/user-glucose-time', { as: 'patient' })
const stored = () => timeSlotsOf(servers.world.users.sample('patient'))

it('saves each new time at once, with the end of the period before', async () => {
  const app = await open()
  await app.tap('早餐前')
  await app.tap('06')
  await app.tap('确认')
  await app.sees('保存成功')
  await app.sees('06:00')
  expect(stored()).toMatchObject({ breakfastBefore: '06:00', dawnBeforeEnd: '05:59', breakfastBeforeEnd: '07:59' })
})

it.each([
  ['was refused', { code: 500, tips: '时间格式不正确' }, '05:00'],
  ['has reached the server, whose answer was lost', { answerLost: true }, '06:00'],
])('shows what the server has when the change %s', async (_, fault, time) => {
  const app = await open()
  await app.tap('早餐前')
  await app.tap('06')
  servers.faults.next(glucoseTimeSlotEndpoints.setSugarTimeSlot, fault)
  await app.tap('确认')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.sees(time)
  expect([stored().breakfastBefore, app.text().includes('06:00')]).toEqual([time, time === '06:00'])
})

const refused = { code: 500, tips: '系统繁忙' }

it('undoes nothing that the counselor has set when a refused change is tried again', async () => {
  const app = await open()
  stored().lunchBefore = '11:00'
  for (const fault of [refused, { tips: undefined }]) {
    servers.faults.next(glucoseTimeSlotEndpoints.setSugarTimeSlot, fault)
    await app.tap('早餐前')
    await app.tap('06')
    await app.tap('确认')
    await app.sees(fault.tips ?? '保存成功')
  }
  expect(stored()).toMatchObject({ breakfastBefore: '06:00', lunchBefore: '11:00' })
})

it('keeps both of two times that are changed at once, though the server still reads what the first has replaced', async () => {
  const app = await open()
  const body = JSON.stringify({ code: 0, data: stored() })
  const change = async (period: string, hour: string, changed: object) => {
    await app.tap(period)
    await app.tap(hour)
    await app.tap('确认')
    await eventually(() => expect(stored()).toMatchObject(changed))
  }
  await change('早餐前', '06', { breakfastBefore: '06:00' })
  servers.faults.next(glucoseTimeSlotEndpoints.getSugarTimeSlot, { body, times: 2 })
  await change('睡前', '22', { breakfastBefore: '06:00', sleepBefore: '22:30' })
})

it('lets a patient who has none yet set the first', async () => {
  servers.faults.next(glucoseTimeSlotEndpoints.getSugarTimeSlot, { code: 200, times: 3 })
  servers.faults.next(glucoseTimeSlotEndpoints.setSugarTimeSlot, refused)
  const app = await open()
  await app.tap('早餐前')
  await app.tap('07')
  await app.tap('确认')
  await app.sees('系统繁忙')
  expect(app.text()).not.toContain('07:00')
  await app.tap('早餐前')
  await app.tap('06')
  await app.tap('确认')
  await app.sees('保存成功')
  expect(servers.sentTo(glucoseTimeSlotEndpoints.setSugarTimeSlot).at(-1)).toEqual({
    breakfastBefore: '06:00',
    dawnBeforeEnd: '05:59',
  })
})

it('stores nothing where the server no longer gives the other times', async () => {
  const app = await open()
  await app.tap('早餐前')
  await app.tap('06')
  const before = { ...stored() }
  servers.faults.next(glucoseTimeSlotEndpoints.getSugarTimeSlot, { body: '{"code":200,"data":null}' })
  await app.tap('确认')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  expect([app.toasts, servers.sentTo(glucoseTimeSlotEndpoints.setSugarTimeSlot), stored()]).toEqual([
    ['读取失败，没有保存'],
    [],
    before,
  ])
})
