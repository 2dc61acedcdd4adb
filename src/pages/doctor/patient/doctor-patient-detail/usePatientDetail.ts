import { computed, reactive, ref, shallowReactive } from 'vue'
import { hospitalData } from '@/api/hospitalData'
import { patientDetailEndpoints, type PatientProfile } from '@/api/patientDetail'
import { patientInfo } from '@/api/patientInfo'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import { sendText } from '@/common/chatClient'
import { RequestFailure } from '@/common/failure'
import type { AdminUserId, BbsuserId, SsoId, UserId } from '@/common/ids'
import { get, getNew, post } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import * as toast from '@/common/toast'
import type { DetailPatient } from '@/components/pages/doctor/patient/doctor-patient-detail/doctorPatientDetailMixin'
import { getStorage, setStorage } from '@/mixin/indexMixin'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import type { PageQueries } from '@/platform/navigation'
import { detailTabs } from './detailTabs'
import { usePermissions } from './usePermissions'

type Query = PageQueries['/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail']

/** Who the patient of the screen is, what the counselor may do with him, and the tabs that have been opened. */
export function usePatientDetail(query: Query) {
  const patient: DetailPatient = reactive({
    BbsuserId: query.BbsuserId || ('0' as BbsuserId),
    UserId: query.UserId || ('0' as UserId),
    Workload: query.Workload || 0,
    SsoId: query.SsoId ?? ('' as SsoId),
    UserRemark: query.UserRemark ?? '',
    adminUserId: (query.adminUserId || 0) as AdminUserId,
  })
  const hasCommunityId = computed(() => !checkEmpty(patient.BbsuserId))
  const profile = ref<PatientProfile>()
  /** As the counselor's hospital had it last time: its tile stands among others, which would move under the finger. */
  const hasHospitalTab = ref(getStorage('hospital_tab') === true)
  /** What is known of the patient: the cards can start, or nobody could be found. */
  const status = ref<'looking' | 'found' | 'failed'>('looking')

  usePermissions(patient.BbsuserId)
  get(hospitalData.HasInHospitalTab).then((has) => {
    hasHospitalTab.value = has
    setStorage('hospital_tab', has)
  }, console.warn)
  void begin()

  async function begin(): Promise<void> {
    status.value = 'looking'
    try {
      if (!query.UserId) patient.UserId = await findUserNumber(patient.BbsuserId)
      status.value = 'found'
    } catch (error) {
      console.warn(error)
      const hasBeenTold = error instanceof RequestFailure && error.kind === 'refused'
      if (!hasBeenTold) toast.show('获取用户信息失败,请重新打开界面')
      status.value = 'failed'
      return
    }
    if (hasCommunityId.value) sendAutoReply(patient.BbsuserId).catch(console.warn)
  }

  const currentIndex = ref(query.tabIndex !== undefined && query.tabIndex in detailTabs ? query.tabIndex : 0)
  /** Tabs keep their cards once they were opened. */
  const opened = shallowReactive(new Set([currentIndex.value]))

  function headClick(index: number): void {
    const tab = detailTabs[index]
    if (!tab || index === currentIndex.value) return
    currentIndex.value = index
    opened.add(index)
    trigger(umaAppDoctorEvent.patient_detail_change_tab, { tabNameNew: tab.name })
  }

  /** Ward readings are found by the phone number, which comes with the profile. */
  function takeProfile(loaded: PatientProfile): void {
    profile.value = loaded
    patient.mobile = loaded.yhsj ?? ''
  }

  return {
    patient,
    hasCommunityId,
    profile,
    takeProfile,
    hasHospitalTab,
    status,
    begin,
    currentIndex,
    opened,
    headClick,
  }
}

/** A patient who has just bound a meter may be known a moment later; without one he has no number. */
async function findUserNumber(bbsuserid: BbsuserId): Promise<UserId> {
  const found = await post(patientInfo.getyhbh, { bbsuserid })
  if (Number(found)) return found
  await new Promise((resolve) => setTimeout(resolve, 1000))
  return post(patientInfo.getyhbh, { bbsuserid })
}

/** The server knows whether something is to be said to the patient now. */
async function sendAutoReply(bbsid: BbsuserId): Promise<void> {
  const [reply] = (await getNew(patientDetailEndpoints.getAutoReplyPatMessage, { bbsid })) ?? []
  if (reply?.MessageType === 1) await sendText(bbsid, reply.content, 0)
}
