/*
 * Answers the requests of the home tab's cards, from the latest readings to tiles, banners and
 * articles. Most requests are passed on to `./areas` and `./week`, while the summary of readings
 * and the share on target are worked out here. Where a request is open to anyone, the user may be
 * missing, and the answer falls back to empty or general content.
 */
import type { GlucoseRecord } from '@/api/glucose'
import { valueText } from '@/api/glucoseRules'
import { homeEndpoints } from '@/api/home'
import { meterNumber } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { readingsOf } from '../glucose/data'
import { meterOf } from '../glucoseMeter/data'
import { bannersFor, messagesOf, recommendedIn, signBannersFor, tilesFor } from './areas'
import { planTotalsOf, weekOf } from './week'

/** What the cards of the home tab show. */
export default function home({ main, newApi, world }: LocalServers) {
  main.anyone.on(homeEndpoints.GetPatientMainGlusoce, (_, user) => {
    // Relies on the readings being stored newest first. A guest or a user of another role gets an
    // empty list, which leaves `now` undefined and the summary at '未测量'.
    const [now, ...earlier] = user?.role === '3' ? readingsOf(user) : []
    // The nearest earlier reading of the same period; it can be the very one that is sent as
    // `Last`.
    const same = earlier.find(({ xgsjd }) => xgsjd === now?.xgsjd)
    return [{ ...summarise('Now', now), ...summarise('Last', earlier[0]), ...summarise('Same', same) }]
  })

  newApi.patients.onGet(homeEndpoints.getNormalRatio, (_, patient) => {
    const readings = readingsOf(patient)
    const onTarget = readings.filter(({ xtgd }) => xtgd === 'NORMAL')
    // The share is sent as text with two decimals: 2 of 3 on target gives '66.67'.
    return readings.length ? ((100 * onTarget.length) / readings.length).toFixed(2) : '0.00'
  })

  newApi.patients.onGet(homeEndpoints.GetPatientThisWeekSugarPlan, (_, patient) => planTotalsOf(patient))

  newApi.counselors.onGet(homeEndpoints.Docmainpage, (_, counselor) => weekOf(counselor, 'glucose', world))
  newApi.counselors.onGet(homeEndpoints.DocmainBppage, (_, counselor) => weekOf(counselor, 'pressure', world))

  main.anyone.on(homeEndpoints.GetAreaTool, (_, user) => tilesFor(user))
  main.anyone.on(homeEndpoints.GetAreaBanner, ({ page }, user) => {
    if (page === 'shop_detail.html') return []
    return page === 'index_new.html' ? bannersFor(user) : signBannersFor(user)
  })
  main.anyone.on(homeEndpoints.GetMainAreaMessage, (_, user) => (user?.role === '3' ? messagesOf(user) : []))
  newApi.anyone.onGet(homeEndpoints.GetHotArticles, () => recommendedIn(world))

  main.patients.on(homeEndpoints.Info, (_, patient) => [{ dlm0: meterOf(patient)?.number ?? meterNumber('') }])
}

/**
 * Names the four fields after the part, such as `GlucoseNowTime`. The two sample dates serve just
 * for their lengths: characters 5 to 15 are kept, so '2024-03-05 07:10:00' becomes '03-05 07:10'.
 * The cast is needed because TypeScript does not keep the exact names of computed keys.
 */
function summarise<Part extends 'Now' | 'Last' | 'Same'>(part: Part, reading: GlucoseRecord | undefined) {
  return {
    [`Glucose${part}`]: reading ? valueText(reading) : '未测量',
    [`Glucose${part}TimeString`]: reading?.xgsjd ?? null,
    [`Glucose${part}Time`]: reading?.xtsjm.slice('2024-'.length, '2024-03-05 10:00'.length) ?? null,
    [`Glucose${part}HighLow`]: reading?.xtgd ?? null,
  } as Record<`Glucose${Part}${'' | 'TimeString' | 'Time' | 'HighLow'}`, string | null>
}
