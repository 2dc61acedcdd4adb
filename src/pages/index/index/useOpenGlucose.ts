import { glucoseEndpoints } from '@/api/glucose'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import * as loading from '@/common/loading'
import { checkBindDevice, checkLogin } from '@/common/loginUtil'
import { getNew } from '@/common/request'
import { isDoctor } from '@/common/storage'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

const readingsPage = '/pages/glucose/glucose-detail/glucose-detail'
const entryPage = '/pages/glucose/service-glucose-add/service-glucose-add'
type GlucosePage = typeof readingsPage | typeof entryPage

/** The ways from the home tab to the patient's readings and to a new one. */
export function useOpenGlucose() {
  const screen = useScreen()

  /** Who may not enter readings by hand gets them from a meter, which has to be bound first. */
  const [open] = useAction(async (page: GlucosePage) => {
    const mayEnter = await loading.show(
      '',
      getNew(glucoseEndpoints.getInputSugarDataState).catch(() => false),
    )
    if (!screen.isOnTop()) return // the user has gone elsewhere meanwhile
    if (mayEnter) screen.open(page)
    else checkBindDevice({ success: () => screen.open(readingsPage) })
  })

  /** A guest may turn out to be a counselor, who has no readings. */
  const openForPatient = (page: GlucosePage) =>
    checkLogin({
      success: () => {
        if (!isDoctor()) void open(page)
      },
    })

  return {
    toGlucosePage() {
      trigger(umaAppIndexEvent.index_glucose_data)
      openForPatient(readingsPage)
    },
    toGlucoseEntry: () => openForPatient(entryPage),
  }
}
