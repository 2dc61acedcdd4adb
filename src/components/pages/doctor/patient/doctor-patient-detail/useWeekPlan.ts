import { computed } from 'vue'
import { useEditedRecord } from '@/mixin/useEditedRecord'

interface WeekTable {
  times: readonly string[]
  days: readonly { name: string; planned: readonly boolean[] }[]
}

/**
 * The table with each test as a field of its own. So each test is merged by itself with what others have planned
 * meanwhile.
 */
const fieldsOf = ({ times, days }: WeekTable) => ({
  times,
  days: Object.fromEntries(
    days.map(({ name, planned }, day) => [day, { name, planned: Object.fromEntries(planned.entries()) }]),
  ),
})

/**
 * What a patient is to measure in a week. `tableOf` reads a plan as a table; `put` writes one test of the table into
 * the plan. Days and times are counted from 0. To be called in setup.
 */
export function useWeekPlan<Plan extends object>(
  load: () => Promise<Plan>,
  tableOf: (plan: Plan) => WeekTable,
  put: (plan: Plan, day: number, time: number, isPlanned: boolean) => void,
) {
  const { record: card, save: saveChanges } = useEditedRecord(load, {
    read: (plan: Plan) => fieldsOf(tableOf(plan)),
  })
  const table = computed<WeekTable>(() => ({
    times: card.data?.times ?? [],
    days: Object.values(card.data?.days ?? {}).map(({ name, planned }) => ({ name, planned: Object.values(planned) })),
  }))

  function toggle(day: number, time: number): void {
    const planned = card.data?.days[day]?.planned
    if (planned) planned[time] = !planned[time]
  }

  const save = (send: (plan: Plan) => Promise<unknown>) =>
    saveChanges(async ({ days }, plan) => {
      for (const [day, { planned }] of tableOf(plan).days.entries())
        for (const [time, wasPlanned] of planned.entries()) {
          const isPlanned = !!days[day]?.planned[time]
          if (isPlanned !== wasPlanned) put(plan, day, time, isPlanned)
        }
      await send(plan)
    })

  return { card, table, toggle, save }
}
