/*
 * Enters glucose values as a patient and checks what reaches the server, what is refused, and how
 * the step buttons change the typed value. `openEntry` prepares a page with a chosen time for the
 * saving tests, while the table of steps needs only the value field, which is found by its
 * placeholder 0.
 */
import { expect, it } from 'vitest'
import { readingsOf } from '../../../../server/glucose/data'
import { timeSlotsOf } from '../../../../server/glucoseTimeSlots/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { glucoseEndpoints } from '@/api/glucose'

const { InputSugarData } = glucoseEndpoints
const route = 'pages/glucose/glucose-add/glucose-add'

async function openEntry(typed?: string) {
  const app = await openApp(`/${route}`, { as: 'patient' })
  // An empty text is typed too; only a missing argument leaves the field as it opened.
  if (typed !== undefined) await app.type('0', typed)
  await app.tap('选择血糖时间')
  await app.tap('确认')
  return app
}

it('saves a value once the patient answers for it, also one below the reach of the steps', async () => {
  // Has to be set before the page opens. The expected period 午餐前 for a reading at 10:00 rests on
  // this slot.
  timeSlotsOf(servers.world.users.sample('patient')).lunchBefore = '09:30'
  const app = await openEntry('0.5')
  await app.tap('保存')
  // Declining keeps the page open and sends nothing, so the same value can be saved right after.
  await app.tap('放弃')
  expect(servers.sentTo(InputSugarData)).toEqual([])

  await app.tap('保存')
  await app.tap('同意')
  await eventually(() => expect(app.screen()).not.toBe(route))
  expect(servers.sentTo(InputSugarData)).toEqual([
    {
      sugar: 0.5,
      sugarTime: '2024-03-05 10:00:00',
      sugarTimeRange: '午餐前',
      influenceFactor: '',
      remark: '编辑您的生活起居',
    },
  ])
  expect(readingsOf(servers.world.users.sample('patient'))[0]).toMatchObject({ xtsz: 0.5 })
})

it('saves nothing without a value', async () => {
  const app = await openEntry('')
  await app.tap('保存')
  // The missing value is reported only after the patient has agreed, and still nothing is sent.
  await app.tap('同意')
  await eventually(() => expect(app.toasts).toEqual(['请输入正确血糖值']))
  expect(servers.sentTo(InputSugarData)).toEqual([])
})

const outOfSteps = '可录入血糖值范围:1.1~33.3'
// A step from an empty field lands on 4.5, and a lone point counts as 0. From 0.5 a step up is
// allowed although the result is still below 1.1. At either end the value stays and the message
// appears; rows without a message expect no toast at all.
it.each([
  ['', '加0.1', '4.5'],
  ['4.5', '减0.1', '4.4'],
  ['1.1', '减0.1', '1.1', outOfSteps],
  ['0.5', '加0.1', '0.6'],
  ['.', '加0.1', '0.1'],
  ['33.3', '加0.1', '33.3', outOfSteps],
])('%s mmol/L and a step of %s give %s', async (typed, button, value, ...toasts) => {
  const app = await openApp(`/${route}`, { as: 'patient' })
  await app.type('0', typed)
  await app.tap(button)
  expect(document.querySelector<HTMLInputElement>('[placeholder="0"]')?.value).toBe(value)
  expect(app.toasts).toEqual(toasts)
})
