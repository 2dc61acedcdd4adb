/*
 * Mounts a table with two days and moves a fake clock past midnight to see the mark for today move
 * along.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import DayTable from './DayTable.vue'

it('tells which day is today, also after midnight', async () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 22) })
  const table = mount(DayTable<string>, {
    props: { rows: ['2024-03-06', '2024-03-05'], dayOf: (day) => day, caption: '' },
    slots: { head: '', default: '' },
  })
  const days = () => table.findAll('tbody small').map((day) => day.text())
  expect(days()).toEqual(['周三', '周二(今天)'])
  // From 22:00 on Tuesday, 5 March (month 2 counts from 0), eight hours lead to 06:00 on
  // Wednesday.
  vi.advanceTimersByTime(8 * 3_600_000)
  await nextTick()
  expect(days()).toEqual(['周三(今天)', '周二'])
})
