/*
 * Mounts the real `ScreenHost` in the page and drives it through the navigation functions. Each
 * test gives `setUpScreens` small components in place of the real pages, mounts the host and
 * starts with `restoreStack([])`, which brings up the index page. Since drawing takes time, the
 * results are mostly awaited in the DOM.
 */
import { mount } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import { pages } from '@/pages'
import { doubleTapMs, goBack, openPage, restoreStack } from '../navigation'
import { useScreen } from '../page'
import { setUpScreens } from '../screens'
import ScreenHost from './ScreenHost.vue'

const drawn = () =>
  [...document.querySelectorAll<HTMLElement>('.screen:not(.screen--hidden)')].map(({ dataset }) => dataset.route)

it('asks again for the pictures that a screen has lost when the user comes back to it', async () => {
  const address = 'https://example.com/meter.png'
  const pictures = () => document.querySelectorAll<HTMLElement>(`img[src="${address}"]`)
  setUpScreens(pages, () => async () => defineComponent({ render: () => h('img', { src: address }) }))
  const host = mount(ScreenHost, { attachTo: document.body })
  onTestFinished(() => host.unmount())
  restoreStack([])
  await vi.waitFor(() => expect(pictures()).toHaveLength(1))
  // Marks the picture of the first screen as lost while that screen is still on top.
  pictures()[0]!.dataset.broken = ''
  await openPage('/pages/my/setting/about-us/about-us')
  // Two, because the screen below stays in the document.
  await vi.waitFor(() => expect(pictures()).toHaveLength(2))
  // Watched only from here, so the first loading does not count. The single call expected below
  // means that the intact picture is not asked for again.
  const asked = vi.spyOn(HTMLImageElement.prototype, 'src', 'set')
  await goBack()
  await vi.waitFor(() => expect(asked.mock.calls).toEqual([[address]]))
})

it('draws nothing below a screen to which another one has led on at once', async () => {
  const [leading, target] = ['pages/notify/notify-list', 'pages/my/setting/about-us/about-us'] as const
  const createScreen = (route: string) =>
    defineComponent({
      setup() {
        // Redirects during setup, before this screen has drawn anything.
        if (route === leading) useScreen().redirect(`/${target}`)
        return () => route
      },
    })
  setUpScreens(pages, (route) => async () => createScreen(route))
  // Vue Test Utils replaces transitions with stubs unless told otherwise; `false` keeps the real
  // ones.
  mount(ScreenHost, { attachTo: document.body, global: { stubs: { transition: false, 'transition-group': false } } })
  restoreStack([])
  await vi.waitFor(() => expect(drawn()).toEqual(['pages/index/index/index']))

  await openPage(`/${leading}`)
  await vi.waitFor(() => expect(drawn()).toEqual([target]))
})

it('does not hear a finger that taps on and on where a screen has come up slowly', async () => {
  setUpScreens(pages, (route) => async () => defineComponent({ render: () => route }))
  mount(ScreenHost, { attachTo: document.body })
  restoreStack([])
  const deafSpot = () => document.querySelector('.deaf-spot')
  // A tap lands on the deaf spot while there is one, as a finger's would.
  const tap = () => (deafSpot() ?? document.body).dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
  // Only these are faked. Promises go on as usual, so `openPage` and `nextTick` can still be
  // awaited.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] })
  try {
    tap()
    await openPage('/pages/my/setting/about-us/about-us')
    for (let taps = 0; taps < 3; taps++) {
      await nextTick()
      // Stops 100 ms before the time is over; the tap that follows has to prolong it.
      vi.advanceTimersByTime(doubleTapMs - 100)
      expect(deafSpot()).not.toBeNull()
      tap()
    }
    // A full span without a tap lets the spot go.
    vi.advanceTimersByTime(doubleTapMs)
    await nextTick()
    expect(deafSpot()).toBeNull()
  } finally {
    vi.useRealTimers()
  }
})
