import { onScopeDispose, ref, shallowRef } from 'vue'
import * as toast from '@/common/toast'
import { hasBluetooth } from '@/components/pages/vexapump/usePumpLink'
import { askForLocation } from '@/mixin/bluetooth'
import { useAction } from '@/mixin/useAction'
import { type FoundPump, vexaPumpPlugin } from '@/nativeplugins/vexaPumpPlugin'

/** Insulin pumps advertise a Bluetooth name that begins with this. */
const filter = 'AI'
const scanPeriod = 10_000

/** The insulin pumps nearby. */
export function usePumpSearch() {
  const pumps = shallowRef<readonly FoundPump[]>([])
  const isScanning = ref(false)
  let scans = 0
  let isOver = false

  const [startScan] = useAction(async () => {
    if (isScanning.value || !(await hasBluetooth())) return
    await askForLocation()
    if (isOver) return
    const mine = ++scans
    isScanning.value = true
    const end = () => {
      if (mine === scans) isScanning.value = false
    }
    vexaPumpPlugin.startBleScan({
      filter,
      scanPeriod,
      success(found) {
        if (found === 0) return end()
        const isKnown = pumps.value.some(({ bleAddress }) => bleAddress === found.bleAddress)
        if (!isKnown && !isOver) pumps.value = [...pumps.value, found]
      },
      fail(message) {
        end()
        if (!isOver) toast.show(message)
      },
    })
  })

  function stopScan(): void {
    if (!isScanning.value) return
    scans++
    isScanning.value = false
    vexaPumpPlugin.stopBleScan()
  }
  onScopeDispose(() => {
    isOver = true
    stopScan()
  })

  return { pumps, isScanning, startScan, stopScan }
}
