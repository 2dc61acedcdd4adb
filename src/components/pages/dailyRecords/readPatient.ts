import type { BbsuserId } from '@/common/ids'
import { BadQuery } from '@/platform/query'

/** The patient whose records a counselor reads. Undefined if patients see their own. */
export function readPatient({ type, BbsuserId }: { type?: string; BbsuserId?: BbsuserId }): BbsuserId | undefined {
  if (type !== 'doctorManagePatient') return undefined
  if (!BbsuserId) throw new BadQuery('"BbsuserId" is missing')
  return BbsuserId
}
