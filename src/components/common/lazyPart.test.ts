/*
 * Checks a lazily loaded part from a failed load to the drawn component. The first load is
 * rejected, the retry is clicked, and the second load brings the card.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { lazyPart } from './lazyPart'

it('offers a retry where the code of a part does not come, and then is the part itself', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.useFakeTimers()
  const Card = defineComponent({
    setup(_, { expose }) {
      expose({ start: () => 'started' })
      return () => '卡片'
    },
  })
  const load = vi.fn<() => Promise<typeof Card>>().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(Card)
  const Part = lazyPart(load)
  const card = ref<{ start(): string }>()
  const screen = mount(() => h(Part, { ref: card }))
  // Vue draws the loading component of an async component only after 200 ms by default, so 300 ms
  // are enough to see the retry.
  await vi.advanceTimersByTimeAsync(300)
  expect(screen.text()).toBe('加载失败 重试')
  await screen.get('button').trigger('click')
  vi.useRealTimers()
  await flushPromises()
  expect([screen.text(), card.value?.start()]).toEqual(['卡片', 'started'])
})
