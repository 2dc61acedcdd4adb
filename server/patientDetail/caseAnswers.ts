/*
 * Answers counselors' requests to list, open, save, change and remove case records. A request that
 * names a patient goes through patientFor before it reaches casesOf, while updates and removals
 * carry a nid alone and let find look up the patient. The handlers share the one array that
 * casesOf keeps for a patient, so what one writes the next one reads.
 */
import { patientDetailEndpoints } from '@/api/patientDetail'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { timeText } from '../world/times'
import type { Counselor, Patient } from '../world/users'
import { type StoredCase, casesOf, newCase, summaryOf } from './caseRecords'
import { permissionsFor } from './data'

/** What counselors write down of their patients. */
export default function caseRecords({ main: { counselors }, world }: LocalServers) {
  // Callers ignore the value: a refusal works by leaving the handler, so this has to run before
  // anything is changed.
  const mayWrite = (patient: Patient, counselor: Counselor) =>
    permissionsFor(patient, counselor).permission_cases || refuse(refusalCode.refused, '没有编辑病历的权限')
  // Both ends are inclusive, and an empty one leaves its side open. The dates are compared as
  // text.
  const isIn = ({ date }: StoredCase, start: string, end: string) => (!start || date >= start) && (!end || date <= end)

  /** Finds the record that a counselor wants to change, and refuses if they may not. */
  function find(nid: unknown, counselor: Counselor): { cases: StoredCase[]; place: number } {
    // Records get their nid when they are built, so a patient whose records are not built yet
    // cannot hold the one sought, and building them here would be wasted work.
    for (const patient of world.users.patients().filter(casesOf.isBuilt)) {
      const cases = casesOf(patient)
      const place = cases.findIndex((known) => String(known.nid) === String(nid))
      if (place < 0) continue
      // A counselor who may not see the patient is refused by patientFor; one who may look but not
      // write gets as far as mayWrite.
      mayWrite(patientFor(counselor, { BbsuserId: patient.id }), counselor)
      return { cases, place }
    }
    return refuse(refusalCode.refused, '病历不存在')
  }

  counselors.on(patientDetailEndpoints.binglijilu, ({ bbsuserid, page, pagesize, start, end }, counselor) => {
    const cases = casesOf(patientFor(counselor, { BbsuserId: bbsuserid })).filter((known) => isIn(known, start, end))
    return pageOf(cases, page, pagesize).map(summaryOf)
  })
  counselors.on(patientDetailEndpoints.sjdbinglijilu, ({ bbsuserid, start, end }, counselor) =>
    casesOf(patientFor(counselor, { BbsuserId: bbsuserid }))
      .filter((known) => isIn(known, start, end))
      .map(({ date }) => ({ cjsj2: date })),
  )
  counselors.on(patientDetailEndpoints.binglixiangqing, ({ bbsuserid, nid }, counselor) => {
    const patient = patientFor(counselor, { BbsuserId: bbsuserid })
    // An empty nid asks for a blank form. Nothing is stored until savebingli.
    if (nid === '') return newCase(patient)
    const known = casesOf(patient).find((other) => String(other.nid) === String(nid))
    return known?.record ?? refuse(refusalCode.refused, '病历不存在')
  })
  counselors.on(patientDetailEndpoints.savebingli, (record, counselor) => {
    const patient = patientFor(counselor, { BbsuserId: record.bbsuserid })
    mayWrite(patient, counselor)
    // Goes to the front, because casesOf keeps the newest first and nothing sorts the list later.
    casesOf(patient).unshift({ nid: world.nextId(), date: timeText(world.now()), record })
  })
  // The nid is taken out of the body, and the rest replaces the whole record without merging. The
  // stored nid and date stay.
  counselors.on(patientDetailEndpoints.updatebingli, ({ nid, ...record }, counselor) => {
    const { cases, place } = find(nid, counselor)
    const known = cases[place]
    if (known) known.record = record
  })
  counselors.on(patientDetailEndpoints.removebingli, ({ nid }, counselor) => {
    const { cases, place } = find(nid, counselor)
    cases.splice(place, 1)
  })
  counselors.onUpload(patientDetailEndpoints.uploadbingliImg)
}
