import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { pages } from '@/pages'
import { openPage, restoreStack } from '@/platform/navigation'
import { pageStack, setForeground, setUpScreens } from '@/platform/screens'
import ScreenHost from '@/platform/window/ScreenHost.vue'
import SplashScreen from './splash.vue'

enableAutoUnmount(afterEach)

const splashImageClick = vi.fn()
const text = () => document.querySelector('.splash__skip')?.textContent
const isOpen = () => pageStack().length > 1
const click = (selector: string) => document.querySelector<HTMLElement>(selector)?.click()

async function openAdvert(time?: string) {
  await openPage('/pages/splash/splash', { imagePath: 'https://host/a.png', time }, { events: { splashImageClick } })
  await flushPromises()
}

beforeEach(async () => {
  vi.useFakeTimers()
  setUpScreens(pages, (route) => (route === 'pages/splash/splash' ? async () => SplashScreen : undefined))
  mount(ScreenHost, { attachTo: document.body, global: { stubs: { transition: false } } })
  restoreStack([])
  await flushPromises()
})

it.each([
  ['3', 3],
  ['0', 0],
  [undefined, 3],
  ['-1', 3],
  ['soon', 3],
])('counts down from time %s and closes after 0', async (time, seconds) => {
  await openAdvert(time)
  for (let left = seconds; left >= 0; left--) {
    expect([text(), isOpen()]).toEqual([`跳过${left}`, true])
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(isOpen()).toBe(false)
})

it('closes at a skip, and no later tick closes another screen', async () => {
  await openAdvert()
  await vi.advanceTimersByTimeAsync(1000)
  click('.splash__skip')
  expect(isOpen()).toBe(false)
  await openPage('/pages/my/setting/about-us/about-us')
  await vi.advanceTimersByTimeAsync(9000)
  expect(isOpen()).toBe(true)
  expect(splashImageClick).not.toHaveBeenCalled()
})

it('tells the opener of a tap once it is closed', async () => {
  splashImageClick.mockImplementation(() => expect(isOpen()).toBe(false))
  await openAdvert()
  click('.splash__picture')
  await flushPromises()
  expect(splashImageClick).toHaveBeenCalledExactlyOnceWith({})
})

it('waits while another screen or another app covers it', async () => {
  await openAdvert('1')
  setForeground(false)
  await vi.advanceTimersByTimeAsync(9000)
  setForeground(true)
  await openPage('/pages/my/setting/about-us/about-us')
  await vi.advanceTimersByTimeAsync(9000)
  expect([pageStack().length, text()]).toEqual([3, '跳过1'])
})
