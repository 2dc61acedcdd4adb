/*
 * Puts together the head of a patient's page and decides what a counselor may do there. profileOf
 * draws on the readings, care notes, meter and groups that other modules keep, and permissionsFor
 * compares the patient's counselor with the one who asks. The case record handlers ask
 * permissionsFor before they write.
 */
import type { DetailPermissions } from '@/common/stateStore'
import { perOwner } from '../world/collections'
import type { PatientProfile } from '@/api/patientDetail'
import { readingsOf } from '../glucose/data'
import { careOf, daysWithCounselor } from '../patientGroup/care'
import { groupsOf } from '../patientGroup/data'
import { meterOf } from '../glucoseMeter/data'
import { ageOf } from '../world/times'
import { type Counselor, type Patient, worldOf, yearsWithDiabetes } from '../world/users'

/**
 * 3 of 8 gives 37.50%. With no readings at all it gives 0.00%, where the bare division would give
 * NaN.
 */
const share = (part: number, whole: number) => `${(whole ? (100 * part) / whole : 0).toFixed(2)}%`

/** What the head of a patient's page tells the counselor. */
export function profileOf(patient: Patient, counselor: Counselor): PatientProfile {
  const now = worldOf(patient).now()
  const { remark, relatives } = careOf(patient)
  const readings = readingsOf(patient)
  // Readings with any other mark still count in the total, so the two rates need not add up to
  // 100%.
  const count = (mark: string) => readings.filter(({ xtgd }) => xtgd === mark).length
  // The groups are those of the counselor who asks, who may be a colleague of the patient's own.
  // An unknown duration of diabetes is shown as 0.
  return {
    yhbh: patient.userNumber,
    yhxm: patient.name,
    yhbz: remark,
    yhImg: patient.avatar,
    yhsj: patient.phone,
    dlm0: (meterOf(patient)?.number ?? '') as PatientProfile['dlm0'],
    yhxb: patient.sex,
    csnl: ageOf(patient.birthDate, now),
    tnblx: patient.diabetesType,
    bingcheng: yearsWithDiabetes(patient, now) ?? 0,
    bfz: patient.complications.join(','),
    Source: '扫描二维码',
    ManagerDays: daysWithCounselor(patient),
    UploadTimes: readings.length,
    StandardReachingRate: share(count('NORMAL'), readings.length),
    IncidenceRate: share(count('LOW'), readings.length),
    customPatientGroups: groupsOf(counselor)
      .own.filter(({ members }) => members.has(patient))
      .map(({ name }) => ({ Way: name })),
    friendTotal: relatives.length,
  }
}

/** The patients whom a counselor looks after closely. */
export const attentionOf = perOwner((_: Counselor) => new Set<number>())

/** Counselors may look at all patients of their team, but only a patient's own counselor changes anything. */
export function permissionsFor(patient: Patient, counselor: Counselor): DetailPermissions {
  // Being in the same team is not checked here, and permission_chat is true for any pair, so a
  // caller has to settle first whether the counselor may see the patient. The case record handlers
  // do so with patientFor.
  const isOwn = patient.counselorId === counselor.id
  return {
    permission_chat: true,
    permission_remark: isOwn,
    permission_target: isOwn,
    permission_suggest: isOwn,
    permission_schemes: isOwn,
    permission_attention: isOwn,
    permission_glucose: isOwn,
    permission_unbind_patient: isOwn,
    permission_cases: isOwn,
  }
}
