import { patientInfo } from '@/api/patientInfo'
import type { BbsuserId, SsoId } from '@/common/ids'
import { getNew } from '@/common/request'
import { checkEmpty } from '@/common/storage'

/** By which the shop and WeChat know the patient. Whoever comes from a chat or a push has to ask for it. */
export const findSsoId = async ({
  BbsuserId: bbsid,
  SsoId,
}: {
  BbsuserId: BbsuserId
  SsoId?: SsoId
}): Promise<SsoId> => (!SsoId || checkEmpty(SsoId) ? getNew(patientInfo.getPatientSso, { bbsid }) : SsoId)
