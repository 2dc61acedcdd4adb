import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { type Component, defineComponent, h, nextTick, ref } from 'vue'
import SafePart from '@/components/common/SafePart.vue'
import { useLoaded } from './useLoaded'
import { useLoadsBelow } from './useLoadsBelow'

enableAutoUnmount(afterEach)

/** A screen with these cards; each request is answered by hand: with an error it fails. */
function openScreen(...names: string[]) {
  const asked: string[] = []
  const settlers = new Map<string, (answer: string | Promise<never>) => void>()
  const shown = ref(names)

  const Card: Component<{ name: string }> = defineComponent({
    props: { name: { type: String, required: true } },
    setup({ name }) {
      const loaded = useLoaded(() => {
        asked.push(name)
        return new Promise<string>((resolve) => settlers.set(name, resolve))
      })
      // The answer may bring a card of its own, or be one that cannot be drawn.
      return () => {
        if (loaded.data === 'odd') throw new Error('odd')
        return loaded.data === 'another card' ? h(Card, { name: `${name}+` }) : name
      }
    },
  })
  let below!: ReturnType<typeof useLoadsBelow>
  mount(
    defineComponent(() => {
      below = useLoadsBelow()
      return () => shown.value.map((name) => h(SafePart, { key: name }, { default: () => h(Card, { name }) }))
    }),
  )
  return {
    asked,
    shown,
    below,
    async answer(name: string, answer: string | Promise<never> = '') {
      settlers.get(name)?.(answer)
      await new Promise((done) => setTimeout(done))
    },
    /** How it has ended, once it has. */
    outcome(end: Promise<boolean>) {
      const heard: boolean[] = []
      void end.then((areLoaded) => heard.push(areLoaded))
      return heard
    },
  }
}

it('ends with the last of all cards, also of those that came meanwhile, and knows of each failure', async () => {
  const { asked, answer, shown, below, outcome } = openScreen('a', 'b')
  const end = outcome(below.ended())
  await answer('a', 'another card')
  shown.value = ['a', 'b', 'c']
  await answer('b')
  await answer('c', Promise.reject(new Error('offline')))
  expect([asked, end, below.haveFailed()]).toEqual([['a', 'b', 'a+', 'c'], [], true])
  await answer('a+')
  expect(end).toEqual([false])
})

it('loads all again, and draws again what could not be drawn', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { asked, answer, below, outcome } = openScreen('a', 'b')
  const first = outcome(below.ended())
  await answer('a')
  await answer('b', 'odd')
  expect(first).toEqual([false])

  const second = outcome(below.reload())
  await nextTick()
  expect(asked).toEqual(['a', 'b', 'a', 'b'])
  await answer('a')
  expect(second).toEqual([])
  await answer('b')
  expect(second).toEqual([true])
})

it('waits for no card that has left the screen', async () => {
  const { answer, shown, below, outcome } = openScreen('a', 'b')
  const end = outcome(below.ended())
  shown.value = ['a']
  await answer('a')
  expect(end).toEqual([true])
})
