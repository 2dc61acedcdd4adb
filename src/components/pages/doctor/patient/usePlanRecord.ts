import { bodyMassIndex } from '@/api/bodyMassIndex'
import { illnessesIn, illnessText } from '@/api/illnesses'
import { patientInfo, type PlanPatientInfo } from '@/api/patientInfo'
import type { PayloadOf } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { getNew, postNew } from '@/common/request'
import { withChanges } from '@/common/withChanges'

type Payload = PayloadOf<typeof patientInfo.SugarManagerPlanSet>

/** The record with its complications one by one; the index follows height and weight. */
export interface PlanRecord extends Omit<Payload, 'bfz' | 'bmi'> {
  bfz: string[]
}

/** The two pressures of one measurement. */
export const togetherInPlan = [['ssyH', 'szyL']] as const

/**
 * The patient's record from which his next report is made. It takes over what another form about him has changed, before that
 * one is saved; where that fails, the next try mends here, too, what the user has mended there.
 *
 * `change` gives the record with what the form has changed since it was `opened`; a new one was not.
 */
export function usePlanRecord<Form>(
  bbsid: BbsuserId | undefined,
  change: (plan: PlanRecord, written: Form, opened?: Form) => PlanRecord,
  indexOf: (cm: number, kg: number) => string = bodyMassIndex,
) {
  /** Both before the first try. */
  let openedForm: Form | undefined
  let openedPlan: PlanRecord | undefined
  const sent: PlanRecord[] = []

  /** Ends with false where nothing is written down of the patient. */
  return async function takeOver(form: Form, opened?: Form): Promise<boolean> {
    openedForm ??= opened
    const stored = bbsid ? await getNew(patientInfo.SugarManagerPlanGetPatientInfo, { bbsid }) : null
    if (!stored) return false
    const now = planRecordOf(stored)
    openedPlan ??= now
    const written = change(openedPlan, form, openedForm)
    const plan = withChanges({ opened: openedPlan, written, sent }, now, { together: togetherInPlan })
    const bmi = plan.h === now.h && plan.w === now.w ? stored.BMI : indexOf(plan.h, plan.w)
    sent.push(plan)
    await postNew(patientInfo.SugarManagerPlanSet, { ...plan, bmi, bfz: illnessText(plan.bfz) })
    return true
  }
}

function planRecordOf(stored: PlanPatientInfo): PlanRecord {
  const { mobile, name, age, h, w, bx, bc, sex } = stored
  const { rkxt, lkxt, rcxt2, lcxt2, rxtd, thxhdb, szyL, ssyH, tc, tg, ldl } = stored
  const values = { rkxt, lkxt, rcxt2, lcxt2, rxtd, thxhdb, szyL, ssyH, tc, tg, ldl }
  return { mobile, name, age, h, w, bx, bc, sex, ...values, bfz: illnessesIn(stored.bfz) }
}
