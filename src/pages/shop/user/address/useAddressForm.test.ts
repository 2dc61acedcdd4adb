/*
 * Two phones change the same address, one its street and the other its town, and the test follows
 * the form from the conflict to the confirmed save.
 */
import { expect, it } from 'vitest'
import { addressesOf, placeOf } from '../../../../../server/shopAddress/data'
import { regionIds } from '../../../../../server/shopAddress/regions'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { pageUrl } from '@/platform/navigation'

it('never puts the street of one phone into the town of another, and shows the address that is replaced', async () => {
  const [address] = addressesOf(servers.world.users.sample('patient'))
  const place = placeOf(...(regionIds('四川省', '成都市') ?? [0, 0, 0]))
  if (!address || !place) throw new Error('The sample world has no such address')
  // Noted now, because the server's object is changed in place further down.
  const before = `${address.Province}-${address.City}-${address.District}`
  const app = await openApp(pageUrl('/pages/shop/user/address/manage', { type: 'edit', address }), { as: 'patient' })
  await app.type('街道/小区/楼牌号/单元室等', '中山路 130 号')
  // The user has changed the street only, but street and region count as one value, so this is a
  // conflict.
  Object.assign(address, place, { Address: '天府大道 1 号' })
  await app.tap('保存')
  const theirs = `${place.Province}-${place.City}-${place.District} 天府大道 1 号`
  await app.sees(`对方改为：\n${theirs}\n保存后为：\n${before} 中山路 130 号`)
  // The second save confirms the replacement. The region goes back together with the street, so no
  // mixture of the two addresses is stored.
  await app.tap('保存')
  await eventually(() => expect(address.Address).toBe('中山路 130 号'))
  expect(`${address.Province}-${address.City}-${address.District}`).toBe(before)
})
