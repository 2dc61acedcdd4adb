/*
 * Plays touches on the pages and checks which tab is selected afterwards. The first tab is open at
 * the start, so a swipe to the right finds no page before it and stays at 0.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import SlidingTabs from './SlidingTabs.vue'

it.each([
  ['a swipe to the left', [0, 0], [-40, 5], true, 1],
  ['a swipe to the right', [0, 0], [40, 5], true, 0],
  ['a scroll that ends beside its start', [0, 0], [-5, 90], true, 0],
  ['a swipe where pages are turned by their titles alone', [0, 0], [-40, 5], false, 0],
] as const)('%s', async (_, [x, y], [dx, dy], swipeable, page) => {
  const tabs = mount(SlidingTabs, { props: { titles: ['方案', '目标'], swipeable }, attachTo: document.body })
  const pages = tabs.get('.sliding-tabs__pages')
  const touch = (clientX: number, clientY: number) => ({ touches: [{ clientX, clientY }] })
  await pages.trigger('touchstart', touch(x, y))
  // The finger covers half the way sideways but all of it vertically, so a scroll shows its
  // direction from the first move.
  await pages.trigger('touchmove', touch(x + dx / 2, y + dy))
  await pages.trigger('touchmove', touch(x + dx, y + dy))
  await pages.trigger('touchend', { touches: [] })
  expect(tabs.get('[aria-selected=true]').text()).toBe(['方案', '目标'][page])
  tabs.unmount()
})
