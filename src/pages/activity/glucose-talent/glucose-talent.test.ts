/*
 * Checks the activity's countdown and its link to the points for a patient, and what a guest sees
 * without logging in.
 */
import { expect, it, vi } from 'vitest'
import { glucoseTalentEndpoints } from '@/api/glucoseTalent'
import { eventually, openApp, servers } from '../../../../testing/app'

const route = '/pages/activity/glucose-talent/glucose-talent'

it('counts down to the end of the month in China, and leads to what was earned', async () => {
  vi.setSystemTime(new Date('2024-02-29T23:59:30+08:00'))
  const app = await openApp(route, { as: 'patient' })
  // The clock starts 30 seconds before March in China. Opening may take a moment, so 20 to 29
  // seconds pass as well.
  expect(app.text()).toMatch(/00天00时00分(30|2\d)秒/)
  await app.tap('已完成')
  await eventually(() => expect(app.screen()).toBe('pages/shop/account/integral'))
})

it('shows a guest what can be earned, and asks the server for nothing of their own', async () => {
  const app = await openApp(route)
  await app.sees('登录后可领取奖励')
  await app.tap('取消')
  await app.sees('0/15')
  expect(servers.sentTo(glucoseTalentEndpoints.GetUserActivityReward)).toEqual([])
})
