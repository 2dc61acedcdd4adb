/*
 * Keeps a patient's meals, grouped into one record per day, and lets patients change and
 * counselors read them. A new or edited meal is checked and built by `mealOf`, then put into its
 * day by `store`; `find` looks up the meal that a request names, and `remove` takes it out. They
 * all change the list that `dietOf` returns in place, so the next reading shows the result.
 */
import { dietEndpoints, type DietRecord, type Meal, type MealEntry } from '@/api/diet'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import type { Patient } from '../world/users'
import type { World } from '../world/world'
import { dietOf, foodTypes, dietPeriods } from './data'

/** What patients write down of their meals. Their counselors read it. */
export default function diet({ newApi: { counselors, patients }, world }: LocalServers) {
  patients.onGet(dietEndpoints.getFoodTypeSelect, () => foodTypes)
  patients.onGet(dietEndpoints.getDietPeriod, () => dietPeriods)
  // A page counts days, not meals: with size 10, page 2 holds the 11th to the 20th day.
  patients.onGet(dietEndpoints.getDietRecord, ({ page, size }, patient) => pageOf(dietOf(patient), page, size))
  // `patientFor` refuses before any record is read if the patient is not one whom this counselor
  // may see.
  counselors.onGet(dietEndpoints.getEveryDietRecord, ({ page, size, patuser }, counselor) =>
    pageOf(dietOf(patientFor(counselor, { BbsuserId: patuser })), page, size),
  )
  patients.onUpload(dietEndpoints.uploadDietImg)

  patients.on(dietEndpoints.createDietRecord, (entry, patient) => {
    store(patient, entry.dietDate, mealOf(entry, world.nextId(), world), world)
  })
  // `nid` names the day and `dietPeriodNid` the meal in it; the time of day is the `dietPeriodId`
  // left in `entry`.
  patients.on(dietEndpoints.updateDietRecord, ({ nid, dietPeriodNid, ...entry }, patient) => {
    const { day, index } = find(patient, nid, dietPeriodNid)
    // Built before the record is touched, so an unknown period or food type leaves the old meal as
    // it was. The meal keeps its number.
    const meal = mealOf(entry, dietPeriodNid, world)
    if (day.ymd === entry.dietDate) day.dietPeriods[index] = meal
    else {
      remove(patient, day, index)
      store(patient, entry.dietDate, meal, world)
    }
  })
  patients.on(dietEndpoints.delDietPeriod, ({ nid, periodNid }, patient) => {
    const { day, index } = find(patient, nid, periodNid)
    remove(patient, day, index)
  })
}

function mealOf({ dietPeriodId, foods, foodImg, remark }: MealEntry, nid: Meal['nid'], world: World): Meal {
  // Ids may come as texts, hence `Number`. `refuse` never returns, so `period` is sure to be found
  // below.
  const period =
    dietPeriods.find(({ id }) => id === Number(dietPeriodId)) ?? refuse(refusalCode.refused, '用餐时段不存在')
  if (!foods.length) refuse(refusalCode.refused, '请填写饮食')
  return {
    nid,
    dietPeriodId: period.id,
    dietPeriodName: period.label,
    foods: foods.map(({ foodTypeId, intake }) => {
      const type =
        foodTypes.find(({ id }) => id === Number(foodTypeId)) ?? refuse(refusalCode.refused, '饮食类型不存在')
      // Written as a negation so that NaN is refused along with 0 and negative amounts; `intake <=
      // 0` would let NaN through.
      if (!(intake > 0)) refuse(refusalCode.refused, '饮食用量不正确')
      return { nid: world.nextId(), foodTypeId: type.id, foodTypeName: type.label, intake, foodUnitName: type.unitName }
    }),
    foodImg,
    content: remark,
  }
}

function store(patient: Patient, ymd: string, meal: Meal, world: World): void {
  if (!/^\d{4}-\d\d-\d\d$/.test(ymd)) refuse(refusalCode.refused, '日期不正确')
  const days = dietOf(patient)
  const day = days.find((known) => known.ymd === ymd)
  // A second meal on a known day joins that day's record; only a new day gets a record and a
  // number of its own.
  if (day) day.dietPeriods.push(meal)
  else days.push({ nid: world.nextId(), ymd, dietPeriods: [meal] })
  // Newest day first, which the paging relies on. Texts of the form "yyyy-MM-dd" sort like the
  // dates they name.
  days.sort((one, other) => other.ymd.localeCompare(one.ymd))
}

function find(patient: Patient, nid: DietRecord['nid'], periodNid: Meal['nid']): { day: DietRecord; index: number } {
  const day = dietOf(patient).find((known) => String(known.nid) === String(nid))
  // -1 stands both for an unknown day and for a meal that the day does not have, so either is
  // refused alike. Ids are compared as texts, since a request may send them as text or number.
  const index = day?.dietPeriods.findIndex((meal) => String(meal.nid) === String(periodNid)) ?? -1
  return day && index >= 0 ? { day, index } : refuse(refusalCode.refused, '饮食记录不存在')
}

function remove(patient: Patient, day: DietRecord, index: number): void {
  day.dietPeriods.splice(index, 1)
  // A day without meals is dropped. `day` must be the very object in the list, as `find` returns
  // it: for a copy `indexOf` gives -1, and `splice` would then take off the last day.
  if (!day.dietPeriods.length) dietOf(patient).splice(dietOf(patient).indexOf(day), 1)
}
