import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent } from 'vue'
import { pages } from '@/pages'
import { openPage, restoreStack } from '../navigation'
import { useScreen } from '../page'
import { setUpScreens } from '../screens'
import ScreenHost from './ScreenHost.vue'

const drawn = () =>
  [...document.querySelectorAll<HTMLElement>('.screen:not(.screen--hidden)')].map(({ dataset }) => dataset.route)

it('draws nothing below a screen to which another one has led on at once', async () => {
  const [leading, target] = ['pages/notify/notify-list', 'pages/my/setting/about-us/about-us'] as const
  const createScreen = (route: string) =>
    defineComponent({
      setup() {
        if (route === leading) useScreen().redirect(`/${target}`)
        return () => route
      },
    })
  setUpScreens(pages, (route) => async () => createScreen(route))
  mount(ScreenHost, { attachTo: document.body, global: { stubs: { transition: false, 'transition-group': false } } })
  restoreStack([])
  await vi.waitFor(() => expect(drawn()).toEqual(['pages/index/index/index']))

  await openPage(`/${leading}`)
  await vi.waitFor(() => expect(drawn()).toEqual([target]))
})
