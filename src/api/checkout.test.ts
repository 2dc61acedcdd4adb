/*
 * Checks `campaignRatio` at the edges of a campaign, one second outside and exactly on each limit.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { campaignRatio } from './checkout'

afterEach(() => vi.useRealTimers())

it.each([
  ['2024-03-05 08:59:59', null],
  ['2024-03-05 09:00:00', 0.9],
  ['2024-03-06 18:00:00', 0.9],
  ['2024-03-06 18:00:01', null],
])('takes less at %s in the shop, wherever the phone is', (shopTime, ratio) => {
  // In a zone far from UTC+8, campaign times read as local ones would miss these limits.
  vi.stubEnv('TZ', 'America/New_York')
  vi.setSystemTime(new Date(`${shopTime.replace(' ', 'T')}+08:00`))
  const campaign = { StartTime: '2024-03-05 09:00:00', EndTime: '2024-03-06T18:00:00', Discount: 90 }
  expect(campaignRatio(campaign)).toBe(ratio)
  vi.unstubAllEnvs()
})
