import { patientInfo } from '@/api/patientInfo'
import type { BbsuserId, SsoId } from '@/common/ids'
import { getNew } from '@/common/request'
import { checkEmpty } from '@/common/storage'

/**
 * The id by which the shop and WeChat know the patient. Screens opened from a chat or a push do not have it and ask the
 * server.
 */
export const findSsoId = async ({
  BbsuserId: bbsid,
  SsoId,
}: {
  BbsuserId: BbsuserId
  SsoId?: SsoId
}): Promise<SsoId> => (!SsoId || checkEmpty(SsoId) ? getNew(patientInfo.getPatientSso, { bbsid }) : SsoId)
