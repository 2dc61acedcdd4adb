import type { TransferPatientInfo } from '@/api/patientInfo'
import type { StoredHomeSchemeReport } from '@/api/patientReport'
import type { BbsuserId, SsoId } from '@/common/ids'
import { id, json, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** Whose report it is. `hzbh` and `yhsj` are both the phone number; what is missing is looked up. */
const reportOwner = {
  hzbh: optional(text()),
  SsoId: optional(id<SsoId>()),
  BbsuserId: optional(id<BbsuserId>()),
  yhsj: optional(text()),
}

/** What a counselor plans for a patient. */
export const queries = {
  '/pages/doctor/patient/doctor-patient-glucose-scheme/doctor-patient-glucose-scheme': {
    info: json<TransferPatientInfo>('BbsuserId'),
    name: optional(text()),
  },
  '/pages/doctor/patient/doctor-patient-home-scheme/doctor-patient-home-scheme': reportOwner,
  '/pages/doctor/patient/doctor-patient-home-scheme-edit/doctor-patient-home-scheme-edit': {
    /** The report to edit, as it is shown. */
    userData: json<StoredHomeSchemeReport>('bfz'),
    ...reportOwner,
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
