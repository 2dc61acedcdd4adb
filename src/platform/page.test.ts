/*
 * Mounts the real screen host, opens a page whose component hands its title-bar and scroll
 * functions out to the test, and checks their effect in the DOM. The steps build on each other:
 * the stack must exist before the page opens, and the component's setup must have run before `bar`
 * and `place` are used.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { defineComponent, h } from 'vue'
import { afterEach, expect, it } from 'vitest'
import { bbsuserId } from '@/common/ids'
import { pages } from '@/pages'
import { openPage, restoreStack } from './navigation'
import { onTitleButton, useScrollPlace, useTitleBar } from './page'
import { setUpScreens } from './screens'
import ScreenHost from './window/ScreenHost.vue'

enableAutoUnmount(afterEach)

it('lets a screen change its title-bar buttons and its scroll place', async () => {
  const tapped: number[] = []
  let bar!: ReturnType<typeof useTitleBar>
  let place!: ReturnType<typeof useScrollPlace>
  const screen = defineComponent({
    setup() {
      bar = useTitleBar()
      place = useScrollPlace()
      onTitleButton((index) => tapped.push(index))
      return () => h('p')
    },
  })
  setUpScreens(pages, (route) => (route.includes('records') ? async () => screen : undefined))
  mount(ScreenHost, { attachTo: document.body, global: { stubs: { transition: false } } })
  // With no addresses, the stack starts with the entry page alone, so the opened page lies above
  // it.
  restoreStack([])
  await openPage('/pages/doctor/patient/doctor-patient-case-records/doctor-patient-case-records', {
    bbsUserId: bbsuserId(1),
  })
  await flushPromises()

  const buttons = () =>
    [...document.querySelectorAll<HTMLElement>('.title-bar__buttons button')].filter(
      ({ style }) => style.display !== 'none',
    )
  expect(buttons().map(({ textContent }) => textContent)).toEqual(['新建记录', ''])
  bar.setButton(1, { text: '完成', color: '#F2A01A', badge: '3' })
  bar.setButton(0, { hidden: true })
  await flushPromises()
  // Button 0 is now hidden and drops out of the filter; the text 完成 and the badge 3 read together
  // as 完成3.
  expect(buttons().map(({ textContent, style }) => [textContent, style.color])).toEqual([['完成3', '#F2A01A']])
  buttons()[0]?.click()
  // The listener gets the index from the registry, 1, although the button is now the first visible
  // one.
  expect(tapped).toEqual([1])

  place.scrollTo(120)
  expect(place.top).toBe(120)
})
