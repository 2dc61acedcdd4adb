import { bodyMassIndex } from '@/api/bodyMassIndex'
import { illnessesIn, illnessText } from '@/api/illnesses'
import { patientInfo, type PlanPatientInfo } from '@/api/patientInfo'
import type { PayloadOf } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { baseAfterTry, merge } from '@/common/merge'
import { getNew, postNew } from '@/common/request'

type Payload = PayloadOf<typeof patientInfo.SugarManagerPlanSet>

/** The record with its complications one by one; the index follows height and weight. */
export interface PlanRecord extends Omit<Payload, 'bfz' | 'bmi'> {
  bfz: string[]
}

/** The two pressures of one measurement. */
export const togetherInPlan = [['ssyH', 'szyL']] as const

/**
 * The patient's record from which their next report is made. It takes over what another form about them has changed, before that
 * one is saved. If that saving fails and the user corrects the form, the next try corrects this record, too.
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
  /** The plan of each try as the user wants it, without what others have changed meanwhile. */
  const tries: PlanRecord[] = []

  /** Ends with false where nothing is written down of the patient. */
  return async function takeOver(form: Form, opened?: Form): Promise<boolean> {
    openedForm ??= opened
    const stored = bbsid ? await getNew(patientInfo.SugarManagerPlanGetPatientInfo, { bbsid }) : null
    if (!stored) return false
    const theirs = planRecordOf(stored)
    openedPlan ??= theirs
    const base = tries.reduce(
      (before, sent) => baseAfterTry(sent, { base: before, theirs }, togetherInPlan),
      openedPlan,
    )
    const mine = change(openedPlan, form, openedForm)
    const plan = merge({ base, mine, theirs }, togetherInPlan)
    const bmi = plan.h === theirs.h && plan.w === theirs.w ? stored.BMI : indexOf(plan.h, plan.w)
    tries.push(mine)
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
