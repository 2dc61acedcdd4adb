import { type PumpDevice, vexaPumpEndpoints } from '@/api/vexaPump'
import { readPumpNumber } from '@/api/vexaPumpReplies'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { Command } from '@/common/pumpFrames'
import { post } from '@/common/request'
import * as toast from '@/common/toast'
import { tellOutcome, usePumpLink } from '@/components/pages/vexapump/usePumpLink'
import { useAction } from '@/mixin/useAction'
import type { FoundPump } from '@/nativeplugins/vexaPumpPlugin'
import { Cancelled } from '@/platform/cancelled'
import { useScreen } from '@/platform/page'
import { pageStack } from '@/platform/screens'

const managePage = 'pages/vexapump/vexapump-device-manage/vexapump-device-manage'

/** Asks a found pump for its number and binds it to the patient. */
export function usePumpBinding() {
  const screen = useScreen()
  const link = usePumpLink()

  async function bind(found: FoundPump): Promise<PumpDevice> {
    const { bleAddress, bleName } = found
    const [reply = []] = await link.open(found)(Command.PUMP_NUMBER)
    const number = readPumpNumber(reply)
    await post(vexaPumpEndpoints.BindVexapump, { bleAddress, bleName, number })
    return { ...found, number }
  }

  return useAction(async (found: FoundPump) => {
    const content = `确认绑定设备 ${found.bleName} 吗？`
    if (!(await screen.showModal({ title: '提示', content, confirmText: '确定' }))) return
    try {
      const device = await loading.show('绑定中', bind(found))
      toast.show('绑定成功')
      events.emit('VEXAPUMP_DEVICE_SELECTED', device)
      screen.closeRoad(pageStack().some(({ route }) => route === managePage) ? 2 : 1)
    } catch (failure) {
      if (!(failure instanceof Cancelled)) tellOutcome('绑定失败', failure)
    }
  })
}
