import { type Component, defineAsyncComponent, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { eventually, openApp } from '../../../../testing/app'
import { events } from '@/common/events'

const starts: string[] = []

/** A card that finishes when it is told to, and only then. */
function card(name: string): Component {
  return {
    emits: ['finish'],
    setup(_, { emit, expose }) {
      expose({ start: () => starts.push(name) })
      return () => h('button', { onClick: () => emit('finish', true) }, name)
    },
  }
}

const later = vi.hoisted((): { load?(): void } => ({}))
vi.mock('./homeCards', () => ({
  homeCards: {
    counselor: [],
    patient: [
      card('first'),
      defineAsyncComponent(
        () =>
          new Promise<Component>((resolve) => {
            later.load = () => resolve(card('later'))
          }),
      ),
      defineAsyncComponent(() => new Promise<Component>(() => {})),
    ],
  },
}))

it('starts each card once in a cycle, also one that loads later, and waits for none that never comes', async () => {
  const app = await openApp('/pages/index/index/index', { as: 'patient' })
  expect(starts).toEqual(['first'])
  await eventually(() => later.load!())
  await app.sees('later')
  expect(starts).toEqual(['first', 'later'])

  starts.length = 0
  events.emit('refreshIndexPage', {})
  await app.sees('加载中 ...')
  expect(starts).toEqual(['first', 'later'])
  await app.tap('first')
  expect(app.text()).toContain('加载中 ...')
  await app.tap('later')
  await app.sees('加载成功')
})
