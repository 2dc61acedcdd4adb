import { type PumpBaseRateProfile, type PumpHistoryRecord, type PumpState, vexaPumpEndpoints } from '@/api/vexaPump'
import { post } from '@/common/request'

/** What is known of a patient's insulin pump. */
export interface PatientPump {
  /** Empty if no pump is bound. */
  number: string
  state: PumpState | null
  /** Of the basal mode in use. */
  rates: PumpBaseRateProfile['data']
  boluses: readonly PumpHistoryRecord[]
  /** When the patient's phone last sent the boluses. */
  bolusTime: string
  /** What could not be loaded. The screen must not show it as "none". */
  missing: string[]
}

export async function loadPump(number: string): Promise<PatientPump> {
  const pump: PatientPump = { number, state: null, rates: [], boluses: [], bolusTime: '', missing: [] }
  if (!number) return pump
  pump.state = await post(vexaPumpEndpoints.getDeciveInfo, { number })
  const part = async <Answer>(name: string, asked: Promise<Answer>): Promise<Answer | undefined> => {
    try {
      return await asked
    } catch (failure) {
      console.warn(`${name} could not be loaded`, failure)
      pump.missing.push(name)
    }
  }
  const mode = pump.state?.mode
  const [profile, history] = await Promise.all([
    mode && part('基础率', post(vexaPumpEndpoints.getBasicmodeData, { number, mode })),
    part('大剂量', post(vexaPumpEndpoints.getLargedoseData, { number })),
  ])
  return {
    ...pump,
    rates: profile?.data ?? [],
    boluses: history?.data ?? [],
    bolusTime: history?.updateTime ?? '',
  }
}
