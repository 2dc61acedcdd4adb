/*
 * Takes what a patient's phone reports about its pump: binding, unbinding, state, profiles and
 * histories. Binding creates the record that the other handlers fill, so anything sent before it,
 * or for another pump number, is refused by ownPump. The records live in pumpOf(patient), where
 * the reading endpoints find them.
 */
import { vexaPumpEndpoints } from '@/api/vexaPump'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import type { Patient } from '../world/users'
import { type HistoryKind, pumpOf } from './data'

/**
 * A pump belongs to one patient at a time, and a patient has one. What the phone reads later replaces what it read
 * before.
 */
export default function pumpBinding({ main: { patients }, world }: LocalServers) {
  patients.on(vexaPumpEndpoints.BindVexapump, (device, patient) => {
    const { bleAddress, number } = device
    if (!bleAddress || !number) refuse(refusalCode.refused, '胰岛素泵信息不完整')
    // Ownership goes by Bluetooth address, while later reports are matched by number.
    const owner = world.users.patients().find((other) => pumpOf(other).bound?.device.bleAddress === bleAddress)
    // Must come before the refusal below and before the new record: the same patient binding again
    // keeps everything sent so far.
    if (owner === patient) return
    if (owner) refuse(refusalCode.refused, '该胰岛素泵已被其他用户绑定')
    // Starts empty, and takes the place of any other pump the patient had, together with its
    // records.
    pumpOf(patient).bound = { device, profiles: {}, histories: {} }
  })

  patients.on(vexaPumpEndpoints.UnBindVexapump, ({ bleAddress }, patient) => {
    if (pumpOf(patient).bound?.device.bleAddress !== bleAddress) refuse(refusalCode.refused, '您没有绑定该胰岛素泵')
    pumpOf(patient).bound = undefined
  })

  const ownPump = (patient: Patient, number: string) => {
    const { bound } = pumpOf(patient)
    return bound?.device.number === number ? bound : refuse(refusalCode.refused, '您没有绑定该胰岛素泵')
  }
  patients.on(vexaPumpEndpoints.setDeciveInfo, (state, patient) => {
    ownPump(patient, state.number).state = state
  })
  // The number and type serve as keys and are left out of the stored profile.
  patients.on(vexaPumpEndpoints.syncBasicmodeData, ({ number, type, ...profile }, patient) => {
    ownPump(patient, number).profiles[type] = profile
  })

  const histories = {
    days: vexaPumpEndpoints.syncDailyamountData,
    boluses: vexaPumpEndpoints.syncLargedoseData,
    basalDays: vexaPumpEndpoints.syncBasicrateData,
    alarms: vexaPumpEndpoints.syncWarningData,
  } satisfies Record<HistoryKind, unknown>
  for (const [kind, history] of Object.entries(histories) as [HistoryKind, typeof histories.days][])
    patients.on(history, ({ number, updateTime, data }, patient) => {
      // The new list replaces the whole history of this kind; two rows sent after ten leave two.
      ownPump(patient, number).histories[kind] = { updateTime, data: [...data] }
    })
}
