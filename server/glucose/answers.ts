/*
 * Serves the requests to list, open, change, delete and enter glucose readings. The handlers work
 * on the live array that readingsOf returns, so changing a record or the array changes the store
 * itself, with no saving step. Single readings are reached through find, which searches only the
 * patients that patientsFor gives for the user. A new entry must pass valueOf and timeOf before it
 * is stored, and the list is then sorted again.
 */
import { type GlucoseEntry, glucoseEndpoints } from '@/api/glucose'
import { glucosePeriods, highestEntry, outOfRange } from '@/api/glucoseRules'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor, patientsFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { meterOf } from '../glucoseMeter/data'
import { targetOf } from '../sugarPlan/data'
import { hasCome, readTime, timeText } from '../world/times'
import type { User } from '../world/users'
import { createReading, judge, manually, type MeterValue, newestFirst, readingsOf } from './data'
import { markSeen } from './unread'

const healthStates = { normal: 'NORMAL', high: 'HIGH', low: 'LOW' }

/** A patient's own readings, and those of a counselor's patients. */
export default function glucose({ main, newApi, world, files }: LocalServers) {
  // Ids are compared as numbers because one may arrive as text. The array comes back too, so that
  // a deletion can splice the very list that holds the reading.
  function find(user: User, id: string | number) {
    for (const patient of patientsFor(user)) {
      const among = readingsOf(patient)
      const reading = among.find(({ xtbh }) => xtbh === Number(id))
      if (reading) return { patient, reading, among }
    }
    return refuse(refusalCode.refused, '血糖记录不存在')
  }

  main.on(glucoseEndpoints.BloodsugarList, (query, user) => {
    const { UserID, pageIndex, pageSize, startDate, endDate, timePeriod, healthState } = query
    const patient = patientFor(user, { UserId: UserID })
    // Opening the list counts as seeing the latest readings, even those that the filters below
    // leave out.
    markSeen(patient, user)
    const found = readingsOf(patient).filter(
      ({ xtsjm, xgsjd, xtgd }) =>
        xtsjm >= startDate
        && (!endDate || xtsjm <= endDate)
        && (!timePeriod || xgsjd === timePeriod)
        && (!healthState || xtgd === healthStates[healthState]),
    )
    return pageOf(found, pageIndex, pageSize)
  })

  newApi.onGet(glucoseEndpoints.getSugarInfo, ({ xtbh }, user) => find(user, xtbh).reading)

  main.on(glucoseEndpoints.UpdateGlucoseData, ({ xtbh, xgsjd, xtbz, bzImg, belong }, user) => {
    const { patient, reading } = find(user, xtbh)
    const special = outOfRange(reading)
    // A meter's LO or HI keeps its word in xtbz in place of the new remark, and is judged by that
    // word, since its stored number is 0. The mark is worked out again because the period selects
    // the bounds.
    Object.assign(reading, {
      xgsjd,
      bzImg,
      belong,
      xtbz: special ?? xtbz,
      ...judge(special ?? Number(reading.xtsz), xgsjd, targetOf(patient)),
    })
    return true
  })

  newApi.on(glucoseEndpoints.delSugarInfo, ({ xtbh }, user) => {
    const { reading, among } = find(user, xtbh)
    if (!reading.action?.delete) refuse(refusalCode.refused, '该记录不能删除')
    among.splice(among.indexOf(reading), 1)
  })

  newApi.patients.onGet(
    glucoseEndpoints.getInputSugarDataState,
    (_, patient) => patient.counselorId !== undefined || !!meterOf(patient),
  )

  newApi.patients.on(glucoseEndpoints.uplaodSugarImg, ({ code }) => files.keep(code))

  newApi.patients.on(glucoseEndpoints.InputSugarData, (entry, patient) => {
    const { sugarTimeRange: period, remark, influenceFactor, sugarImg = '' } = entry
    if (!glucosePeriods.some(({ name }) => name === period)) refuse(refusalCode.refused, '时间段不正确')
    // A refused value or time ends the request here, before anything is stored.
    const reading = createReading({
      id: world.nextId(),
      patient,
      value: valueOf(entry),
      period,
      time: timeOf(entry, world.now()),
      target: targetOf(patient),
    })
    // Patients have seen what they typed in themselves; for the counselor the reading stays
    // unread.
    markSeen(patient, patient, [reading])
    readingsOf(patient).push({ ...reading, ...manually(sugarImg), xtbz: remark, bzImg: influenceFactor })
    // The time entered may lie before that of stored readings, so pushing alone would break the
    // order.
    readingsOf(patient).sort(newestFirst)
  })
}

function valueOf({ sugar, remark }: GlucoseEntry): MeterValue {
  if (sugar === 'null' && (remark === 'LOW' || remark === 'HIGH')) return remark
  const mmolL = Number(sugar)
  // Text that is no number becomes NaN, which fails both comparisons and is refused like 0.
  return mmolL > 0 && mmolL <= highestEntry ? mmolL : refuse(refusalCode.refused, '血糖值不正确')
}

function timeOf({ sugarTime }: GlucoseEntry, now: Date): string {
  // Pads single digits: 2024-3-5 7:30:00 becomes 2024-03-05 07:30:00.
  const time = readTime(sugarTime.replace(/\b\d\b/g, '0$&')) // some pickers leave out the zero
  return hasCome(time, now) ? timeText(time) : refuse(refusalCode.refused, '血糖时间不正确')
}
