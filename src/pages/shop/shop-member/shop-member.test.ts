/*
 * Walks a member from the shop's first page through a failed load and its retry to the level cards
 * and the help on growth points.
 */
import { expect, it } from 'vitest'
import { growthValueEndpoints } from '@/api/growthValue'
import { eventually, openApp, servers } from '../../../../testing/app'

it('shows a member their level, what they miss to the next one, and how to get there', async () => {
  const app = await openApp('/pages/shop/shop-main/shop-main', { as: 'patient' })
  servers.faults.next(growthValueEndpoints.GetGrowthValue, { offline: true })
  await app.tap('会员')
  await app.tap('重试')
  await app.sees('成长值 1860')
  // The next level starts at 4000: 4000 - 1860 = 2140.
  await app.sees('还差2140成长值，将升级为金牌会员')
  // The current card is the one without `inert`.
  const shown = () => document.querySelector('.level-cards li:not([inert]) h2')?.textContent
  expect(shown()).toBe('银牌会员')
  await app.tap('下一等级')
  await eventually(() => expect(shown()).toBe('金牌会员'))
  await app.tap('点我了解如何获得成长值')
  await app.sees('会员有效期1年')
})
