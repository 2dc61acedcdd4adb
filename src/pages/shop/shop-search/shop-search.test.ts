/*
 * The tests use the search screen inside the whole app and compare three traces of a search: the
 * products on the screen, the requests that reached the server and the history in the phone's
 * storage. They cover typed words, a suggested word, a coupon and a product type as the start of a
 * search.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { productSearchEndpoints } from '@/api/productSearch'
import { loginOut } from '@/common/loginUtil'
import { getStorage } from '@/mixin/indexMixin'
import { pageStack, pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'

const route = '/pages/shop/shop-search/shop-search'
const open = (query: Parameters<typeof pageUrl<typeof route>>[1] = {}) =>
  openApp(pageUrl(route, query), { as: 'patient' })
/**
 * Reads the storage itself, so the tests see what is kept and not only what the screen shows.
 */
const history = () => getStorage('quorvel_search_list')
const searched = () => servers.sentTo(productSearchEndpoints.SearchProList.path)

/** The control kit puts a button around the button. */
async function search() {
  // Takes the first match, which is the outer of the two buttons.
  document.querySelector<HTMLElement>('.search-field button')?.click()
  await flushPromises()
}

it('finds products and keeps what was searched for, once each and not beyond the logout', async () => {
  const app = await open()
  await app.sees('沃岚947血糖试条')
  // The third search repeats the first. It is sent again, but the history keeps two entries, with
  // 饼干 still in first place.
  for (const words of ['饼干', '荞麦', '饼干']) {
    await app.type('输入想要搜索的内容', words)
    await search()
  }
  await app.sees('全麦控糖饼干 10包')
  expect(history()).toEqual([{ SearchInfo: '饼干' }, { SearchInfo: '荞麦' }])
  expect(searched().at(-1)).toEqual({ keyWord: '饼干', coupon: '', page: 1, proType: '' })

  await app.tap('清空历史搜索')
  await app.sees('确认清空所有历史记录?')
  await app.tap('取消')
  expect(history()).toHaveLength(2)
  loginOut()
  // Logging out removes the entry itself, so null is expected and not an empty list.
  expect(history()).toBeNull()
})

it('shows the products of the latest search, whichever answer comes last', async () => {
  const app = await open()
  await app.sees('热门搜索')
  // Only the first answer is held back, for 300 ms, so the search for 试条 is answered before it.
  // The pause of 400 ms lets the late answer arrive before the screen is read.
  servers.faults.next(productSearchEndpoints.SearchProList, { delayMs: 300 })
  await app.type('输入想要搜索的内容', '饼干')
  await search()
  await app.tap('试条')
  await app.sees('沃岚RT血糖试条')
  await pause(400)
  expect(app.text()).not.toContain('控糖饼干')
})

it('searches for nothing only after saying so', async () => {
  const app = await open()
  await search()
  await eventually(() => expect(app.toasts).toContain('请输入内容'))
  expect(searched()).toEqual([])
})

it('lists what a coupon is good for at once, and nothing else', async () => {
  // Nothing is typed here: the coupon in the address of the page starts the search.
  const app = await open({ couponId: 5202 })
  await app.sees('沃岚RT血糖试条')
  expect(app.text()).not.toMatch(/热门搜索|荞麦|血糖仪/)
})

it('opens a product at the price of the list from which it comes', async () => {
  const app = await open({ proType: '99' })
  await app.tap('酒精棉片 100片')
  // Type 99 of the list goes on to the product as `isInternalBuy`, and the product page then shows
  // the internal price.
  await eventually(() => expect(pageStack().at(-1)?.query).toEqual({ proId: '154', isInternalBuy: '1' }))
  await app.sees('内购价')
})
