/*
 * Makes up the meal diary that a patient's diet requests are answered from. Four sample days hold
 * only numbers; `dietOf` repeats them over the past 30 days and turns the numbers into names and
 * units by looking them up in the period and food tables.
 */
import type { DietRecord, Meal } from '@/api/diet'
import { pictureAddress } from '../core/pictures'
import { perOwner } from '../world/collections'
import { dayText, daysBefore } from '../world/times'
import { isNew, type Patient } from '../world/users'

/**
 * Ids follow the order of the labels and start at 1, so a lookup by id takes index `id - 1`.
 * Moving a label renumbers the samples.
 */
export const dietPeriods = ['早餐', '上午加餐', '午餐', '下午加餐', '晚餐', '睡前加餐'].map((label, index) => ({
  id: index + 1,
  label,
}))

export const foodTypes = [
  ['主食', '克'],
  ['蔬菜', '克'],
  ['肉类', '克'],
  ['蛋类', '个'],
  ['奶类', '毫升'],
  ['水果', '克'],
].map(([label = '', unitName = ''], index) => ({ id: index + 1, label, unitid: index + 1, unitName }))

/**
 * An intake counts in the unit of its food: `[4, 1]` is one egg, `[5, 250]` is 250 ml of milk.
 */
type Sample = readonly [period: number, amounts: readonly (readonly [food: number, intake: number])[], remark: string]

const days: readonly (readonly Sample[])[] = [
  [
    [
      1,
      [
        [1, 75],
        [4, 1],
        [5, 250],
      ],
      '全麦面包',
    ],
    [
      3,
      [
        [1, 100],
        [2, 250],
        [3, 75],
      ],
      '清炒西兰花，少油',
    ],
  ],
  [
    [
      1,
      [
        [1, 50],
        [5, 200],
      ],
      '',
    ],
    [
      5,
      [
        [1, 75],
        [2, 300],
        [3, 50],
      ],
      '饭后散步半小时',
    ],
  ],
  [
    [
      3,
      [
        [1, 125],
        [2, 150],
        [3, 100],
      ],
      '外出就餐，主食偏多',
    ],
  ],
  [
    [
      1,
      [
        [1, 75],
        [4, 1],
      ],
      '',
    ],
  ],
]

/**
 * A patient's meals by day, the latest first. Every fifth day was forgotten. Without a counselor, the patient has
 * written nothing yet.
 */
export const dietOf = perOwner((patient: Patient, world): DietRecord[] =>
  Array.from({ length: patient.counselorId && !isNew(patient) ? 30 : 0 }, (_, daysAgo) => daysAgo).flatMap(
    (daysAgo) => {
      // With four samples, remainder 4 finds nothing. Days 4, 9, 14, 19, 24 and 29 drop out, which
      // leaves 24 records of 30.
      const { [daysAgo % 5]: meals } = days
      if (!meals) return []
      // The samples recur, so remarks stay only on days 0 to 3, and pictures only beside remarks
      // of today and yesterday.
      return {
        nid: world.nextId(),
        ymd: dayText(daysBefore(world.now(), daysAgo)),
        dietPeriods: meals.map(([period, amounts, content]): Meal => ({
          nid: world.nextId(),
          dietPeriodId: period,
          dietPeriodName: dietPeriods[period - 1]?.label ?? '',
          foods: amounts.map(([food, intake]) => ({
            nid: world.nextId(),
            foodTypeId: food,
            foodTypeName: foodTypes[food - 1]?.label ?? '',
            intake,
            foodUnitName: foodTypes[food - 1]?.unitName ?? '',
          })),
          foodImg: content && daysAgo < 2 ? [pictureAddress(dietPeriods[period - 1]?.label ?? '', 600, 600)] : [],
          content: daysAgo < days.length ? content : '',
        })),
      }
    },
  ),
)
