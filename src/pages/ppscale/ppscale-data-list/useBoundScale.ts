import { ref, watch } from 'vue'
import { bodyFatEndpoints } from '@/api/bodyFat'
import { measuredUser } from '@/api/bodyFatRules'
import { doctorDayEndpoints } from '@/api/doctorDay'
import { patientInfo } from '@/api/patientInfo'
import { onEvent } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew, post } from '@/common/request'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'

/** The logged-in user's scale, and how to measure with it. `asks` is false beside a patient's records. */
export function useBoundScale({ asks, isCounselor }: { asks: boolean; isCounselor: boolean }) {
  const screen = useScreen()
  /** null: none is bound. */
  const scale = useLoaded(() => post(bodyFatEndpoints.getSteelyard), { auto: asks, renewed: true })
  /** Whether to offer a measurement. It stays true after an unbinding, and then the tap offers to bind a scale. */
  const canMeasure = ref(false)

  watch(
    () => scale.data,
    (binding) => (canMeasure.value ||= !!binding),
  )
  /** Tells a failure only once, though the scale is asked for again at each return. */
  const endTelling = watch(
    () => scale.status,
    (status) => {
      if (status !== 'failed') return
      endTelling()
      toast.show('获取绑定信息失败')
    },
  )
  onEvent(['BindPpScaleDeviceSuccess', 'UnBindPpScaleDeviceSuccess'], scale.reload)

  const bind = (): void => screen.open('/pages/ppscale/ppscale-device-bind/ppscale-device-bind', { searchType: 0 })

  const [measure] = useAction(async () => {
    if (!scale.data) {
      const question = {
        title: '提示',
        content: '测量体脂时需要首先绑定体脂称，现在去绑定？',
        confirmText: '现在绑定',
        cancelText: '稍后绑定',
      }
      if (await screen.showModal(question)) bind()
      return
    }
    const { bleAddress } = scale.data
    const user = measuredUser(
      await loading.show('加载中', async () => await (isCounselor ? askCounselor() : askPatient())),
    )
    if (user)
      return screen.open('/pages/ppscale/ppscale-device-bind/ppscale-device-bind', {
        searchType: 1,
        bleAddress,
        ...user,
      })
    const content = '测量体脂需要性别、身高、年龄信息，您的信息还不全，是否现在去完善信息？'
    if (!(await screen.showModal({ title: '提示', content }))) return
    if (isCounselor) screen.open('/pages/doctor/info/doctor-info')
    else screen.open('/pages/patient/patient-base-info/patient-base-info')
  })

  return { scale, canMeasure, bind, measure }
}

const askPatient = () => getNew(patientInfo.getUserDiabetesInfo)

async function askCounselor() {
  const { heightCm, ...profile } = await getNew(doctorDayEndpoints.getConsultantInfo)
  return { ...profile, height: heightCm }
}
