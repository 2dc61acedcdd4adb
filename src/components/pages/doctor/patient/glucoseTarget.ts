import type { GlucoseTarget, SentTarget } from '@/api/sugarPlan'
import { formatNumber } from '@/common/numberFormat'
import { rangeFault } from './doctor-patient-detail/rangeFault'

export type TargetPreset = GlucoseTarget & { name: string; refer: number }

/** The `refer` of the counselor's own values; each preset has another one. */
export const ownTarget = 0

/** The target in a form. The counselor's own values, as typed, stay in it while a preset is chosen. */
export interface TargetForm extends Partial<Record<'cqdxt' | 'cqgxt' | 'chdxt' | 'chgxt', number | string>> {
  refer?: number
}

const presetOf = ({ refer }: TargetForm, presets: readonly TargetPreset[]) => presets.find((one) => one.refer === refer)

/** What the counselor must mend before the target can be saved. */
export function targetFault(form: TargetForm, presets: readonly TargetPreset[]): string | undefined {
  const preset = presetOf(form, presets)
  if (!preset && form.refer !== ownTarget) return '请选择控糖目标'
  const { cqdxt, cqgxt, chdxt, chgxt } = preset ?? form
  return rangeFault([cqdxt, cqgxt], [chdxt, chgxt])
}

/** A preset and its limits change only together. Of their own values, the counselor may change a single one. */
export const togetherInTarget = ({ refer }: TargetForm) =>
  refer === ownTarget ? [] : [['refer', 'cqdxt', 'cqgxt', 'chdxt', 'chgxt'] as const]

/** Both ranges in words. */
export function rangesIn({ cqd, cqg, chd, chg }: SentTarget): string[] {
  const range = (low: number, high: number) => `${formatNumber(low, 1)}-${formatNumber(high, 1)}`
  return [`空腹/餐前 ${range(cqd, cqg)}`, `餐后2小时 ${range(chd, chg)}`]
}

/** The target that a form without a fault saves. */
export function sentTarget(form: TargetForm, presets: readonly TargetPreset[]): SentTarget {
  const { cqdxt, cqgxt, chdxt, chgxt } = presetOf(form, presets) ?? form
  return {
    cqg: Number(cqgxt),
    cqd: Number(cqdxt),
    chg: Number(chgxt),
    chd: Number(chdxt),
    refer: form.refer ?? ownTarget,
  }
}
