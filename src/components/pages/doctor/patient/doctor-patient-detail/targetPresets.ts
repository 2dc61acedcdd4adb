import type { GlucoseTarget, SentTarget } from '@/api/sugarPlan'
import { isSame } from '@/common/plainData'
import { ownTarget, sentTarget, type TargetForm, type TargetPreset } from '../glucoseTarget'

/** The presets for one patient, in mmol/L, written as they are shown. */
export const targetPresets: readonly TargetPreset[] = [
  { name: '宽松', refer: 1, cqdxt: '3.9', cqgxt: '10.0', chdxt: '3.9', chgxt: '13.9' },
  { name: '一般', refer: 2, cqdxt: '3.9', cqgxt: '7.8', chdxt: '3.9', chgxt: '10.0' },
  { name: '严格', refer: 3, cqdxt: '3.9', cqgxt: '6.1', chdxt: '3.9', chgxt: '7.8' },
  { name: '妊娠', refer: 4, cqdxt: '3.9', cqgxt: '5.3', chdxt: '4.4', chgxt: '6.7' },
]

/** The counselor's own values begin with those of the strict preset. */
const firstOwnValues = { cqdxt: 3.9, cqgxt: 6.1, chdxt: 3.9, chgxt: 7.8 }

const bounds = ['cqdxt', 'cqgxt', 'chdxt', 'chgxt'] as const

/**
 * The number of the preset that a stored target equals, or `ownTarget`. Its `refer` alone does not tell: the presets
 * for a whole group have other values under the same numbers. Such a target counts as the counselor's own.
 */
function presetOf(target: Partial<GlucoseTarget>): number {
  const refer = Number(target.refer)
  const preset = targetPresets.find((one) => one.refer === refer)
  const differs = preset && bounds.some((bound) => Number(target[bound] || preset[bound]) !== Number(preset[bound]))
  return differs ? ownTarget : refer
}

/** A stored target as a form. A bound of 0 stands for none. If the patient has no target at all, nothing is chosen. */
export function targetForm(target: Partial<GlucoseTarget>): TargetForm {
  const bound = (name: (typeof bounds)[number]) => Number(target[name]) || undefined
  const own = { cqdxt: bound('cqdxt'), cqgxt: bound('cqgxt'), chdxt: bound('chdxt'), chgxt: bound('chgxt') }
  const hasOwn = bounds.some((name) => own[name])
  const { refer: told = null } = target as { refer?: number | null }
  const refer = told === null ? undefined : presetOf(target)
  return { ...(hasOwn ? own : firstOwnValues), refer: hasOwn || refer ? refer : undefined }
}

/**
 * The target that a form without a fault saves. If nobody has changed it, it keeps its stored number, which may be that
 * of a group's preset.
 */
export function correctedTarget(form: TargetForm, stored: Partial<GlucoseTarget>): SentTarget {
  const sent = sentTarget(form, targetPresets)
  const isUntouched = isSame(sent, sentTarget(targetForm(stored), targetPresets))
  return isUntouched ? { ...sent, refer: Number(stored.refer) } : sent
}
