import { dietEndpoints, type DietRecord, type Meal, type MealEntry } from '@/api/diet'
import { formatToDay } from '@/common/dateFormat'
import { events } from '@/common/events'
import { getNew, postNew } from '@/common/request'
import { type EntryOptions, useDailyChanges } from '../dailyRecords/useDailyChanges'

/** A meal with its day. */
export interface StoredMeal {
  nid: DietRecord['nid']
  ymd: string
  meal: Meal
}

/** Enters, changes and deletes the patient's own meals. Call it in setup, with `isNew` in the form for a new meal. */
export function useDietChanges(options?: EntryOptions) {
  const { change, ...changes } = useDailyChanges<MealEntry, StoredMeal>(
    {
      async load(page) {
        const days = await getNew(dietEndpoints.getDietRecord, page)
        return days.flatMap(({ nid, ymd, dietPeriods }) => dietPeriods.map((meal) => ({ nid, ymd, meal })))
      },
      idOf: ({ meal }) => meal.nid,
      isSame: (entry, { ymd, meal }) => contentOf(entry) === contentOf(entryOf(ymd, meal)),
      send: (entry) => postNew(dietEndpoints.createDietRecord, entry),
      remove: ({ nid, meal }) => postNew(dietEndpoints.delDietPeriod, { nid, periodNid: meal.nid }),
      lookAgain: () => events.emit('SAVE_BITE_DATA_SUCCESS', {}),
    },
    options,
  )
  return {
    ...changes,
    edit: ({ nid, meal }: StoredMeal, entry: MealEntry) =>
      change(() => postNew(dietEndpoints.updateDietRecord, { ...entry, nid, dietPeriodNid: meal.nid })),
  }
}

const entryOf = (ymd: string, { dietPeriodId, foods, foodImg, content }: Meal) => ({
  dietDate: ymd,
  dietPeriodId,
  foods,
  foodImg,
  remark: content,
})

/**
 * Makes an entry and a stored meal comparable: the server may write numbers as texts, the date in another form, and the
 * foods in another order.
 */
function contentOf({ dietDate, dietPeriodId, foods, foodImg, remark }: ReturnType<typeof entryOf> | MealEntry): string {
  const amounts = foods.map(({ foodTypeId, intake }) => `${foodTypeId}: ${Number(intake)}`).sort()
  return JSON.stringify([formatToDay(dietDate), String(dietPeriodId), amounts, foodImg, remark])
}
