/*
 * Works the notification switches and compares what they show with what the server has stored,
 * since the two can part when a request fails. A refused change must return to its old position,
 * and a lost answer must end in what the server really did. The other cases cover the condition
 * for WeChat messages and the glucose limits shown to a counselor.
 */
import { expect, it } from 'vitest'
import { criticalValuesOf, followersOf } from '../../../../../server/noticeSetting/data'
import { subscriptionsOf } from '../../../../../server/subscription/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { subscriptionEndpoints } from '@/api/subscription'
import { goBack } from '@/platform/navigation'

const route = '/pages/my/setting/notice-setting/notice-setting'
const switches = () => [...document.querySelectorAll<HTMLElement>('.channel-switch [role=switch]')]
const isOn = (index: number) => switches()[index]?.getAttribute('aria-checked') === 'true'
const turn = (index: number) => switches()[index]?.click()
/**
 * Reads the first kind of message only, with one value for each channel in the order of the
 * switches.
 */
const stored = () => subscriptionsOf(servers.world.users.sample('patient'))[0]?.ways.map(({ sub }) => sub)

it('keeps each change by itself, and takes back what the server has not taken', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.sees('(咨询师有新留言会通知您)')
  turn(0)
  // The stored values begin as true, true, false, so this tap changes the first alone.
  await eventually(() => expect([isOn(0), stored()]).toEqual([false, [false, true, false]]))

  servers.faults.next(subscriptionEndpoints.setPatientMessageSubSetting, { code: 500, tips: '服务繁忙' })
  turn(1)
  await app.sees('服务繁忙')
  await eventually(() => expect(isOn(1)).toBe(true))

  // The server stores the change though its answer is lost. Loading the list again reveals that,
  // so the switch stays off instead of going back.
  servers.faults.next(subscriptionEndpoints.setPatientMessageSubSetting, { answerLost: true })
  turn(1)
  await eventually(() => expect([isOn(1), stored()]).toEqual([false, [false, false, false]]))
})

it('asks a user to follow the account before messages come by WeChat', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.sees('微信通知')
  turn(2)
  await app.sees('去关注公众号')
  expect([isOn(2), servers.sentTo(subscriptionEndpoints.setPatientMessageSubSetting)]).toEqual([false, []])

  await app.tap('关闭')
  // The user follows the account outside the app, so the next tap has to ask the server again
  // rather than rely on the earlier answer.
  followersOf(servers.world).add(servers.world.users.sample('patient'))
  turn(2)
  await eventually(() => expect(stored()?.[2]).toBe(true))
})

it('shows a counselor the limits as they are after a change', async () => {
  const app = await openApp(route, { as: 'counselor' })
  await app.sees('(当前：3.9~16.7mmol/L，超出会提醒)')
  await app.tap('修改')
  // Changed on the server directly, so the new text can only come from loading the limits again on
  // return.
  criticalValuesOf(servers.world.users.sample('counselor')).sugarLow = 4.4
  await goBack()
  await app.sees('(当前：4.4~16.7mmol/L，超出会提醒)')
})
