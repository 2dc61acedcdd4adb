/*
 * Checks how a part of a screen that throws while it is drawn is replaced by a failure text with a
 * retry button, while its surroundings stay. A reading without its `mark` makes the drawing throw,
 * and swapping it for a good one lets it succeed. Errors that reach the runtime's listener are
 * gathered in `reported`, which is emptied before each test.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import { onUncaughtError } from '@/platform/runtime'
import SafePart from './SafePart.vue'
import StateView from './StateView.vue'

interface Reading {
  mark?: { text: string }
}

const reported: unknown[] = []
const good: Reading = { mark: { text: '达标' } }
const odd: Reading = {}
/** Reads a field without a check, as a template does. */
const textOf = (reading: Reading) => (reading.mark as { text: string }).text

// Vitest runs a function returned from `beforeEach` as the cleanup after the test, so the result
// of `onUncaughtError` is handed on.
beforeEach(() => {
  reported.length = 0
  vi.spyOn(console, 'error').mockImplementation(() => {})
  return onUncaughtError((error) => reported.push(error))
})
enableAutoUnmount(afterEach)

const InSetup = defineComponent({
  props: ['reading'],
  // The text is read once, when the component is set up, so a later reading does not change it.
  // That is why the case below gives it a key that differs between the good and the odd reading:
  // Vue then sets up a new component.
  setup({ reading }: { reading: Reading }) {
    const text = textOf(reading)
    return () => text
  },
})

it.each([
  ['the template of its slot', (reading: Reading) => textOf(reading)],
  ['the setup of a component in it', (reading: Reading) => h(InSetup, { reading, key: String(!!reading.mark) })],
])('stands in for a part that fails in %s, at first or later, until it is given something else', async (_, draw) => {
  const reading = ref(good)
  const screen = mount(() => ['上面', h(SafePart, { of: reading.value }, { default: () => draw(reading.value) })])
  const shows = async (next: Reading) => {
    // One tick draws the new reading, and a second leaves time for the drawing that a failure
    // brings about.
    reading.value = next
    await nextTick()
    await nextTick()
    return screen.text()
  }
  expect(screen.text()).toBe('上面达标')
  expect(await shows(odd)).toBe('上面加载失败 重试')
  expect(await shows(good)).toBe('上面达标')
  await shows(odd)
  await screen.get('button').trigger('click')
  expect(screen.text()).toBe('上面加载失败 重试')
  // The part has met the odd reading twice and has been retried once in vain, but the same failure
  // is reported a single time.
  expect(reported).toEqual([expect.any(TypeError)])
})

// An error in an event handler says nothing about whether the part can be drawn. It goes to the
// app's `errorHandler`, and the button stays where it is.
it('leaves a part alone whose button fails', async () => {
  const errorHandler = vi.fn()
  const screen = mount(
    () =>
      h(SafePart, null, {
        default: () =>
          h('button', {
            onClick() {
              throw new Error('in a handler')
            },
          }),
      }),
    { global: { config: { errorHandler } } },
  )
  await screen.get('button').trigger('click')
  expect([screen.html(), errorHandler.mock.calls.length]).toEqual(['<button></button>', 1])
})

it('is the failure face of a screen whose content cannot be drawn', async () => {
  const retry = vi.fn()
  const reading = ref(odd)
  const screen = mount(() =>
    h(StateView, { status: 'ready', onRetry: retry }, { default: () => textOf(reading.value) }),
  )
  await nextTick()
  expect(screen.text()).toBe('加载失败重试')
  // The reading is mended before the click, so the retry both draws the content and tells the
  // parent through `onRetry`.
  reading.value = good
  await screen.get('button').trigger('click')
  expect([screen.text(), retry.mock.calls.length]).toEqual(['达标', 1])
})
