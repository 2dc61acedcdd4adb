/*
 * Tries screen handles against the real page stack, with `ScreenHost` mounted in the document.
 * Every route gets a small component that puts its own handle into `handles` during setup, so a
 * handle can be used only after the pending promises have run. The tests then act through that
 * handle and compare what is left on the stack, by the last part of each route.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { defineComponent } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { pages } from '@/pages'
import { addressFromOutside, goBack, openPage, pageStack, restoreStack, switchTab } from './navigation'
import { pageQuery, useScreen } from './page'
import { id } from './query'
import type { ScreenHandle } from './screenHandle'
import { setUpScreens } from './screens'
import ScreenHost from './window/ScreenHost.vue'

enableAutoUnmount(afterEach)

const asking = '/pages/notify/notify-duolin/notify-comment'
const other = '/pages/my/setting/about-us/about-us'
const review = '/pages/sport/sport-detail/sport-detail'
/**
 * Keyed by the address with its leading "/", though routes on the stack have none. Opening a route
 * again replaces its entry.
 */
const handles: Record<string, ScreenHandle> = {}
const routes = () => pageStack().map(({ route }) => route.split('/').at(-1))
const dialog = () => document.querySelector('dialog[open]')

const createScreen = (route: string) =>
  defineComponent({
    setup() {
      handles[`/${route}`] = useScreen()
      // Only this screen demands something of its address; the test with an unusable `pid` rests
      // on that.
      if (`/${route}` === review) pageQuery({ pid: id() })
      return { shown: { route } }
    },
    render: ({ shown }: { shown: { route: string } }) => shown.route,
  })

/** Opens the screen whose handle is tried, over the home tab. */
async function open(): Promise<ScreenHandle> {
  await openPage(asking)
  await flushPromises()
  return handles[asking]!
}

beforeEach(async () => {
  // This empties the stack, and `restoreStack([])` below puts the home tab back, so each test
  // starts from `['index']`.
  setUpScreens(pages, (route) => async () => createScreen(route))
  mount(ScreenHost, { attachTo: document.body, global: { stubs: { transition: false } } })
  restoreStack([])
  await flushPromises()
})

it('opens screens next to its own, replaces itself and shows tabs', async () => {
  const screen = await open()
  screen.open('/pages/notify/notify-duolin/notify-praise', undefined, {})
  expect(routes()).toEqual(['index', 'notify-comment', 'notify-praise'])
  // The handle must be on top again, or `redirect` would do nothing.
  await goBack()
  screen.redirect(addressFromOutside(review, { pid: 1 }))
  // The new screen stands in place of the old one, not over it, and the number 1 has become the
  // text '1' in the query.
  expect(pageStack().map(({ query }) => query)).toEqual([{}, { pid: '1' }])
  expect(screen.isOpen()).toBe(false)
  // Lets the setup of the new screen run, which stores the handle used next.
  await flushPromises()
  handles[review]!.open('/pages/my/my/my')
  expect(routes()).toEqual(['my'])
})

// Each row holds the way of leaving, the stack after it, and whether the screen still counts as
// open. Only the covered one does, yet it may not open anything either.
it.each([
  ['covered', () => openPage(other), ['index', 'notify-comment', 'about-us'], true],
  ['closed', () => goBack(), ['index'], false],
  ['closed by a tab', () => switchTab('/pages/my/my/my'), ['my'], false],
])('opens nothing once it is %s', async (_, leave, stack, isOpen) => {
  const screen = await open()
  await leave()
  screen.open('/pages/shop/shop-cart/shop-cart')
  screen.redirect('/pages/shop/shop-cart/shop-cart')
  expect([routes(), screen.isOnTop(), screen.isOpen()]).toEqual([stack, false, isOpen])
})

// The stack is index, about-us, notify-comment, shop-cart, and the handle belongs to the third, so
// one screen covers it. `closeRoad(2)` therefore skips shop-cart and takes notify-comment and
// about-us; a length of 9 stops at the tab.
it.each([
  ['leaves what was opened over it before the user', (screen) => screen.close(), ['index', 'about-us', 'shop-cart']],
  ['takes that along, as a login', (screen) => screen.closeWithAbove(), ['index', 'about-us']],
  ['closes the road that ends with it', (screen) => screen.closeRoad(2), ['index', 'shop-cart']],
  ['closes a road up to the tab', (screen) => screen.closeRoad(9), ['index', 'shop-cart']],
] as [string, (screen: ScreenHandle) => void, string[]][])('%s, once, when it is covered', async (_, close, left) => {
  await openPage(other)
  const screen = await open()
  await openPage('/pages/shop/shop-cart/shop-cart')
  await flushPromises()
  const [hidden, closed] = [vi.fn(), vi.fn()]
  pageStack().at(-1)!.hooks.on('hide', hidden)
  pageStack()[2]!.hooks.on('unload', closed)
  close(screen)
  expect([routes(), closed.mock.calls.length, screen.isOpen()]).toEqual([left, 1, false])
  // The top screen must not notice a closing below it; it hides only when it is closed itself.
  expect(hidden).toHaveBeenCalledTimes(left.includes('shop-cart') ? 0 : 1)
  // The screen is no longer on the stack, so a second call must not close somebody else's.
  close(screen)
  expect(routes()).toEqual(left)
})

it('asks only on its own screen, and takes its closing for a no', async () => {
  const screen = await open()
  const answered = vi.fn()
  void screen.showModal({ content: '是否删除？' }).then(answered)
  await vi.waitFor(() => expect(dialog()).not.toBeNull())
  await openPage(other)
  await flushPromises()
  expect(dialog()).toBeNull()
  await goBack()
  await flushPromises()
  expect(dialog()?.textContent).toContain('是否删除？')
  await goBack()
  await flushPromises()
  // Being covered gave no answer; only the closing did, and just once.
  expect([dialog(), answered.mock.calls]).toEqual([null, [[false]]])

  expect(await screen.showModal({ content: '是否分享？' })).toBe(false)
  await expect(screen.showActionSheet({ items: ['微信'] })).rejects.toThrow('已取消')
  expect(dialog()).toBeNull()
})

it('gives dialogs their turns while the screen is seen', async () => {
  const screen = await open()
  const log: string[] = []
  // Both turns are asked for in the same go, so the second waits for the promise that the first
  // has left behind.
  const turns = ['gift', 'consent'].map((name) =>
    screen.takeTurn().then((endTurn) => {
      log.push(name)
      return endTurn
    }),
  )
  const endFirst = await turns[0]!
  await openPage(other)
  // The first turn ends while the screen is covered, so the second now waits for the `show` hook,
  // which `goBack` brings.
  endFirst()
  await flushPromises()
  expect(log).toEqual(['gift'])
  await goBack()
  await turns[1]
  expect(log).toEqual(['gift', 'consent'])
})

it('says that there is nothing to open where the address lacks what the screen needs', async () => {
  await openPage(addressFromOutside(review, { pid: 'undefined' }))
  await flushPromises()
  expect(document.querySelector('[role=alert]')?.textContent).toContain('没有找到要打开的内容')
  expect(document.querySelector('.title-bar__buttons button')).toBeNull()
  document.querySelector<HTMLElement>('[role=alert] button')?.click()
  expect(routes()).toEqual(['index'])
})

it('closes the road that ends with it, up to the tab', async () => {
  await openPage(other)
  const screen = await open()
  screen.closeRoad(2)
  expect(routes()).toEqual(['index'])
})
