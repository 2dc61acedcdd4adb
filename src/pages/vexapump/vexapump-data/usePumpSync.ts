import { vexaPumpEndpoints } from '@/api/vexaPump'
import { readPumpState, readRunningMode } from '@/api/vexaPumpReplies'
import { getCurrentDay } from '@/common/dateFormat'
import * as loading from '@/common/loading'
import { Command, type PumpFrame } from '@/common/pumpFrames'
import { post } from '@/common/request'
import * as toast from '@/common/toast'
import { readProfile, sendProfile } from '@/components/pages/vexapump/basalModes'
import { tellOutcome, usePumpLink } from '@/components/pages/vexapump/usePumpLink'
import { useAction } from '@/mixin/useAction'
import { Cancelled } from '@/platform/cancelled'
import type { PumpRecords } from './usePumpRecords'

type Read = (command: PumpFrame) => Promise<readonly PumpFrame[]>

/** Reads the pump's state and running basal mode, and sends the server what the phone has kept. */
export function usePumpSync(pump: PumpRecords) {
  const link = usePumpLink()

  const [refresh, isRunning] = useAction(async () => {
    if (!pump.device.value) await pump.findDevice()
    const device = pump.device.value
    if (!(await link.isReady(device)) || !device) return
    const failures: unknown[] = []
    const step = async (work: () => Promise<unknown>) => {
      try {
        await work()
      } catch (failure) {
        if (failure instanceof Cancelled) throw failure
        console.warn('A step of the pump sync has failed', failure)
        failures.push(failure)
      }
    }
    const read = link.open(device)
    await step(() => readState(read, device.number))
    await step(async () => {
      pump.profile.value = await loading.show('同步基础率', readProfile(read, pump.state.value?.mode ?? 2))
    })
    await loading.show('数据上传中', async () => {
      await step(sendState)
      await step(sendRates)
    })
    if (failures.length) tellOutcome('同步失败', failures[0])
    else toast.show('同步成功')
  })

  /** Keeps both answers or none, so that an old level never gets the new time. */
  async function readState(read: Read, number: string): Promise<void> {
    const [state = []] = await loading.show('同步泵状态', read(Command.PUMP_STATE))
    const [mode = []] = await loading.show('同步泵模式', read(Command.PUMP_MODE_RATE_TRANSFUSE))
    const updateTime = getCurrentDay('yyyy-MM-dd hh:mm:ss')
    pump.keepState({ number, ...readPumpState(state), ...readRunningMode(mode), updateTime })
  }

  async function sendState(): Promise<void> {
    if (!pump.state.value) throw new Error('没有数据')
    const { battery, isBlock, isInfusion, ...state } = pump.state.value
    const sent = {
      ...state,
      battery: Number(battery),
      isBlock: isBlock ? 1 : 0,
      isInfusion: isInfusion ? 1 : 0,
    } as const
    await post(vexaPumpEndpoints.setDeciveInfo, sent)
  }

  async function sendRates(): Promise<void> {
    const [device, profile] = [pump.device.value, pump.profile.value]
    if (!device || !profile) throw new Error('没有数据')
    await sendProfile(device.number, pump.state.value?.mode ?? 2, profile)
  }

  return { refresh, isRunning }
}
