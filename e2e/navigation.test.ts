import { expect, it } from 'vitest'
import { useBrowser } from '../testing/browser'

const { open } = useBrowser()

it('opens any screen by address, reloads it and walks back through the stack', async () => {
  const page = await open('pages/shop/shop-detail/shop-detail?proId=12', { as: 'guest' })
  const title = () => page.locator('.screen:not(.screen--hidden) .title-bar__title').last().textContent()
  const openByAddress = async (route: string) => {
    await page.evaluate((hash) => { location.hash = hash }, `#/${route}`)
    await page.locator(`[data-route="${route}"]`).waitFor()
  }

  expect(await title()).toBe('商品详情')
  await openByAddress('pages/shop/shop-cart/shop-cart')
  await page.reload()
  expect(await title()).toBe('购物车')

  const standsAt = (hash: string) => page.waitForFunction((expected) => location.hash === expected, hash)
  await page.goBack()
  await standsAt('#/pages/shop/shop-detail/shop-detail?proId=12')
  await page.goForward()
  await standsAt('#/pages/shop/shop-cart/shop-cart')
  expect(await title()).toBe('购物车')

  for (const expected of ['#/pages/shop/shop-detail/shop-detail?proId=12', '#/pages/index/index/index']) {
    await page.locator('.screen:not(.screen--hidden) .title-bar__back').last().click()
    await standsAt(expected)
  }

  await page.getByRole('button', { name: '我的' }).click()
  await standsAt('#/pages/my/my/my')
  await page.reload()
  expect(await page.getByRole('button', { name: '我的' }).getAttribute('aria-current')).toBe('page')
})
