import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import SafePart from '@/components/common/SafePart.vue'
import { useLoaded } from './useLoaded'
import { useLoadsBelow } from './useLoadsBelow'

enableAutoUnmount(afterEach)

const settle = () => new Promise((done) => setTimeout(done))

/** A screen with these cards; each request is answered by hand: with an error it fails. */
function openScreen(...names: string[]) {
  const asked: string[] = []
  const answers: Record<string, (answer: unknown) => Promise<void>> = {}
  const shown = ref(names)
  let below!: ReturnType<typeof useLoadsBelow>

  const Card = defineComponent({
    props: { name: { type: String, required: true } },
    setup({ name }) {
      const loaded = useLoaded(() => {
        asked.push(name)
        return new Promise((resolve, reject) => {
          answers[name] = (answer) => {
            if (answer instanceof Error) reject(answer)
            else resolve(answer)
            return settle()
          }
        })
      })
      // The answer may bring a card of its own, or one that cannot be drawn.
      return () => {
        if (loaded.data === 'odd') throw new Error('odd')
        return loaded.data === 'another card' ? h(Card, { name: `${name}+` }) : name
      }
    },
  })
  mount({
    setup() {
      below = useLoadsBelow()
      return () => shown.value.map((name) => h(SafePart, { key: name }, { default: () => h(Card, { name }) }))
    },
  })
  const ends = (end: Promise<boolean>) => {
    const heard: boolean[] = []
    void end.then((areLoaded) => heard.push(areLoaded))
    return heard
  }
  return { asked, answers, shown, below, ends }
}

it('ends with the last of all cards, also of those that came meanwhile, and knows of each failure', async () => {
  const { asked, answers, shown, below, ends } = openScreen('a', 'b')
  const end = ends(below.ended())
  await answers.a?.('another card')
  shown.value = ['a', 'b', 'c']
  await answers.b?.('')
  await answers.c?.(new Error('offline'))
  expect([asked, end, below.haveFailed()]).toEqual([['a', 'b', 'a+', 'c'], [], true])
  await answers['a+']?.('')
  expect(end).toEqual([false])
})

it('loads all again, and draws again what could not be drawn', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { asked, answers, below, ends } = openScreen('a', 'b')
  const first = ends(below.ended())
  await answers.a?.('')
  await answers.b?.('odd')
  expect(first).toEqual([false])

  const second = ends(below.reload())
  await nextTick()
  expect(asked).toEqual(['a', 'b', 'a', 'b'])
  await answers.a?.('')
  expect(second).toEqual([])
  await answers.b?.('')
  expect(second).toEqual([true])
})

it('waits for no card that has left the screen', async () => {
  const { answers, shown, below, ends } = openScreen('a', 'b')
  const end = ends(below.ended())
  shown.value = ['a']
  await answers.a?.('')
  expect(end).toEqual([true])
})
