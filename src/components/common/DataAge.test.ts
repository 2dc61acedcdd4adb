/*
 * Checks that the line is marked as awaited during the first loading, but loses that mark with the
 * first failure and does not regain it when loading starts again.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick, reactive } from 'vue'
import DataAge from './DataAge.vue'

it('keeps its place while a failure is tried again, and waits with other news until they take long', async () => {
  const data = reactive({ status: 'loading', answeredAt: 0, isCurrent: false, reload: () => {} })
  const line = mount(DataAge, { props: { data } })
  const steps: [status: string, waits: boolean][] = [
    ['loading', true],
    ['failed', false],
    ['loading', false],
    ['failed', false],
  ]
  for (const [status, waits] of steps) {
    data.status = status
    // Vue renders a changed status only in the next tick.
    await nextTick()
    expect([status, line.classes('data-age--awaited')]).toEqual([status, waits])
  }
})
