import { patientDetailEndpoints, type PatientProfile } from '@/api/patientDetail'
import type { BbsuserId, UserId } from '@/common/ids'
import { getNew } from '@/common/request'

/** What is known of a counselor's patient; null when the server knows nobody by these ids. */
export async function loadProfile({
  BbsuserId,
  UserId,
}: {
  BbsuserId: BbsuserId
  UserId?: UserId
}): Promise<PatientProfile | null> {
  const query = { BbsUserId: BbsuserId, UserID: UserId, bbsid: BbsuserId }
  const [profile] = await getNew(patientDetailEndpoints.PatientDetail, query)
  return profile ?? null
}
