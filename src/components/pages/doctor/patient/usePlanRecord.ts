import { bodyMassIndex } from '@/api/bodyMassIndex'
import { illnessesIn } from '@/api/illnesses'
import { patientInfo, type PlanPatientInfo } from '@/api/patientInfo'
import type { PayloadOf } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { getNew, postNew } from '@/common/request'
import { withChanges } from '@/common/withChanges'

/** The record with its complications one by one. */
export interface PlanRecord extends Omit<PayloadOf<typeof patientInfo.SugarManagerPlanSet>, 'bfz'> {
  bfz: string[]
}

/**
 * The patient's record from which his next report is made. It takes over what another form about him has changed, before that
 * one is saved; where that fails, the next try mends here, too, what the user has mended there.
 *
 * `change` gives the record with what the form has changed since it was `opened`; a new one was not.
 */
export function usePlanRecord<Form>(
  bbsid: BbsuserId,
  change: (plan: PlanRecord, written: Form, opened?: Form) => PlanRecord,
) {
  /** Both before the first try. */
  let openedForm: Form | undefined
  let openedPlan: PlanRecord | undefined
  const sent: PlanRecord[] = []

  /** Ends with false where nothing is written down of the patient. */
  return async function takeOver(form: Form, opened?: Form): Promise<boolean> {
    openedForm ??= opened
    const stored = await getNew(patientInfo.SugarManagerPlanGetPatientInfo, { bbsid })
    if (!stored) return false
    const now = planRecordOf(stored)
    openedPlan ??= now
    const written = change(openedPlan, form, openedForm)
    const plan = withChanges({ opened: openedPlan, written, sent }, now)
    const ofSameBody = [written, now].find(({ h, w }) => h === plan.h && w === plan.w)
    plan.bmi = ofSameBody ? ofSameBody.bmi : bodyMassIndex(plan.h, plan.w)
    sent.push(plan)
    await postNew(patientInfo.SugarManagerPlanSet, { ...plan, bfz: plan.bfz.join() })
    return true
  }
}

function planRecordOf(stored: PlanPatientInfo): PlanRecord {
  const { mobile, name, age, h, w, bx, bc, sex, BMI: bmi } = stored
  const { rkxt, lkxt, rcxt2, lcxt2, rxtd, thxhdb, szyL, ssyH, tc, tg, ldl } = stored
  const values = { rkxt, lkxt, rcxt2, lcxt2, rxtd, thxhdb, szyL, ssyH, tc, tg, ldl }
  return { mobile, name, age, h, w, bx, bc, sex, bmi, ...values, bfz: illnessesIn(stored.bfz) }
}
