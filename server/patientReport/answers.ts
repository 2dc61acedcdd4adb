/*
 * Serves the hospital's record of a patient and the reports made from it. Requests name the
 * patient by phone, BBS id or ssoId, and the lookup goes through patientFor or patientsFor with
 * the asking user. Records and report lists are changed in place, so the next read shows what was
 * stored.
 */
import { patientInfo } from '@/api/patientInfo'
import { patientReportEndpoints } from '@/api/patientReport'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { patientFor, patientsFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import type { Patient, User } from '../world/users'
import { planInfoOf, reportsOf, storedReport } from './data'

/** The diabetes record of the hospital and the reports made from it. */
export default function patientReport({ newApi, shop, store, world }: LocalServers) {
  // Patients without a phone are skipped, since an empty number in the request would otherwise
  // match the first of them.
  const byPhone = (user: User, phone: string): Patient =>
    patientsFor(user).find((patient) => patient.phone && patient.phone === phone)
    ?? refuse(refusalCode.refused, '无权查看该患者的资料')

  newApi.counselors.onGet(patientInfo.SugarManagerPlanGetPatientInfo, ({ bbsid }, counselor) =>
    planInfoOf(patientFor(counselor, { BbsuserId: bbsid })),
  )
  newApi.counselors.on(patientInfo.SugarManagerPlanSet, ({ bmi, ...record }, counselor) => {
    Object.assign(planInfoOf(byPhone(counselor, record.mobile)), record, { BMI: bmi })
  })
  store.on(patientReportEndpoints.CreatePatientReport, (report, user) => {
    const reports = reportsOf(byPhone(user, report.hzbh))
    const stored = storedReport(report, world.nextId())
    // A report that brings its ID replaces the older copy. Taking that out and adding the new one
    // in front moves an edited report to the top, which keeps the latest first.
    const older = reports.findIndex(({ ID }) => String(ID) === String(stored.ID))
    if (older >= 0) reports.splice(older, 1)
    reports.unshift(stored)
  })
  store.onGet(patientReportEndpoints.SharePatientReport, ({ ssoId }, user) => {
    const patient = patientsFor(user).find((other) => sameId(other.ssoId, ssoId))
    if (!patient || !reportsOf(patient).length) refuse(refusalCode.refused, '患者没有绑定微信')
  })
  shop.onGet(patientReportEndpoints.GetPatientReport, ({ hzbh }, user) => reportsOf(byPhone(user, hzbh)))
}
