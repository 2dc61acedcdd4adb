import { endpoint } from '@/common/endpoint'
import { envConfig } from '@/common/envConfig'
import type { BbsuserId } from '@/common/ids'
import { givenNumber, idOf, innerRowsOf, recordsOf, rowsOf, textOf, texts } from './answers'

type Id = string | number

/** What a patient has written down about their meals of one day. */
export interface DietRecord {
  nid: Id
  /** The day. */
  ymd: string
  dietPeriods: Meal[]
}

/** One of the day's `dietPeriods`. */
export interface Meal {
  nid: Id
  /** The meal period and its name. */
  dietPeriodId: Id
  dietPeriodName: string
  foods: { nid: Id; foodTypeId: Id; foodTypeName: string; intake: number | string | null; foodUnitName: string }[]
  /** Addresses of the pictures. */
  foodImg: string[]
  /** Remark. */
  content: string
}

interface FoodType {
  id: Id
  label: string
  /** The id of its unit. Undefined for a food that is no longer offered and whose unit no other food has. */
  unitid: Id | undefined
  unitName: string
}

/** A meal as it is sent. */
export interface MealEntry {
  /** "yyyy-MM-dd" */
  dietDate: string
  dietPeriodId: Id
  foods: { foodTypeId: Id; foodTypeUnitId: FoodType['unitid']; intake: number }[]
  foodImg: string[]
  remark: string
}

const readDays = (answer: unknown): DietRecord[] =>
  rowsOf(answer).map((day) => ({
    nid: idOf(day.nid),
    ymd: textOf(day.ymd),
    dietPeriods: innerRowsOf(day.dietPeriods).map((meal) => ({
      ...meal,
      nid: idOf(meal.nid),
      dietPeriodId: idOf(meal.dietPeriodId),
      dietPeriodName: textOf(meal.dietPeriodName),
      foods: innerRowsOf(meal.foods).map((food) => ({
        ...food,
        nid: idOf(food.nid),
        foodTypeId: idOf(food.foodTypeId),
        intake: givenNumber(food.intake),
        ...texts(food, 'foodTypeName', 'foodUnitName'),
      })),
      foodImg: (Array.isArray(meal.foodImg) ? meal.foodImg : []).filter((address) => typeof address === 'string'),
      content: textOf(meal.content),
    })),
  }))

/** What patients write down about their meals. */
export const dietEndpoints = {
  /** The address to which an upload path is appended. */
  BaseUrl: envConfig.quorvelApi_v2_Url,
  getFoodTypeSelect: endpoint.getNew<void, FoodType[]>('/patientdiet/getFoodTypeSelect', recordsOf),
  getDietPeriod: endpoint.getNew<void, { id: Id; label: string }[]>('/patientdiet/getDietPeriod', recordsOf),
  /** `page` counts from 1, the latest day comes first. */
  getDietRecord: endpoint.getNew<{ page: number; size: number }, DietRecord[]>('/patientdiet/getDietRecord', readDays),
  createDietRecord: endpoint.postNew<MealEntry, void>('/patientdiet/createDietRecord'),
  /** `nid` is the day's, `dietPeriodNid` the meal's. */
  updateDietRecord: endpoint.postNew<MealEntry & { nid: Id; dietPeriodNid: Id }, void>('/patientdiet/updateDietRecord'),
  uploadDietImg: endpoint.uploadNew('/patientdiet/uploadDietImg'),
  delDietPeriod: endpoint.postNew<{ nid: Id; periodNid: Id }, void>('/patientdiet/delDietPeriod'),
  /** The meals of a counselor's patient. */
  getEveryDietRecord: endpoint.getNew<{ page: number; size: number; patuser: BbsuserId }, DietRecord[]>(
    '/consultant/patientdiet/getEveryDietRecord',
    readDays,
  ),
}

declare module '@/common/events' {
  interface AppEvents {
    /** A meal was entered or changed, or deleted. */
    SAVE_BITE_DATA_SUCCESS: NoPayload
    DELETE_BITE_DATA_SUCCESS: NoPayload
  }
}
