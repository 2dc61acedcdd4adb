/*
 * Opens the app's routes for each pairing of role and kind of server answers, one concurrent test
 * per pairing.
 */
import { describe, inject, it } from 'vitest'
import { useBrowser } from '../testing/browser'
import { allRoutes, checkScreens, roles } from '../testing/screenCheck'
import { type World, worlds } from '../testing/spoiltAnswers'

const phone = useBrowser()

describe.concurrent('every screen opens without a fault', () => {
  for (const as of roles) {
    for (const world of Object.keys(worlds) as World[]) {
      it(`as ${as}, ${worlds[world]}`, { timeout: 600_000 }, async () => {
        const faults = await checkScreens(phone.browser, inject('appUrl'), { as, world }, allRoutes)
        // Faults are gathered first and thrown together, so one broken screen does not hide the
        // others.
        if (faults.length) throw new Error(['', ...faults].join('\n\n  '))
      })
    }
  }
})
