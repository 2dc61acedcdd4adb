/*
 * Reads and stores which display a user has chosen for the home tab. Reading isn't limited to
 * counselors, but changing is.
 */
import { homeEndpoints } from '@/api/home'
import type { LocalServers } from '../core/localServers'
import { homeSchemeOf } from './homeScheme'

export default function homeScheme({ newApi }: LocalServers) {
  newApi.onGet(homeEndpoints.getMainReportDisplayScheme, (_, user) => homeSchemeOf(user).option)
  newApi.counselors.on(homeEndpoints.setMainReportDisplayScheme, ({ option }, counselor) => {
    homeSchemeOf(counselor).option = option
  })
}
