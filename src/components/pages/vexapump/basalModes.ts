import type { PumpMode, ReadProfile } from '@/api/vexaPump'
import { vexaPumpEndpoints } from '@/api/vexaPump'
import { parseModeData } from '@/api/vexaPumpReplies'
import { getCurrentDay } from '@/common/dateFormat'
import { Command, type PumpFrame } from '@/common/pumpFrames'
import { post } from '@/common/request'
import { isLogin } from '@/common/storage'
import { pumpKeys } from '@/common/vexapumpUtil'
import { getStorage, setStorage } from '@/mixin/indexMixin'

const modes = {
  1: { command: Command.PUMP_MODE_RATE_01, key: pumpKeys.modeOne },
  2: { command: Command.PUMP_MODE_RATE_02, key: pumpKeys.modeTwo },
} as const

/** The basal rates of this mode as the phone has last read them. */
export const storedProfile = (mode: PumpMode): ReadProfile | null => ownRecord<ReadProfile>(modes[mode].key)

/**
 * A pump's record on this phone, for its logged-in user only. If a server ends the login, the records stay for the
 * user's return.
 */
export const ownRecord = <Value>(key: string): Value | null => (isLogin() ? getStorage<Value>(key) : null)

export async function readProfile(
  read: (command: PumpFrame) => Promise<readonly PumpFrame[]>,
  mode: PumpMode,
): Promise<ReadProfile> {
  const rates = parseModeData(await read(modes[mode].command))
  const profile = { ...rates, updateTime: getCurrentDay('yyyy-MM-dd hh:mm:ss') }
  setStorage(modes[mode].key, profile)
  return profile
}

export const sendProfile = (number: string, type: PumpMode, { total, updateTime, data }: ReadProfile): Promise<void> =>
  post(vexaPumpEndpoints.syncBasicmodeData, { number, total, updateTime, type, data })
