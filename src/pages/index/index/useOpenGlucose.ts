import { glucoseEndpoints } from '@/api/glucose'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import * as loading from '@/common/loading'
import { checkBindDevice, checkLogin } from '@/common/loginUtil'
import { getNew } from '@/common/request'
import { isBindDevice, isDoctor } from '@/common/storage'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

const readingsPage = '/pages/glucose/glucose-detail/glucose-detail'
const entryPage = '/pages/glucose/service-glucose-add/service-glucose-add'

/** The ways from the home tab to the patient's readings and to a new one. */
export function useOpenGlucose() {
  const screen = useScreen()

  /** Whether the user may enter readings by hand; undefined if that stayed unknown or they have left the tab. */
  async function mayEnter(): Promise<boolean | undefined> {
    for (;;) {
      const answer = await loading.show(
        '',
        getNew(glucoseEndpoints.getInputSugarDataState).then(Boolean, () => undefined),
      )
      if (!screen.isOnTop()) return undefined
      if (answer !== undefined) return answer
      const content = '暂时无法确认您能否录入血糖，请检查网络'
      if (!(await screen.showModal({ content, confirmText: '重试' }))) return undefined
    }
  }

  /** Patients who may not enter readings get them from a meter, which they have to bind first. */
  function bindMeter(success: () => void): void {
    toast.show('绑定血糖仪后可自动记录血糖')
    checkBindDevice({ success })
  }

  const [openReadings] = useAction(async () => {
    const isAllowed = isBindDevice() || (await mayEnter())
    if (isAllowed) screen.open(readingsPage)
    else if (isAllowed === false) bindMeter(() => screen.open(readingsPage))
  })

  const [openEntry] = useAction(async () => {
    const isAllowed = await mayEnter()
    if (isAllowed) return screen.open(entryPage)
    if (isAllowed === undefined) return
    if (!isBindDevice()) return bindMeter(() => void openEntry())
    const content = '您的血糖由已绑定的血糖仪自动记录，暂不能手动录入'
    if (await screen.showModal({ content, confirmText: '查看血糖' })) screen.open(readingsPage)
  })

  /** A guest may turn out to be a counselor, who has no readings. */
  const forPatient = (open: () => Promise<void>) =>
    checkLogin({
      success: () => {
        if (!isDoctor()) void open()
      },
    })

  return {
    toGlucosePage() {
      trigger(umaAppIndexEvent.index_glucose_data)
      forPatient(openReadings)
    },
    toGlucoseEntry: () => forPatient(openEntry),
  }
}
