import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import Typer from './typer.vue'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('types a text out, and the whole text anew when it grows', async () => {
  const typer = mount(Typer, { props: { content: '您好呀' } })
  expect(typer.text()).toBe('')
  await vi.advanceTimersByTimeAsync(200)
  expect(typer.text()).toBe('您好')

  await typer.setProps({ content: '您好呀，请说' })
  expect(typer.text()).toBe('')
  await vi.advanceTimersByTimeAsync(600)
  expect(typer.text()).toBe('您好呀，请说')
  expect(typer.emitted('finish')).toBeUndefined()
  await vi.advanceTimersByTimeAsync(100)
  expect(typer.emitted('finish')).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(typer.emitted('finish')).toHaveLength(1)
})
