import type { InsulinDrugorder, PhysiqueInfo, RecommendPlan } from '@/api/insulinPlan'
import { perOwner } from '../world/collections'
import { dayText, daysBefore, timeText } from '../world/times'
import type { Counselor, Patient } from '../world/users'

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
        AdmissionDate: `${dayText(daysBefore(world.now(), 12))}T00:00:00`,
        DischargeDate: `${dayText(daysBefore(world.now(), 3))}T00:00:00`,
      }
    : null,
}))

/** What was injected on the last days, the latest first. */
export const insulinOrdersOf = perOwner((patient: Patient, world): InsulinDrugorder[] => {
  const [from, to] = [daysBefore(world.now(), 12), daysBefore(world.now(), 3)].map(timeText)
  const doses = [
    ['甘精胰岛素注射液', 14, 21],
    ['门冬胰岛素注射液', 6, 17],
    ['门冬胰岛素注射液', 7, 11],
    ['门冬胰岛素注射液', 5.5, 7],
  ] as const
  return [3, 4, 5].flatMap((days) =>
    doses.map(([InsulinName, DosagePerUse, hour]) => ({
      id: world.nextId(),
      Bbsid: patient.id,
      InsulinName,
      DosagePerUse,
      Unit: 'U',
      PrescribedTime: timeText(daysBefore(world.now(), days, hour, 10)),
      StartTime: from ?? '',
      EndTime: to ?? '',
    })),
  )
})

export const recommendedOf = perOwner((_: Patient): { plans: RecommendPlan[] } => ({ plans: [] }))
