/*
 * Runs the page stack with `ScreenHost` mounted and checks what screens go through as they open,
 * get covered, close, fail and wake. The screens write their hooks into the shared `log`, and
 * `happened` lets pending promises finish and then empties it, so each expectation sees only what
 * came since the last one. Components are looked up in `screens` when a route is loaded, which
 * lets a test add its own; such entries stay for the tests after it.
 */
import { enableAutoUnmount, flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { type Component, defineComponent, h, onUnmounted, ref } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { pages } from '@/pages'
import {
  addressFromOutside,
  goBack,
  openPage,
  pageStack,
  pressBack,
  redirectTo,
  relaunch,
  restoreStack,
  switchTab,
  type PageUrl,
} from './navigation'
import { currentScreen, onBackPress, onHide, onReady, onShow, onUnload, openerChannel, wakeOpener } from './page'
import { setForeground, setUpScreens } from './screens'
import ScreenHost from './window/ScreenHost.vue'

// Icons are drawn as nothing, as no test here looks at them.
vi.mock('./AppIcon.vue', () => ({ default: { render: () => null } }))

enableAutoUnmount(afterEach)

const log: string[] = []
/**
 * While true, the detail screen keeps a back press for itself. It is set back before each test.
 */
let holdsBack = false
let host: VueWrapper

/** A screen that writes down what happens to it. */
const screen = (name: string) =>
  defineComponent({
    setup() {
      const query = JSON.stringify(currentScreen().query)
      log.push(`${name} load ${query}`)
      onShow(() => log.push(`${name} show`))
      onReady(() => log.push(`${name} ready`))
      onHide(() => log.push(`${name} hide`))
      onUnload(() => log.push(`${name} unload`))
      // Unlike `unload`, which the stack emits as the screen leaves it, this comes when Vue
      // removes the component. That difference shows whether a closed screen is really let go.
      onUnmounted(() => log.push(`${name} freed`))
      onBackPress(() => name === 'detail' && holdsBack)
      const opener = openerChannel()
      return () => h('button', { id: name, onClick: () => opener.emit('picked', name) }, name)
    },
  })

const screens: Record<string, Component> = {
  'pages/index/index/index': screen('home'),
  'pages/my/my/my': screen('my'),
  'pages/shop/shop-detail/shop-detail': screen('detail'),
  'pages/shop/account/integral-rule': screen('rule'),
  'pages/update/upgrade-popup': screen('overlay'),
}

/**
 * Only the last part of each route, so `pages/index/index/index` reads as `index`.
 */
const routes = () => pageStack().map(({ route }) => route.split('/').at(-1))
const happened = async () => {
  await flushPromises()
  return log.splice(0).join(', ')
}

beforeEach(async () => {
  // A route without an entry gives undefined instead of a loader, and its screen then has no
  // content.
  setUpScreens(pages, (route) => screens[route] && (async () => screens[route]!))
  holdsBack = false
  host = mount(ScreenHost, { attachTo: document.body, global: { stubs: { transition: false } } })
  restoreStack([])
  // Throws away what the opening of the home tab has logged.
  await happened()
})

it('runs the hooks of a screen in their order and frees it when it closes', async () => {
  // The escaped name is decoded, while the lone "%" in "50%" is no valid escape and has to survive
  // as it is.
  await openPage(addressFromOutside('/pages/shop/shop-detail/shop-detail?proId=12&name=%E7%B3%96&rate=50%'))
  expect(await happened()).toBe(
    'home hide, detail load {"proId":"12","name":"糖","rate":"50%"}, detail show, detail ready',
  )
  await goBack()
  // `replaceStack` settles who is shown before it closes anything, so the screen below shows
  // before the upper one unloads.
  expect(await happened()).toBe('detail hide, home show, detail unload, detail freed')
})

it('keeps tabs alive and hands them no query', async () => {
  await switchTab(addressFromOutside('/pages/my/my/my?x=1'))
  // The home tab hides but is not freed, and the query `x=1` is dropped because the route is a
  // tab.
  expect(await happened()).toBe('home hide, my load {}, my show, my ready')
  await openPage('/pages/shop/shop-detail/shop-detail')
  await happened()
  await switchTab('/pages/index/index/index')
  // There is no second `home load`: the tab that was kept is shown again.
  expect(await happened()).toBe('detail hide, home show, detail unload, detail freed')
  await relaunch('/pages/my/my/my')
  expect(await happened()).toContain('home freed')
  expect(routes()).toEqual(['my'])
})

it('opens routes relative to the current screen and fails to the opener for others', async () => {
  await openPage('/pages/shop/account/integral-rule')
  // Resolved against the folder of the top screen: from `pages/shop/account/`, one step up gives
  // `pages/shop/shop-detail/shop-detail`.
  await redirectTo(addressFromOutside('../shop-detail/shop-detail'))
  await openPage(addressFromOutside('../account/integral-rule'))
  expect(routes()).toEqual(['index', 'shop-detail', 'integral-rule'])
  await expect(openPage(addressFromOutside('./nowhere'))).rejects.toThrow('pages/shop/account/nowhere')
  await expect(openPage('/pages/my/my/my')).rejects.toThrow('is a tab')
  await expect(switchTab('/pages/shop/shop-detail/shop-detail')).rejects.toThrow('is no tab')
  // The three refused calls have left the stack untouched.
  expect(routes()).toEqual(['index', 'shop-detail', 'integral-rule'])
})

it('opens a screen once when its button is tapped twice', async () => {
  // Both calls start before either has finished, as with a quick double tap.
  await Promise.all([
    openPage('/pages/shop/shop-detail/shop-detail', { proId: 1 }),
    openPage('/pages/shop/shop-detail/shop-detail', { proId: 1 }),
  ])
  expect(routes()).toEqual(['index', 'shop-detail'])
})

it('gives the back key to the screen first, then closes it, and leaves the app from a tab', async () => {
  await openPage('/pages/shop/shop-detail/shop-detail')
  await happened()
  holdsBack = true
  expect(pressBack()).toBe(true)
  expect(routes()).toEqual(['index', 'shop-detail'])
  holdsBack = false
  expect(pressBack()).toBe(true)
  expect(routes()).toEqual(['index'])
  // False tells the caller that nobody used the press, so that the app may be left.
  expect(pressBack()).toBe(false)
})

it('lets a screen and its opener talk', async () => {
  const picked = vi.fn()
  await openPage('/pages/shop/shop-detail/shop-detail', {}, { events: { picked } })
  await flushPromises()
  document.querySelector<HTMLElement>('#detail')?.click()
  expect(picked).toHaveBeenCalledWith('detail')
})

it('shows the screen below an overlay, and of one without content the title', async () => {
  await openPage('/pages/update/upgrade-popup')
  await flushPromises()
  const section = (route: string) => document.querySelector(`[data-route="${route}"]`)
  // An overlay is transparent, so `visibleScreens` reaches down to the first screen that is none,
  // here the home tab.
  expect(section('pages/index/index/index')?.className).not.toContain('hidden')
  // The login route has no component yet, so only its title can be drawn. Tests further down add
  // one, so this one has to run before them.
  await openPage('/pages/login/login/login')
  await flushPromises()
  expect(section('pages/login/login/login')?.textContent).toContain('登录')
})

it('wakes screens below the top one only when they are seen again', async () => {
  await relaunch('/pages/index/index/index')
  await happened()
  // The unknown last address is dropped, which makes shop-detail the top screen and the only one
  // over the tab to load. The rule screen gets its component when `goBack` uncovers it.
  restoreStack([
    '/pages/my/my/my',
    '/pages/shop/account/integral-rule',
    '/pages/shop/shop-detail/shop-detail?proId=3',
    '/pages/none',
  ])
  expect(await happened()).toContain('detail load {"proId":"3"}')
  expect(routes()).toEqual(['my', 'integral-rule', 'shop-detail'])
  await goBack()
  expect(await happened()).toContain('rule load')
})

it('wakes the screen that waits for what the user chooses on the top one, once that is seen, and passes over its way', async () => {
  const waiting = '/pages/shop/account/integral-rule'
  const [top, way] = ['/pages/shop/user/address/manage', '/pages/shop/user/address/address'] as const
  screens[top.slice(1)] = defineComponent({
    setup() {
      // The address screens are passed over by this prefix, so the opener found is the rule
      // screen, two places below.
      wakeOpener('pages/shop/user/address/')
      return () => null
    },
  })
  await relaunch('/pages/index/index/index')
  await happened()
  restoreStack(['/pages/my/my/my', '/pages/shop/shop-detail/shop-detail', waiting, way, top])
  expect(await happened()).not.toContain('rule load')
  // The rule screen loads while still covered, and neither shows nor gets ready. The detail screen
  // below it stays asleep, or its load would be in the log too.
  await vi.waitFor(() => expect(log.splice(0)).toEqual(['rule load {}']))
  // Takes away the top screen and the one on its way. No second load follows, as the component
  // already exists.
  await goBack(2)
  expect(await happened()).toBe('rule show, rule ready')
})

it('offers to open a screen again whose setup fails, as often as it does', async () => {
  // The first opening and the first retry use these up, so the second retry succeeds.
  let failures = 2
  screens['pages/login/login/login'] = defineComponent({
    setup() {
      if (failures-- > 0) throw new Error('no')
      onShow(() => log.push('login show'))
      return () => null
    },
  })
  // Takes the errors that get as far as the app, so that they do not fail the test.
  host.vm.$.appContext.config.errorHandler = () => undefined
  const retry = () => document.querySelector<HTMLElement>('.screen-failure__retry')
  await openPage('/pages/login/login/login')
  await flushPromises()
  retry()?.click()
  expect(await happened()).not.toContain('login show')
  retry()?.click()
  expect(await happened()).toContain('login show')
  expect(retry()).toBeNull()
})

it('offers to open a screen again that an answer has blanked', async () => {
  const answer = ref<{ name: string } | null>({ name: '' })
  // Setup and the first drawing succeed; reading `name` of null fails only in a later redraw,
  // after the answer has changed.
  screens['pages/login/login/login'] = defineComponent({ setup: () => () => (answer.value as { name: string }).name })
  host.vm.$.appContext.config.errorHandler = () => undefined
  await openPage('/pages/login/login/login')
  await flushPromises()
  const retry = () => document.querySelector<HTMLElement>('.screen-failure__retry')
  expect(retry()).toBeNull()
  answer.value = null
  await flushPromises()
  expect(retry()).not.toBeNull()
})

it('leads from a screen that stands alone to the first tab', async () => {
  await relaunch('/pages/login/login/login')
  // Login stands without a tab below it. The press still counts as used, since it leads to the
  // home tab instead of out of the app.
  expect([routes(), pressBack()]).toEqual([['login'], true])
  expect(routes()).toEqual(['index'])
})

it('hides and shows the top screen with the app', async () => {
  setForeground(false)
  setForeground(true)
  // No second `ready`: a screen gets that hook once in its life.
  expect(await happened()).toBe('home hide, home show')
})

it('holds 258 routes, five of them tabs', () => {
  // The set below counts each path once, so a doubled route would make the number too small.
  const paths = pages.routes.map(({ path }) => path)
  expect(new Set(paths).size).toBe(258)
  expect(pages.routes.filter(({ meta }) => meta.isTabBar && meta.isQuit)).toHaveLength(5)
  expect(paths).toContain('/pages/index/index/index' satisfies PageUrl)
})
