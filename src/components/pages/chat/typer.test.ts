import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import Typer from './typer.vue'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('types a text out, and on while more of it comes', async () => {
  const typer = mount(Typer, { props: { content: '您好呀' } })
  const [typed, step] = [() => typer.text(), (times: number) => vi.advanceTimersByTimeAsync(times * 100)]
  expect(typed()).toBe('')
  await step(2)
  expect(typed()).toBe('您好')

  await typer.setProps({ content: '您好呀，请说' })
  expect(typed()).toBe('您好')
  await step(4)
  expect(typed()).toBe('您好呀，请说')
  expect(typer.emitted('finish')).toBeUndefined()
  await step(10)
  expect(typer.emitted('finish')).toHaveLength(1)

  await typer.setProps({ content: '您好呀，请说吧。' })
  await step(1)
  expect(typed()).toBe('您好呀，请说吧。')
  await step(10)
  expect(typer.emitted('finish')).toHaveLength(2)

  await typer.setProps({ content: '网络连接失败' })
  expect(typed()).toBe('')
})
