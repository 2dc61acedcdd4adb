import { glucoseEndpoints } from '@/api/glucose'
import { trigger } from '@/common/analytics/dataEventPlugin'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import * as loading from '@/common/loading'
import { checkBindDevice, checkLogin } from '@/common/loginUtil'
import { getNew } from '@/common/request'
import { useAction } from '@/mixin/useAction'
import { openPage } from '@/platform/navigation'

const readingsPage = '/pages/glucose/glucose-detail/glucose-detail'
const entryPage = '/pages/glucose/service-glucose-add/service-glucose-add'

/** Who may not enter readings by hand gets them from a meter, which has to be bound first. */
const [open] = useAction(async (page: typeof readingsPage | typeof entryPage) => {
  loading.show('')
  const mayEnter = await getNew(glucoseEndpoints.getInputSugarDataState).catch(() => false)
  if (mayEnter) await openPage(page)
  else checkBindDevice({ success: () => openPage(readingsPage) })
})

export function toGlucosePage(): void {
  trigger(umaAppIndexEvent.index_glucose_data)
  checkLogin({ success: () => void open(readingsPage) })
}

export function toGlucoseEntry(): void {
  checkLogin({ success: () => void open(entryPage) })
}
