/*
 * Checks that content is drawn before the pull gesture is available and moves into it later
 * without being drawn anew. The gesture's closing word must follow the outcome of the load, and an
 * open dialog must hold up the move.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h, onMounted } from 'vue'
import PullDown from './PullDown.vue'
import { usePullDown } from './usePullDown'

it('shows its content at once, and the same content can be pulled down a moment later', async () => {
  const load = vi.fn().mockResolvedValue(true)
  const drawn = vi.fn()
  const Card = defineComponent({ setup: () => (onMounted(drawn), () => '卡片') })
  const screen = mount(
    defineComponent({
      setup() {
        const pull = usePullDown(load)
        return () => h(PullDown, { pull }, () => h(Card))
      },
    }),
    { attachTo: document.body },
  )
  expect(screen.text()).toBe('卡片')
  await vi.waitFor(() => expect(screen.get('.van-pull-refresh').text()).toContain('卡片'), 10_000)
  // A second mount would lose the state of the content, so `onMounted` may have run only once even
  // after the move.
  expect(drawn).toHaveBeenCalledTimes(1)

  const gesture = screen.getComponent({ name: 'van-pull-refresh' })
  // An answer of false and a rejected promise must both end in the word for failure.
  for (const [answer, word] of [
    [() => Promise.resolve(true), '加载成功'],
    [() => Promise.resolve(false), '加载失败'],
    [() => Promise.reject('加载失败'), '加载失败'],
  ] as const) {
    load.mockImplementationOnce(answer)
    gesture.vm.$emit('refresh')
    await flushPromises()
    expect(gesture.props('successText')).toBe(word)
  }
})

it('leaves an open dialog where it floats, until that is closed', async () => {
  const pull = { status: 'idle', reload: () => {} } as const
  const screen = mount(PullDown, {
    props: { pull },
    slots: { default: () => h('dialog', { open: true }, '您好') },
    attachTo: document.body,
  })
  const track = await vi.waitFor(() => screen.get('.van-pull-refresh'), 10_000)
  await flushPromises()
  expect(track.text()).not.toContain('您好')
  // Only the attribute goes, without a close event, so the change of the attribute itself has to
  // be noticed.
  screen.get('dialog').element.removeAttribute('open')
  await vi.waitFor(() => expect(track.text()).toContain('您好'), 10_000)
})
