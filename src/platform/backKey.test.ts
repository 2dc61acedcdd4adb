/*
 * Drives the back key from the listener's side: the mocked plugin hands its listener to
 * `app.press`, and each call of that stands for one press. The clock is faked, so the time between
 * presses is exact.
 */
import { expect, it, vi } from 'vitest'
import { pages } from '@/pages'
import { followBackKey } from './backKey'
import { notices } from './dialogs'
import { openPage, pageStack, restoreStack } from './navigation'
import { setUpScreens } from './screens'

const app = vi.hoisted(() => ({ press: () => {}, exitApp: vi.fn() }))
vi.mock('@capacitor/app', () => ({
  App: {
    exitApp: app.exitApp,
    addListener: async (_event: string, press: () => void) => {
      app.press = press
    },
  },
}))

it('closes screens with the back key of an Android phone and leaves the app at the second press in a row', async () => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => 'android' })
  setUpScreens(pages, () => undefined)
  restoreStack([])
  await openPage('/pages/shop/shop-cart/shop-cart')
  followBackKey()
  // The listener is added only after a dynamic import; until then `app.press` does nothing.
  await vi.dynamicImportSettled()
  vi.useFakeTimers()

  app.press()
  expect([pageStack().length, notices.toast]).toEqual([1, undefined])
  app.press()
  expect(notices.toast).toBe('再按一次退出应用')
  // One millisecond past the limit of 2000, so the third press asks again. The fourth follows 1000
  // ms later and quits.
  vi.advanceTimersByTime(2_001)
  app.press()
  await vi.dynamicImportSettled()
  expect(app.exitApp).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1_000)
  app.press()
  await vi.dynamicImportSettled()
  expect(app.exitApp).toHaveBeenCalledOnce()
})
