import { ref } from 'vue'
import { type BodyFatEntry, bodyFatEndpoints } from '@/api/bodyFat'
import { measuredBody } from '@/api/bodyFatRules'
import { getCurrentDay } from '@/common/dateFormat'
import { events } from '@/common/events'
import { isExpected, RequestFailure } from '@/common/failure'
import { post } from '@/common/request'
import { getItem, setUserItem } from '@/common/storage'
import * as toast from '@/common/toast'
import { useBodyFatChanges } from '@/components/pages/ppscale/useBodyFatChanges'
import { askForBluetooth, offerBluetooth } from '@/mixin/bluetooth'
import { useAction } from '@/mixin/useAction'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { type MeasuredUser, ppScalePlugin, type ScaleBinding } from '@/nativeplugins/ppScalePlugin'
import { onUnload, useScreen } from '@/platform/page'

/** The weighing that was stored last. A scale may repeat it when it is connected again, maybe the next day. */
const lastKey = 'scale_last_weighing'
/** The same, kept over a logout as well: a repeated weighing must not be stored for the next user. */
let lastWeighing: string | undefined

function remember(weighing: string | undefined): void {
  lastWeighing = weighing
  setUserItem(lastKey, weighing)
}

/** Measures with a bound scale. Without `measured` it looks for a scale and binds it. */
export function useScaleVisit(measured?: MeasuredUser & { bleAddress: string }) {
  const screen = useScreen()
  const { save } = useBodyFatChanges()
  const binding = useRecordChanges(() => events.emit('BindPpScaleDeviceSuccess', {}))
  /** What the user reads after a failure, and what their 重试 does. */
  const halt = ref<{ text: string; reason: string; retry: () => void }>()
  // For the whole visit: after a retry, the plug-in may still answer the earlier call as well.
  let isFound = false
  let isLocked = false
  /** Somebody has stepped on the scale since it was connected, or has been asked to do so. */
  let hasMoved = false

  async function start({ wasAsked = false } = {}): Promise<void> {
    halt.value = undefined
    hasMoved = wasAsked
    await askForBluetooth()
    let bluetooth
    do bluetooth = await offerBluetooth(ppScalePlugin, screen)
    while (bluetooth === 'failed')
    if (bluetooth === 'declined') return screen.close()
    if (!screen.isOpen()) return
    if (measured) measure(measured)
    else search()
  }

  /** Several scales nearby may answer. Only the first is bound, as the server would keep the last. */
  function search(): void {
    isFound = false
    ppScalePlugin.bindDevice({
      success(scale) {
        if (isFound) return
        isFound = true
        void bind(scale)
      },
      fail(reason) {
        if (!isFound) stopBinding(reason)
      },
    })
  }

  function stop(text: string, reason: string, retry: () => void = () => void start()): void {
    if (screen.isOpen()) halt.value = { text, reason, retry }
  }

  function stopBinding(reason: string): void {
    if (screen.isOpen()) toast.show('绑定失败')
    stop('绑定失败', reason)
  }

  async function bind({ bleAddress, bleName, bleType }: ScaleBinding): Promise<void> {
    if (!screen.isOpen()) return
    try {
      await binding.change(() => post(bodyFatEndpoints.BindPpScale, { bleAddress, bleName, bleType }))
    } catch (failure) {
      return stopBinding(reasonOf(failure))
    }
    toast.show('绑定成功')
    events.emit('BindPpScaleDeviceSuccess', {})
    const endTurn = await screen.takeTurn() // a message may have led the user elsewhere meanwhile
    screen.redirect('/pages/ppscale/ppscale-device-bind-success/ppscale-device-bind-success')
    endTurn()
  }

  function measure(measuredWith: MeasuredUser & { bleAddress: string }): void {
    ppScalePlugin.measureBodyFat({
      ...measuredWith,
      success({ type, data }) {
        hasMoved ||= type === 'processData'
        if (type !== 'lockData' || isLocked || !screen.isOpen()) return
        const weighing = `${data.ppWeightKg} ${String(data.impedance)}`
        if (!hasMoved && [lastWeighing, getItem(lastKey)].includes(weighing)) return stopRepetition()
        isLocked = true
        void store({ time: getCurrentDay('yyyy-MM-dd hh:mm:ss'), ...measuredBody(data) }, weighing)
      },
      fail(reason) {
        if (!isLocked) stop('测量失败', reason)
      },
    })
  }

  /** The scale may have repeated its last weighing, or the user weighs the same again. They step on anew to be sure. */
  function stopRepetition(): void {
    stop('没有新的测量结果', '请先离开体脂秤，重新站上去后再点“重试”', () => void start({ wasAsked: true }))
  }

  const [store, isSaving] = useAction(async (entry: BodyFatEntry, weighing: string) => {
    halt.value = undefined
    remember(weighing) // from now on, as the user may leave and come back, or log out
    try {
      await save('测量完成保存中..', entry)
    } catch (failure) {
      remember(undefined)
      stop('保存失败', reasonOf(failure), () => void store(entry, weighing))
      throw failure
    }
    screen.close()
  })

  onUnload(() => ppScalePlugin.release())
  void start()
  return { halt, isSaving }
}

function reasonOf(failure: unknown): string {
  if (!isExpected(failure)) throw failure
  return failure instanceof RequestFailure ? failure.text : ''
}
