/*
 * Checks that the button for going back up appears only far enough down a scrolled element, and
 * that it sits above an action bar inside that element.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import BackToTop from './BackToTop.vue'

enableAutoUnmount(afterEach)

it('offers the way back above the buttons that stay in sight', async () => {
  const scroller = document.createElement('main')
  scroller.innerHTML = '<div class="action-bar"></div>'
  // The height is set by hand, and the same 126 must come back as the distance from the bottom.
  vi.spyOn(scroller.firstElementChild!, 'clientHeight', 'get').mockReturnValue(126)
  const way = mount(BackToTop, { props: { scroller } })
  const scrollTo = async (px: number) => {
    scroller.scrollTop = px
    scroller.dispatchEvent(new Event('scroll'))
    await nextTick()
  }
  // At 900 px nothing is offered yet, at 1100 px the button is there.
  await scrollTo(900)
  expect(way.find('button').exists()).toBe(false)
  await scrollTo(1100)
  expect(way.find('[aria-label=回到顶部]').exists()).toBe(true)
  expect((way.element as HTMLElement).style.bottom).toBe('126px')
})
