import { ref, shallowRef } from 'vue'
import { type PumpDevice, type PumpRecord, type PumpState, type ReadProfile, vexaPumpEndpoints } from '@/api/vexaPump'
import { post } from '@/common/request'
import { getbbsUserId, getItem } from '@/common/storage'
import { clearCacheData, pumpKeys, readHistory } from '@/common/vexapumpUtil'
import { ownRecord, storedProfile } from '@/components/pages/vexapump/basalModes'
import { setStorage } from '@/mixin/indexMixin'
import { historyKinds } from '../vexapump-data-history/historyKinds'

type Bolus = PumpRecord & { dosage: string }
const bolusKind = historyKinds.HISTORY_TYPE_BIG_DOSAGE

/** What the phone has kept of the bound pump. */
export function usePumpRecords() {
  const device = shallowRef<PumpDevice | null>(null)
  const state = shallowRef<PumpState | null>(null)
  /** The basal rates of the running mode. */
  const profile = shallowRef<ReadProfile | null>(null)
  const boluses = shallowRef<readonly Bolus[]>([])
  const bolusTime = ref('')
  let loads = 0

  /** Reads again what the pump's screens have kept. */
  async function load(): Promise<void> {
    device.value = ownRecord<PumpDevice>(pumpKeys.device)
    state.value = ownRecord<PumpState>(pumpKeys.state)
    profile.value = state.value && storedProfile(state.value.mode ?? 2)
    const mine = ++loads
    const rows = await readHistory<Bolus>(bolusKind.table).catch((error: unknown) => {
      console.error('readHistory', error)
      return []
    })
    if (mine !== loads) return
    boluses.value = rows
    bolusTime.value = rows.length ? String(getItem(bolusKind.updateTimeKey)) : ''
  }

  /** Deletes the records of another pump, which would look like this one's. */
  async function changeDevice(next: PumpDevice): Promise<void> {
    if (device.value?.bleAddress !== next.bleAddress)
      await clearCacheData().catch((error: unknown) => console.error('clearCacheData', error))
    setStorage(pumpKeys.device, next)
    await load()
  }

  function keepState(read: PumpState): void {
    state.value = read
    profile.value = storedProfile(read.mode ?? 2) // the pump may run another mode than before
    setStorage(pumpKeys.state, read)
  }

  /** Asks the server for a pump that was bound on another phone; false: there is none. */
  async function findDevice(): Promise<boolean> {
    const bound = await post(vexaPumpEndpoints.getBindInfo, { bbsid: getbbsUserId() })
    if (bound) await changeDevice(bound)
    return !!bound
  }

  return { device, state, profile, boluses, bolusTime, load, changeDevice, keepState, findDevice }
}

export type PumpRecords = ReturnType<typeof usePumpRecords>
