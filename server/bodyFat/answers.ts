/*
 * Answers requests about scales and weighings. A scale is held as a replaceable binding on a
 * per-user object, and weighings in a per-user array that is changed in place and kept newest
 * first. Paging and the daily line both depend on that order. Another person's records are reached
 * through patientFor or patientsFor.
 */
import { bodyFatEndpoints, type BodyFatRecord, type DailyWeightPoint, type WeightDays } from '@/api/bodyFat'
import { numberOf } from '@/api/answers'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor, patientsFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import type { User } from '../world/users'
import { createRecord, newestFirst, scaleOf, weighingsOf } from './data'

/** Weighings of patients and counselors, and the scales bound to them. */
export default function bodyFat({ main, newApi, world }: LocalServers) {
  main.on(bodyFatEndpoints.getSteelyard, (_, user) => scaleOf(user).binding)
  main.on(bodyFatEndpoints.BindPpScale, (binding, user) => {
    if (!binding.bleAddress) refuse(refusalCode.refused, '体脂秤地址不正确')
    scaleOf(user).binding = binding
  })
  main.on(bodyFatEndpoints.UnBindPpScale, ({ bleAddress }, user) => {
    // A user with no scale gets the same refusal, since a missing binding has no address that
    // could match.
    if (scaleOf(user).binding?.bleAddress !== bleAddress) refuse(refusalCode.refused, '您没有绑定这台体脂秤')
    scaleOf(user).binding = null
  })

  main.on(bodyFatEndpoints.syncData, (entry, user) => {
    if (!/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(entry.time)) refuse(refusalCode.refused, '测量时间不正确')
    // Written as a negated comparison so that text which is no number is refused too: NaN > 0 is
    // false, but so is NaN <= 0.
    if (!(Number(entry.ppWeightKg) > 0)) refuse(refusalCode.refused, '体重不正确')
    weighingsOf(user).push(createRecord(world.nextId(), entry))
    weighingsOf(user).sort(newestFirst)
  })
  main.on(bodyFatEndpoints.getBodyFatData, ({ bbsid, page, size }, user) => {
    // One's own id is tried first, which lets counselors page through their own weighings as well
    // as those of a patient.
    const owner = sameId(user.id, bbsid) ? user : patientFor(user, { BbsuserId: bbsid })
    return pageOf(weighingsOf(owner), page, size)
  })
  // An unknown id is answered with null here, not with a refusal.
  main.on(
    bodyFatEndpoints.getBodyFatDetail,
    ({ id }, user) =>
      [user, ...patientsFor(user)].flatMap(weighingsOf).find((record) => record.id === Number(id)) ?? null,
  )
  main.on(bodyFatEndpoints.removePpScaleData, ({ id }, user) => {
    // Searches the caller's own list only, so a counselor cannot remove a weighing that they can
    // read from a patient.
    const records = weighingsOf(user)
    const index = records.findIndex((record) => record.id === Number(id))
    if (index < 0) refuse(refusalCode.refused, '体重记录不存在')
    records.splice(index, 1)
  })

  newApi.onGet(bodyFatEndpoints.getEveryDayLatestWeightLine, (days, user) => lineOf(user, days))
  newApi.counselors.onGet(bodyFatEndpoints.getEveryDayLatestWeightLineDoctor, ({ patbbs, ...days }, counselor) =>
    lineOf(patientFor(counselor, { BbsuserId: patbbs }), days),
  )
}

/** Each day's latest record, the oldest day first. */
function lineOf(user: User, { start, end }: WeightDays): DailyWeightPoint[] {
  const latest = new Map<string, BodyFatRecord>()
  for (const record of weighingsOf(user)) {
    const day = record.time.slice(0, 10)
    // Records come newest first, so the first one met for a day is its latest and later ones are
    // passed over. With 20:00 and 07:00 on the same day, 20:00 stays.
    if (day >= start && day <= end && !latest.has(day)) latest.set(day, record)
  }
  // A Map keeps insertion order, here the newest day first, so reversing puts the oldest day in
  // front.
  return [...latest].reverse().map(([day, { ppWeightKg, ppBodyfatPercentage }]) => ({
    syncdate: `${day} 00:00:00`,
    weight_kg: numberOf(ppWeightKg),
    percentage: numberOf(ppBodyfatPercentage),
  }))
}
