import type { InsulinDrugorder, PhysiqueInfo, RecommendPlan } from '@/api/insulinPlan'
import { wardReadingsOf } from '../hospitalData/wardStays'
import { daysWorn } from '../../simulators/pump/pump'
import { pumpOf } from '../vexaPump/data'
import { perOwner } from '../world/collections'
import { dayText, daysBefore, timeText } from '../world/times'
import { type Counselor, isNew, type Patient } from '../world/users'

/** The counselor's own admission to the trial of the assistant. */
export const applicationOf = perOwner((counselor: Counselor) => ({
  ReviewState: (counselor.review.state === 2 ? 1 : -1) as -1 | 0 | 1 | 2,
}))

export const physiqueOf = perOwner((patient: Patient, world): { latest: PhysiqueInfo | null } => ({
  latest: patient.heightCm
    ? {
        Gender: patient.sex,
        BirthDate: `${patient.birthDate}T00:00:00`,
        HeightCm: patient.heightCm,
        WeightKg: patient.weightKg,
        WaistLineSizeCm: 88,
        HipLineSizeCm: 96,
        PastMedicalHistory: patient.complications.join('、') || '无',
        ...lastStayOf(patient, world.now()),
      }
    : null,
}))

/** The latest stay on a ward, taken from the readings there. Patients without one get a short stay all the same. */
function lastStayOf(patient: Patient, now: Date): Pick<PhysiqueInfo, 'AdmissionDate' | 'DischargeDate'> {
  const readings = wardReadingsOf(patient)
  const days = readings
    .filter(({ HospitalNum }) => HospitalNum === readings[0]?.HospitalNum)
    .map(({ GluTime }) => GluTime.slice(0, 10))
  return {
    AdmissionDate: `${days.at(-1) ?? dayText(daysBefore(now, 12))}T00:00:00`,
    DischargeDate: `${days[0] ?? dayText(daysBefore(now, 3))}T00:00:00`,
  }
}

/**
 * What the patient injected in the last days, the latest first. With a pump, it is what they injected before they got
 * it.
 */
export const insulinOrdersOf = perOwner((patient: Patient, world): InsulinDrugorder[] => {
  if (isNew(patient)) return []
  const endedDaysAgo = pumpOf(patient).bound ? daysWorn + 1 : 3
  const [from, to] = [endedDaysAgo + 9, endedDaysAgo].map((days) => timeText(daysBefore(world.now(), days)))
  const doses = [
    ['甘精胰岛素注射液', 12, 22],
    ['门冬胰岛素注射液', 6, 17],
    ['门冬胰岛素注射液', 7, 11],
    ['门冬胰岛素注射液', 5.5, 7],
  ] as const
  return [0, 1, 2].flatMap((days) =>
    doses.map(([InsulinName, DosagePerUse, hour]) => ({
      id: world.nextId(),
      Bbsid: patient.id,
      InsulinName,
      DosagePerUse,
      Unit: 'U',
      PrescribedTime: timeText(daysBefore(world.now(), endedDaysAgo + days, hour, 10)),
      StartTime: from ?? '',
      EndTime: to ?? '',
    })),
  )
})

export const recommendedOf = perOwner((_: Patient): { plans: RecommendPlan[] } => ({ plans: [] }))
