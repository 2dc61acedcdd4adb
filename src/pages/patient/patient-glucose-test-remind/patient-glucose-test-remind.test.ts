/*
 * Tests the list of glucose reminders and the page that adds one, from the tap to what the
 * simulated server keeps. Most tests that save make the patient a follower of the account first,
 * because otherwise the invitation stops the save. Lost answers and offline requests check that a
 * repeated save neither doubles a reminder nor touches an older one.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import type { Fault } from '../../../../server/core/faults'
import { remindersOf } from '../../../../server/glucoseRemind/data'
import { followersOf } from '../../../../server/noticeSetting/data'
import { provideSimulators } from '../../../../simulators'
import { eventually, openApp, servers } from '../../../../testing/app'
import { glucoseRemindEndpoints } from '@/api/glucoseRemind'

const { createRemind, delRemind, listReminds } = glucoseRemindEndpoints
const list = '/pages/patient/patient-glucose-test-remind/patient-glucose-test-remind'
const patient = () => servers.world.users.sample('patient')
/**
 * One text per reminder, such as "10:00 睡前"; `trim` removes the space left by an empty remark.
 */
const kept = () => remindersOf(patient()).map(({ sugar_time, sjd, remark }) => `${sugar_time} ${sjd} ${remark}`.trim())

async function openNewReminder() {
  const app = await openApp(list, { as: 'patient' })
  // Waits for the loaded list before going on to the form.
  await app.sees('早餐前 07:00')
  await app.tap('新建')
  return app
}

it('deletes a reminder, and keeps one that the server has not deleted', async () => {
  // Leaves a single reminder, so its deletion must end in the text for an empty list.
  remindersOf(patient()).splice(1)
  const app = await openApp(list, { as: 'patient' })
  servers.faults.next(delRemind, { code: 500, tips: '稍后再试' })
  await app.tap('删除 07:00 早餐前')
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toEqual(['稍后再试']))
  expect(app.text()).toContain('早餐前 07:00')

  await app.tap('删除 07:00 早餐前')
  await app.tap('确定')
  await app.sees('没有设置测血糖提醒')
  // Two readings of the list in all: one on opening and one more, so not every attempt to delete
  // has caused one.
  expect([kept(), servers.sentTo(listReminds).length]).toEqual([[], 2])
})

it.each<[string, Fault | undefined]>([
  ['answers', undefined],
  ['takes the reminder and its answer is lost', { answerLost: true }],
])('keeps a new reminder once when the server %s, and the list shows it', async (_, fault) => {
  followersOf(servers.world).add(patient())
  const app = await openNewReminder()
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toEqual(['请选择提醒时间']))
  await app.tap('请选择提醒时间')
  await app.tap('确认')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请选择测血时间段'))
  await app.tap('请选择提醒时间段')
  await app.tap('睡前')
  await app.tap('确认')
  // The lost answer adds a failed save; the tap after it is then the second for the same reminder.
  if (fault) {
    servers.faults.next(createRemind, fault)
    await app.tap('保存')
    await eventually(() => expect(app.toasts.at(-1)).toContain('网络'))
  }
  await app.tap('保存')
  await app.sees('睡前 10:00')
  // One request even after two taps: the second save found the reminder on the server instead of
  // sending it again.
  expect(servers.sentTo(createRemind)).toEqual([{ time: '2021-01-01 10:00:00', sjd: '睡前', remark: '' }])
  expect(kept().filter((reminder) => reminder === '10:00 睡前')).toHaveLength(1)
})

// Both are 02:00 UTC, the moment that elsewhere in these tests reads 10:00. What counts is the
// phone's clock, and it must reach server and list without being converted.
it.each([
  ['Asia/Tokyo', '11:00'],
  ['America/Los_Angeles', '18:00'],
])('in %s a reminder is stored with the time that was picked, %s, and all are shown unchanged', async (zone, now) => {
  vi.stubEnv('TZ', zone)
  onTestFinished(() => void vi.unstubAllEnvs())
  followersOf(servers.world).add(patient())
  const app = await openNewReminder()
  await app.tap('请选择提醒时间')
  await app.tap('确认')
  await app.tap('请选择提醒时间段')
  await app.tap('睡前')
  await app.tap('确认')
  await app.tap('保存')
  await app.sees(`睡前 ${now}`)
  expect(kept()).toContain(`${now} 睡前`)
})

it('asks who does not follow the official account to do so, and sends nothing', async () => {
  const app = await openNewReminder()
  await app.tap('保存')
  await app.sees('您还没有关注沃岚糖小帆公众号')
  // The form is still empty here, but the invitation comes before any complaint about missing
  // fields.
  expect(servers.sentTo(createRemind)).toEqual([])
})

it('takes a user who comes back from the account as a follower, and keeps what they have entered', async () => {
  // The simulators are set up at once, and what the call returns runs when the test ends.
  onTestFinished(provideSimulators())
  const app = await openNewReminder()
  await app.tap('请选择提醒时间')
  await app.tap('确认')
  await app.tap('保存')
  await app.tap('去关注公众号')
  await eventually(() => expect(followersOf(servers.world).has(patient())).toBe(true))
  await app.tap('关闭')
  // The time is not picked again: it must have outlived the visit to the account.
  await app.tap('请选择提醒时间段')
  await app.tap('睡前')
  await app.tap('确认')
  await app.tap('保存')
  await app.sees('睡前 10:00')
})

it('keeps a reminder of before that says the same as one that was never sent and then corrected', async () => {
  followersOf(servers.world).add(patient())
  // The only reminder kept says exactly what the form will say at first: 10:00, 凌晨, no remark.
  remindersOf(patient()).splice(0, Infinity, { id: 5, sugar_time: '10:00', sjd: '凌晨', remark: '' })
  const app = await openApp('/pages/patient/patient-glucose-test-remind-add/patient-glucose-test-remind-add', {
    as: 'patient',
  })
  await app.tap('请选择提醒时间')
  await app.tap('确认')
  await app.tap('请选择提醒时间段')
  await app.tap('确认')
  // The request never reaches the server, so the equal reminder found there is the old one and not
  // the one just entered.
  servers.faults.next(createRemind, { offline: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts.length).toBeGreaterThan(0))
  await app.tap('凌晨')
  await app.tap('睡前')
  await app.tap('确认')
  await app.tap('保存')
  await app.sees('保存成功')
  // Had the old reminder been mistaken for the unsent one, the correction to 睡前 would have cost
  // the patient the 凌晨 entry.
  expect(remindersOf(patient()).map((r) => r.sugar_time + r.sjd)).toEqual(['10:00凌晨', '10:00睡前'])
})
