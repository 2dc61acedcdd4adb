import { ref, shallowReactive, shallowRef } from 'vue'
import { hospitalData } from '@/api/hospitalData'
import { patientDetailEndpoints, type PatientProfile } from '@/api/patientDetail'
import { patientInfo, type TransferPatientInfo } from '@/api/patientInfo'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import { untilAccepted } from '@/common/chatAnswers'
import { sendText } from '@/common/chatClient'
import { RequestFailure } from '@/common/failure'
import { type AdminUserId, type BbsuserId, sameId, type SsoId, type UserId } from '@/common/ids'
import { get, getNew, post } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import * as toast from '@/common/toast'
import { fetchCards } from '@/components/pages/doctor/patient/doctor-patient-detail/detailCards'
import { loadProfile } from '@/components/pages/doctor/patient/loadProfile'
import { usePermissions } from '@/components/pages/doctor/patient/usePermissions'
import { getStorage, setStorage } from '@/mixin/indexMixin'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import type { PageQueries } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { detailTabs } from './detailTabs'

type Query = PageQueries['/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail']

/** Who the patient of the screen is, what the counselor may do with them, and which tabs have been opened. */
export function usePatientDetail(query: Query) {
  const BbsuserId = query.BbsuserId || ('0' as BbsuserId)
  const hasCommunityId = !checkEmpty(BbsuserId)
  /** Undefined until the profile is loaded: the two ids of a push may belong to two different people. */
  const patient = shallowRef<TransferPatientInfo>()
  const profile = useLoaded(loadPatient, { editable: true })
  /**
   * Whether the counselor's hospital has a tile here. It begins with what was true last time: a tile that came later
   * would move the others under the finger.
   */
  const hasHospitalTab = ref(getStorage('hospital_tab') === true)

  const permissions = usePermissions(BbsuserId)
  get(hospitalData.HasInHospitalTab).then((has) => {
    hasHospitalTab.value = has
    setStorage('hospital_tab', has)
  }, console.warn)

  async function loadPatient(): Promise<PatientProfile | null | undefined> {
    const UserId = patient.value?.UserId ?? (query.UserId || (await findUserNumber(BbsuserId)))
    const found = await loadProfile({ BbsuserId, UserId })
    if (!patient.value) {
      const hasBothIds = hasCommunityId && !checkEmpty(query.UserId)
      const isOther = !checkEmpty(found?.yhbh) && !sameId(found?.yhbh, UserId)
      if (hasBothIds && (!found || isOther)) return undefined
      const hasNoNumber = String(found?.yhbh) === '0' // only a 0 says that there is none; a missing number says nothing
      patient.value = {
        BbsuserId,
        UserId: hasBothIds && hasNoNumber ? ('0' as UserId) : UserId,
        Workload: query.Workload || 0,
        SsoId: query.SsoId ?? ('' as SsoId),
        UserRemark: query.UserRemark ?? '',
        adminUserId: (query.adminUserId || 0) as AdminUserId,
        mobile: found?.yhsj ?? '',
      }
      if (hasCommunityId) sendAutoReply(BbsuserId).catch(console.warn)
    }
    return found
  }

  const currentIndex = ref(query.tabIndex !== undefined && query.tabIndex in detailTabs ? query.tabIndex : 0)
  /** The tabs that were opened. They keep their cards. */
  const opened = shallowReactive(new Set([currentIndex.value]))
  void fetchCards(detailTabs[currentIndex.value]?.cards ?? []) // so that the cards are ready when the profile is

  function headClick(index: number): void {
    const tab = detailTabs[index]
    if (!tab || index === currentIndex.value) return
    currentIndex.value = index
    opened.add(index)
    trigger(umaAppDoctorEvent.patient_detail_change_tab, { tabNameNew: tab.name })
  }

  return { patient, hasCommunityId, profile, permissions, hasHospitalTab, currentIndex, opened, headClick }
}

/**
 * Patients get a user number with their first meter. Just after that the server may not know it yet, so it is asked
 * twice.
 */
async function findUserNumber(bbsuserid: BbsuserId): Promise<UserId> {
  try {
    const found = await post(patientInfo.getyhbh, { bbsuserid })
    if (Number(found)) return found
    await pause(1000)
    return await post(patientInfo.getyhbh, { bbsuserid })
  } catch (failure) {
    const hasBeenTold = failure instanceof RequestFailure && failure.kind === 'refused'
    if (!hasBeenTold) toast.show('获取用户信息失败,请重新打开界面')
    throw failure
  }
}

/** Sends the patient an automatic message if the server has one for them now. */
async function sendAutoReply(bbsid: BbsuserId): Promise<void> {
  const [reply] = (await getNew(patientDetailEndpoints.getAutoReplyPatMessage, { bbsid })) ?? []
  if (reply?.MessageType === 1) await untilAccepted(() => sendText(bbsid, reply.content, 0))
}
