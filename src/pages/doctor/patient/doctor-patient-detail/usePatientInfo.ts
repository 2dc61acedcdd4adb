import { watch } from 'vue'
import { glucoseNews } from '@/api/glucose'
import { patientDetailEndpoints, type PatientProfile } from '@/api/patientDetail'
import type { TransferPatientInfo } from '@/api/patientInfo'
import { counselorWorkEndpoints, workloadEndpoints } from '@/api/workload'
import { onEvent } from '@/common/events'
import { get, getNew, getStore } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import { tellNoMeter, tellNoPhone } from '@/components/pages/doctor/patient/doctor-patient-detail/whatIsMissing'
import { findSsoId } from '@/components/pages/doctor/patient/findSsoId'
import { useHubNews } from '@/mixin/useHubNews'
import { type Loaded, useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'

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

/**
 * What the head of a patient's page shows besides the profile. It also tells the counselor if the patient has no phone
 * number or no meter.
 */
export function usePatientInfo(profile: Loaded<PatientProfile | null>, patient: () => TransferPatientInfo | undefined) {
  const screen = useScreen()
  /** Undefined for a patient without an account: there is nothing to ask for. */
  const withAccount = () => (checkEmpty(patient()?.BbsuserId) ? undefined : patient())
  const orderWorkloadTotal = useLoaded(
    ({ BbsuserId }) => getNew(workloadEndpoints.patientWorkloadCount, { pat_bbs: BbsuserId }),
    { of: withAccount },
  )
  const buyProcessInfo = useLoaded(
    async (known): Promise<BuyProcess> => {
      const bindingText = await get(patientDetailEndpoints.getSourceName, { bbsid: known.BbsuserId })
      if (bindingText) return { buy: true, binding: true, bindingText }
      const [bought] = await getStore(counselorWorkEndpoints.GetMachineCount, { ssoUserId: await findSsoId(known) })
      return { buy: Number(bought?.MachineCount) > 0, binding: false, bindingText: '' }
    },
    { of: withAccount, renewed: true },
  )

  /**
   * Whether the counselor was told what the patient lacks. The profile is also loaded again for new readings, and then
   * it is not told again.
   */
  let isTold = false
  watch(
    () => profile.data,
    (known) => {
      const present = patient()
      if (!known || !present) return
      if (!isTold) void tellWhatIsMissing(known, present.BbsuserId)
      isTold = true
    },
  )
  onEvent('refreshDoctorPatientDetailGroups', () => {
    isTold = false
    void profile.reload()
  })
  onEvent(glucoseNews, profile.reload)
  useHubNews([profile, orderWorkloadTotal])

  async function tellWhatIsMissing(
    { dlm0, yhsj }: PatientProfile,
    patbbs: TransferPatientInfo['BbsuserId'],
  ): Promise<void> {
    if (!yhsj) await tellNoPhone(screen)
    if (dlm0) return
    const pressureMeter = await getNew(patientDetailEndpoints.getSphygmomanometer, { patbbs }).catch(() => undefined)
    if (checkEmpty(pressureMeter)) await tellNoMeter(screen)
  }

  return { orderWorkloadTotal, buyProcessInfo }
}
