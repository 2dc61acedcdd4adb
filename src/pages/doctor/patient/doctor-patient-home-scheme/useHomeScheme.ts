import { computed } from 'vue'
import { textOf } from '@/api/answers'
import { bodyMassIndex } from '@/api/bodyMassIndex'
import { patientInfo } from '@/api/patientInfo'
import { patientReportEndpoints, type StoredHomeSchemeReport } from '@/api/patientReport'
import { getCalorie } from '@/api/patientReportRules'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { formatToMinute } from '@/common/dateFormat'
import { onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import type { BbsuserId, SsoId } from '@/common/ids'
import { getNew, getShop, post } from '@/common/request'
import { checkEmpty, getPhone, getSsoId, getUserId, isDoctor } from '@/common/storage'
import { findSsoId } from '@/components/pages/doctor/patient/findSsoId'
import { loadProfile } from '@/components/pages/doctor/patient/loadProfile'
import { useLoaded } from '@/mixin/useLoaded'
import type { PageQueries } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { type DayMenu, getCookBook } from './cookBook'
import { figuresOf, type OwnFacts } from './reportFigures'

declare module '@/common/events' {
  interface AppEvents {
    /** A self-management report was corrected. */
    HOME_SCHEME_SAVE_SUCCESS: NoPayload
  }
}

type Query = PageQueries['/pages/doctor/patient/doctor-patient-home-scheme/doctor-patient-home-scheme']

/** The patient's phone number is the key of the report; the single-sign-on id leads to the WeChat account. */
interface ReportOwner {
  yhsj: string
  SsoId: SsoId
}

const patienceMs = 3_000

/** A report as it is shown, and what is calculated from it. */
export interface HomeScheme {
  userData: StoredHomeSchemeReport
  /** kcal that the patient needs a day; 0: unknown. */
  qk: number
  CookBook: readonly DayMenu[]
}

export function useHomeScheme(query: Query) {
  let found: ReportOwner | undefined

  const facts = useLoaded(
    async () => {
      if (!isDoctor()) return ownFacts()
      return query.BbsuserId ? factsOfPatient(query.BbsuserId) : null
    },
    { auto: false }, // the report loads them, below
  )
  const report = useLoaded(
    async (): Promise<HomeScheme | null> => {
      const factsTry = facts.reload()
      found ??= await (isDoctor() ? findPatient(query) : { yhsj: getPhone(), SsoId: getSsoId() })
      const { yhsj: hzbh } = found
      if (checkEmpty(hzbh)) {
        found = undefined
        throw new RequestFailure('unsent', 'The patient has no phone number', { text: '获取患者信息失败' })
      }
      const [stored] = await getShop(patientReportEndpoints.GetPatientReport, { hzbh })
      // Some advice depends on the facts. If it came later, it would push away what the user is reading. So the report
      // waits for the facts, but not for long.
      await Promise.race([factsTry, pause(patienceMs)])
      return stored ? shown(stored) : null
    },
    { renewed: true },
  )
  onEvent('SUGAR_RANGE_SUCCESS', facts.reload)
  onEvent('HOME_SCHEME_SAVE_SUCCESS', () => {
    report.outdate()
    void report.reload()
  })

  return { report, facts, owner: () => found, isDoctor: computed(isDoctor) }
}

async function ownFacts(): Promise<OwnFacts> {
  const [target, profile] = await Promise.all([
    getNew(sugarPlanEndpoints.getPatientSugarRange, { yhbh: getUserId() }),
    getNew(patientInfo.getUserDiabetesInfo),
  ])
  return {
    target,
    diabetesType: profile?.diabetesType ?? '',
    illnesses: profile?.complication ?? '',
    ownWords: textOf(profile?.otherComplication),
  }
}

async function factsOfPatient(BbsuserId: BbsuserId): Promise<OwnFacts> {
  const UserId = await post(patientInfo.getyhbh, { bbsuserid: BbsuserId })
  const [target, profile] = await Promise.all([
    getNew(sugarPlanEndpoints.getConsultantSugarRange, { yhbh: UserId }),
    loadProfile({ BbsuserId, UserId }),
  ])
  return { target, diabetesType: profile?.tnblx ?? '', illnesses: profile?.bfz ?? '', ownWords: '' }
}

/** A counselor opens the screen with all ids or, from a chat, with the community user id alone. */
async function findPatient({ yhsj, SsoId, BbsuserId = '' as BbsuserId }: Query): Promise<ReportOwner> {
  return { yhsj: yhsj ?? (await findPhone(BbsuserId)), SsoId: await findSsoId({ BbsuserId, SsoId }) }
}

async function findPhone(BbsuserId: BbsuserId): Promise<string> {
  const UserId = await post(patientInfo.getyhbh, { bbsuserid: BbsuserId })
  return (await loadProfile({ BbsuserId, UserId }))?.yhsj ?? ''
}

function shown(stored: StoredHomeSchemeReport): HomeScheme {
  return {
    userData: {
      ...stored,
      CreateDate: formatToMinute(stored.CreateDate),
      BMI: bodyMassIndex(stored.h, stored.w),
    },
    qk: getCalorie(figuresOf(stored, null)),
    CookBook: getCookBook(stored.CookBook),
  }
}
