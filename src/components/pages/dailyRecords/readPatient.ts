import type { BbsuserId } from '@/common/ids'
import { BadQuery } from '@/platform/query'

/** Whose records a counselor has opened to read; undefined for a patient with the own ones. */
export function readPatient({ type, BbsuserId }: { type?: string; BbsuserId?: BbsuserId }): BbsuserId | undefined {
  if (type !== 'doctorManagePatient') return undefined
  if (!BbsuserId) throw new BadQuery('"BbsuserId" is missing')
  return BbsuserId
}
