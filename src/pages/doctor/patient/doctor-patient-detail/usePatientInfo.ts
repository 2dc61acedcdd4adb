import { ref, watch } from 'vue'
import { glucoseNews } from '@/api/glucose'
import { patientDetailEndpoints, type PatientProfile } from '@/api/patientDetail'
import { patientInfo } from '@/api/patientInfo'
import { workloadEndpoints } from '@/api/workload'
import { onEvent } from '@/common/events'
import { get, getNew, getStore } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import { useScreen } from '@/platform/page'
import { loadProfile } from '@/components/pages/doctor/patient/loadProfile'
import {
  type DetailPatient,
  doctorPatientDetailMixin,
  loadingOption,
} from '@/components/pages/doctor/patient/doctor-patient-detail/doctorPatientDetailMixin'
import { tellNoMeter, tellNoPhone } from '@/components/pages/doctor/patient/doctor-patient-detail/whatIsMissing'

declare module '@/common/events' {
  interface AppEvents {
    /** A patient's groups or data have changed. */
    refreshDoctorPatientDetailGroups: NoPayload
  }
}

/** Whether the patient has a meter and has bound it; `bindingText` says where the bound one came from. */
export interface BuyProcess {
  buy: boolean
  binding: boolean
  bindingText: string
}

type Emit = Parameters<typeof doctorPatientDetailMixin>[0]

/** What the head of a patient's page knows. */
export function usePatientInfo(emit: Emit, onProfile: (profile: PatientProfile) => void) {
  const screen = useScreen()
  const orderWorkloadTotal = ref<number>()
  const buyProcessInfo = ref<BuyProcess>()

  const { card, patient, start } = doctorPatientDetailMixin(emit, (given) => loadProfile(given, loadingOption), {
    editable: true,
  })
  /** Whether the counselor has read what the patient lacks; an edited reading only changes the counts. */
  let isTold = false
  watch(
    () => card.data,
    (profile) => {
      if (!profile || !patient.value) return
      onProfile(profile)
      if (!isTold) void tellWhatIsMissing(profile, patient.value.BbsuserId)
      isTold = true
    },
  )
  onEvent('refreshDoctorPatientDetailGroups', () => {
    isTold = false
    void card.reload()
  })
  onEvent(glucoseNews, card.reload)

  async function tellWhatIsMissing({ dlm0, yhsj }: PatientProfile, patbbs: DetailPatient['BbsuserId']): Promise<void> {
    if (!yhsj) await tellNoPhone(screen)
    if (dlm0) return
    const pressureMeter = await getNew(patientDetailEndpoints.getSphygmomanometer, { patbbs }).catch(() => undefined)
    if (checkEmpty(pressureMeter)) await tellNoMeter(screen)
  }

  async function getBuyFlow({ BbsuserId, SsoId }: DetailPatient): Promise<BuyProcess> {
    const bindingText = await get(patientDetailEndpoints.getSourceName, { bbsid: BbsuserId }, loadingOption)
    if (bindingText) return { buy: true, binding: true, bindingText }
    // Who comes from a chat or a push does not know the patient's number at the shop.
    const ssoUserId = checkEmpty(SsoId)
      ? await getNew(patientInfo.getPatientSso, { bbsid: BbsuserId }, loadingOption)
      : SsoId
    const [bought] = await getStore(workloadEndpoints.GetMachineCount, { ssoUserId }, loadingOption)
    return { buy: Number(bought?.MachineCount) > 0, binding: false, bindingText: '' }
  }

  function startAll(given: DetailPatient): Promise<boolean> {
    if (!checkEmpty(given.BbsuserId)) {
      getNew(workloadEndpoints.patientWorkloadCount, { pat_bbs: given.BbsuserId }, loadingOption).then(
        (count) => (orderWorkloadTotal.value = count),
        console.warn,
      )
      getBuyFlow(given).then((steps) => (buyProcessInfo.value = steps), console.warn)
    }
    return start(given)
  }

  return { card, patient, start: startAll, orderWorkloadTotal, buyProcessInfo }
}
