/*
 * Lets a user read pump records stored for the patients they may see. Except for the binding
 * itself, each question names a pump by number; pumpFor finds it among those patients, and sent
 * passes the stored part on, or null when nothing was stored.
 */
import { vexaPumpEndpoints } from '@/api/vexaPump'
import type { LocalServers } from '../core/localServers'
import { patientFor, patientsFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import type { User } from '../world/users'
import { type HistoryKind, pumpOf } from './data'

/** What patients' phones have sent about their insulin pumps. */
export default function vexaPump({ main }: LocalServers) {
  // The search starts from the user's patients, not from all pumps, so a number bound to somebody
  // else is refused exactly like one that does not exist. Patients without a pump are passed over.
  const pumpFor = (user: User, { number }: { number: string }) =>
    patientsFor(user)
      .map((patient) => pumpOf(patient).bound)
      .find((pump) => pump?.device.number === number) ?? refuse(refusalCode.refused, '无权查看该胰岛素泵的数据')

  main.on(
    vexaPumpEndpoints.getBindInfo,
    ({ bbsid }, user) => pumpOf(patientFor(user, { BbsuserId: bbsid })).bound?.device ?? null,
  )
  main.on(vexaPumpEndpoints.getDeciveInfo, (query, user) => sent(pumpFor(user, query).state))
  main.on(vexaPumpEndpoints.getBasicmodeData, (query, user) => sent(pumpFor(user, query).profiles[query.mode]))

  const histories = {
    days: vexaPumpEndpoints.getDailyamountData,
    boluses: vexaPumpEndpoints.getLargedoseData,
    basalDays: vexaPumpEndpoints.getBasicrateData,
    alarms: vexaPumpEndpoints.getWarningData,
  } satisfies Record<HistoryKind, unknown>
  // The cast gives all four endpoints the type of the first, so that one loop can register them;
  // kind still picks the matching history.
  for (const [kind, history] of Object.entries(histories) as [HistoryKind, typeof histories.days][])
    main.on(history, (query, user) => sent(pumpFor(user, query).histories[kind]))
}

/** A record as the phone has sent it. The app checks each field itself. */
const sent = (record: object | undefined) => (record ?? null) as never
