import type { PatientGroup } from '@/api/patientGroup'
import type { ChatCard } from '@/common/chatTypes'
import type { AdminUserId, BbsuserId, SsoId, UserId } from '@/common/ids'
import { asGiven, id, json, number, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** One patient of the counselor, with the name that the screen shows. */
const patient = { BbsuserId: id<BbsuserId>(), UserId: optional(asGiven<UserId>()), name: optional(text()) }

/** What is sent to many patients: 0 a text, 1 a questionnaire, 2 the card in `cardData`. */
const massSending = { type: oneOf(0, 1, 2), cardData: optional(json<ChatCard>('Title')) }

/** The receivers, and whether they were chosen by group (0) or one by one (1). */
const receivers = { selectData: json<readonly BbsuserId[]>(), dataType: oneOf(0, 1) }

/** A push writes "null" for what it does not know, such as the account of a patient without one. */
const pushed = <Value extends number | string>() =>
  optional<Value>({ read: (given) => (given === 'null' ? '' : given) as Value })

/** A counselor's patients: lists, groups, what is sent to many, and one patient's page. */
export const queries = {
  '/pages/doctor/patient/doctor-patient-more/doctor-patient-more': {
    wayId: number(),
    wayName: optional(text()),
    /**
     * Only given for groups; "0" if the server works out who belongs to the group. A subset of the workbench has none.
     */
    dataId: optional(text()),
  },
  '/pages/doctor/patient/doctor-patient-group-setting/doctor-patient-group-setting': {
    wayId: number(),
    dataId: text(),
    wayName: optional(text()),
  },
  '/pages/doctor/patient/doctor-edit-group/doctor-edit-group': { wayId: number(), dataId: text() },
  '/pages/doctor/patient/doctor-patient-manage/doctor-patient-manage': patient,
  '/pages/doctor/patient/doctor-patient-manage-group/doctor-patient-manage-group': patient,
  '/pages/doctor/patient/doctor-select-group/doctor-select-group': {
    group: json<readonly PatientGroup[]>(),
    ...massSending,
  },
  '/pages/doctor/patient/doctor-select-patient/doctor-select-patient': massSending,
  '/pages/doctor/patient/doctor-mass-message/doctor-mass-message': {
    ...receivers,
    /** The receiver's name, if there is only one. */
    name: optional(text()),
  },
  '/pages/doctor/patient/doctor-select-report/doctor-select-report': receivers,
  /** Ids that the opener does not know may be 0 or missing. */
  '/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail': {
    BbsuserId: pushed<BbsuserId>(),
    UserId: pushed<UserId>(),
    Workload: pushed(),
    SsoId: pushed<SsoId>(),
    UserRemark: pushed<string>(),
    adminUserId: pushed<AdminUserId | 0>(),
    /** The tab to open first, by its number. */
    tabIndex: optional(number()),
  },
  '/pages/doctor/patient/doctor-patient-relative/doctor-patient-relative': { BbsuserId: optional(id<BbsuserId>()) },
  '/pages/doctor/patient/doctor-patient-detail-add-remark/doctor-patient-detail-add-remark': {
    UserId: asGiven<UserId>(),
    BbsuserId: id<BbsuserId>(),
  },
  '/pages/doctor/patient/doctor-patient-detail-workload-detail/doctor-patient-detail-workload-detail': {
    bbsUserId: id<BbsuserId>(),
    count: optional(text()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
