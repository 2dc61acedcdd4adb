/*
 * The tests cover the address list and the address form, alone and on the way to an order. They
 * work through the app's screens and check the toasts, the requests, the events and the addresses
 * that the server holds. The server's objects are used directly, both to see what was saved and to
 * play a change from another phone.
 */
import { expect, it } from 'vitest'
import { checkoutEndpoints } from '@/api/checkout'
import { userInfo } from '@/api/userInfo'
import { pageUrl, restoreStack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { orderLineFor } from '../../../../../server/checkout/queries'
import { findProduct } from '../../../../../server/product/catalogue'
import { addressesOf, placeOf } from '../../../../../server/shopAddress/data'
import { regionIds } from '../../../../../server/shopAddress/regions'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { hear } from '../../../../../testing/heard'

/**
 * Collects the names of the `SelectAddress` events, by which the list hands an address to an
 * order.
 */
const heard = hear('SelectAddress')
const form = '/pages/shop/user/address/manage'

it('asks for what is missing, in the order of the form, and sends nothing before', async () => {
  const app = await openApp(pageUrl(form, { type: 'add' }), { as: 'newUser' })
  // Taps save and returns the latest toast. Each call should name the first thing still missing,
  // so the form is filled in step by step between the calls.
  const refusal = async () => {
    await app.tap('保存')
    return app.toasts.at(-1)
  }
  expect(await refusal()).toBe('请输入收货人')
  await app.type('姓名', '陈建国')
  expect(await refusal()).toBe('请输入联系电话')
  // Eleven digits are not enough: this number is refused for its form. The next one is accepted
  // although it has blanks, so the complaint moves on to the region.
  await app.type('手机号码', '12900000000')
  expect(await refusal()).toBe('请输入正确的联系电话')
  await app.type('手机号码', '139 0000 0000')
  expect(await refusal()).toBe('请选择省份')
  await app.tap('所在地区：')
  for (const region of ['广东省', '广州市', '天河区']) await app.tap(region)
  await app.sees('广东省-广州市-天河区')
  // One text on each side of the limits: 4 characters, where 5 are the least, and 51, where 50 are
  // the most.
  for (const address of ['体育西路', '长'.repeat(51)]) {
    await app.type('街道/小区/楼牌号/单元室等', address)
    expect(await refusal()).toBe('地址长度不能小于5个字符或者不能超过50个字符')
  }
  expect(servers.sentTo(userInfo.addressCreate.path)).toEqual([])
})

it('keeps a district of the chosen city only', async () => {
  const app = await openApp(pageUrl(form, { type: 'add' }), { as: 'newUser' })
  await app.tap('所在地区：')
  for (const region of ['广东省', '广州市', '天河区']) await app.tap(region)
  await app.tap('所在地区：')
  // Another province is chosen, but the picker is closed before a city and a district follow. The
  // form must keep its complete old region.
  await app.tap('广东省')
  await app.tap('四川省')
  await app.tap('关闭')
  await app.sees('广东省-广州市-天河区')
  await app.tap('所在地区：')
  // The picker itself remembers the half-made choice: it offers the cities of the new province,
  // and the district of the old city is gone.
  await app.sees('成都市')
  expect(app.text()).not.toContain('天河区')
})

it('gives a first address to the order that waits for it after a restart, which then asks for none', async () => {
  const app = await openApp('/pages/index/index/index', { as: 'newUser' })
  const [user, product] = [servers.world.users.sample('newUser'), findProduct(servers.world, 74)]
  // `expect.fail()` throws, so a missing product ends the test here, and the compiler knows that
  // there is one.
  const products = [orderLineFor(user, product ?? expect.fail(), 1)]
  // Builds the screens as they stand after a restart, with the address form on top of the order.
  // The form recognises the waiting order by its place in this stack.
  restoreStack([
    '/pages/index/index/index',
    pageUrl('/pages/shop/shop-create-order/shop-create-order', { type: 'detail', products }),
    pageUrl(form, { type: 'add', from: 'shop-create-order' }),
  ])
  await eventually(() => expect(servers.sentTo(checkoutEndpoints.LoadAddress.path)).toHaveLength(2)) // by both screens
  await app.type('姓名', '陈建国')
  await app.type('手机号码', '13900000000')
  await app.tap('所在地区：')
  for (const region of ['广东省', '广州市', '天河区']) await app.tap(region)
  await app.type('街道/小区/楼牌号/单元室等', '体育西路 100 号')
  await app.tap('保存并使用')
  await app.sees('去结算')
  await app.sees('139****0000')
  // Leaves time for a late question about a missing address to appear, since its absence could
  // otherwise be noticed too early.
  await pause(50)
  expect(app.text()).not.toContain('您还没有设置地址')
})

it('saves a new address once, though the first answer is lost', async () => {
  const user = servers.world.users.sample('newUser')
  const app = await openApp('/pages/shop/user/address/address', { as: 'newUser' })
  await app.sees('您还没有设置收货地址')
  await app.tap('+ 添加地址')
  await app.type('姓名', '陈建国')
  await app.type('手机号码', '13900000000')
  await app.tap('所在地区：')
  for (const region of ['广东省', '广州市', '天河区']) await app.tap(region)
  await app.type('街道/小区/楼牌号/单元室等', '体育西路 100 号')
  // The server stores the address, but the app never hears of it. The second save must find that
  // address instead of making another.
  servers.faults.next(userInfo.addressCreate.path, { answerLost: true })
  await app.tap('保存')
  // The second tap has to wait until the server holds the address, or there would be nothing to
  // find.
  await eventually(() => expect(addressesOf(user)).toHaveLength(1))
  await app.tap('保存')
  await app.sees('139****0000')
  expect(addressesOf(user)).toHaveLength(1)
})

it('keeps a new address that was begun, until it is saved', async () => {
  const app = await openApp('/pages/shop/user/address/address', { as: 'newUser' })
  // Undefined means that no form is on the screen; an empty text means that an empty form is.
  const name = () => document.querySelector<HTMLInputElement>('[placeholder=姓名]')?.value
  const begin = async () => {
    await eventually(() => expect(name()).toBeUndefined()) // the form from before has closed
    await app.tap('+ 添加地址')
    await eventually(() => expect(name()).toBeDefined())
  }
  await begin()
  await app.type('姓名', '陈建国')
  await app.type('手机号码', '13900000000')
  await app.tap('返回')
  // Going back saved nothing, yet the name must be there again from the draft. After the save
  // further down, the draft is gone and the form starts empty.
  await begin()
  expect(name()).toBe('陈建国')
  await app.tap('所在地区：')
  for (const region of ['广东省', '广州市', '天河区']) await app.tap(region)
  await app.type('街道/小区/楼牌号/单元室等', '体育西路 100 号')
  await app.tap('保存')
  await app.sees('139****0000')
  await begin()
  expect(name()).toBe('')
})

it('chooses an address for the order that has asked for one, and does nothing in the settings', async () => {
  // The same tap is tried twice. Without `from` in the page address it sends no event and leaves
  // the screen open.
  const plain = await openApp('/pages/shop/user/address/address', { as: 'patient' })
  await plain.sees('138****0002')
  await plain.tap('138****0002')
  expect([heard, plain.screen()]).toEqual([[], 'pages/shop/user/address/address'])

  const app = await openApp(pageUrl('/pages/shop/user/address/address', { from: 'shop-create-order' }), {
    as: 'patient',
  })
  await app.sees('138****0002')
  await app.tap('138****0002')
  expect(heard).toEqual(['SelectAddress'])
})

it('keeps where the family has moved while the name is corrected on another phone', async () => {
  const [address] = addressesOf(servers.world.users.sample('patient'))
  // A city that is not found falls back to zeros; the test stops below if these give no place.
  const place = placeOf(...(regionIds('四川省', '成都市') ?? [0, 0, 0]))
  if (!address || !place) throw new Error('The sample world has no such address')
  const app = await openApp(pageUrl(form, { type: 'edit', address }), { as: 'patient' })
  await app.type('姓名', '陈建国')
  // Changes the server's record after the form has been opened with the old place. The name and
  // the place do not depend on each other, so the save must keep both changes.
  Object.assign(address, place)
  await app.tap('保存')
  await eventually(() => expect(address).toMatchObject({ ReceiveName: '陈建国', ...place }))
})
