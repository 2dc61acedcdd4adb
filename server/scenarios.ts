import type { LocalServers } from './localServers'
import { bannerAddress } from './pictures'
import { buildReadings } from './world/glucose'
import type { Patient } from './world/users'

/** States to show on request, by POST /local/control {"scenario": "…"} or `scenarios.silentUpdate(servers)`. */
export const scenarios = {
  /** A new version that installs itself at the next start, or asks first. */
  silentUpdate: ({ world }) => {
    world.update = 'silent'
  },
  offeredUpdate: ({ world }) => {
    world.update = 'prompt'
  },
  /** A new version of the native shell, for the manual check. */
  nativeUpdate: ({ world }) => {
    world.update = 'native'
  },
  splashAdvert: ({ world }) => {
    const script = JSON.stringify({ kind: 'openPage', route: 'pages/shop/shop-main/shop-main' })
    world.splashAdverts = [{ img: bannerAddress('每天测一测，心里更有数', 750, 1624), time: 3, script }]
  },
  /** The sample patient has measured for a year: a long list. */
  yearOfReadings: ({ world }) => {
    const patient = world.users.sample('patient') as Patient
    world.readings(patient).splice(0, Infinity, ...buildReadings(patient, world, 365))
  },
  /** The sample patient's hospital asks for the readings at home. */
  returnToHospital: ({ world }) => {
    world.returnConsent(world.users.sample('patient') as Patient).hasModule = 1
  },
  offline: ({ faults }) => faults.next('/', { offline: true, times: Infinity }),
  slow: ({ faults }) => faults.next('/', { delayMs: 3000, times: Infinity }),
  /** All ordered failures end. */
  healthy: ({ faults }) => faults.clear(),
} satisfies Record<string, (servers: LocalServers) => void>
