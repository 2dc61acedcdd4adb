/*
 * Checks both halves of the splash advert against local servers: the refresh that fills the cache,
 * and the start that reads it and opens the splash page over the home tab. The two meet only in
 * the stored JSON text, so the second half writes that text itself. `pause` lets the background
 * work go on before the stack is inspected.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { splashAdvertsOf } from '../../server/startup/data'
import { pages } from '@/pages'
import { readValue, writeValue } from '@/platform/keyValue'
import { goBack, openPage, restoreStack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { pageStack, type Screen, screenMounted, setUpScreens, topScreen } from '@/platform/screens'
import { useLocalServers } from '../../testing/localServers'
import { globalData } from './globalData'
import { setIndexSplashScreen, updateSplashScreen } from './splash'
import { startupEndpoints } from './startupEndpoints'

const servers = useLocalServers()
const key = 'splashScreenCacheInfo'
const shown = () => pageStack().map(({ route, query }) => [route, query])

beforeEach(() => {
  setUpScreens(pages, () => undefined)
  servers.signIn('patient')
})

it('keeps the latest adverts, drops them when there are none, and outlives a failed refresh', async () => {
  splashAdvertsOf(servers.world).push({ img: 'https://host/a.png', time: 5 })
  await updateSplashScreen()
  expect(servers.sentTo(startupEndpoints.GetSplashAdvertise)).toEqual([{ osName: 'android', osVersion: '3.5.14.1' }])
  const kept = '[{"img":"https://host/a.png","time":5}]'
  expect(readValue(key)).toBe(kept)

  // A refused request ends in the `catch` of `updateSplashScreen`, before the cache is written or
  // removed, so the old adverts stay.
  servers.faults.next(startupEndpoints.GetSplashAdvertise, { code: 500 })
  await updateSplashScreen()
  expect(readValue(key)).toBe(kept)

  // An empty answer is a success, unlike the failure above, and therefore removes the key.
  splashAdvertsOf(servers.world).length = 0
  await updateSplashScreen()
  expect(readValue(key)).toBeUndefined()
})

describe('setIndexSplashScreen', () => {
  const script = JSON.stringify({ kind: 'openPage', route: 'pages/shop/shop-detail/shop-detail', query: { proId: 12 } })
  const adverts = JSON.stringify([{ img: 'https://host/a.png?w=1&h=2', script }, { img: 'https://host/b.png' }])
  const home = ['pages/index/index/index', {}]
  // The advert has no `time`, so the default of 3 applies and travels as text. The script stays
  // with the opener and is not part of the query.
  const advert = ['pages/splash/splash', { imagePath: 'https://host/a.png?w=1&h=2', time: '3' }]

  beforeEach(() => {
    restoreStack([])
    screenMounted(pageStack()[0] as Screen)
    // `globalData` outlives a single test, so the mark of an advert already shown must be taken
    // back, or the later tests would see none.
    Object.assign(globalData, { updateCheck: Promise.resolve(), hasHadAdvert: false })
    writeValue(key, adverts)
  })

  it('shows the first advert once a start and carries out its action after a tap', async () => {
    setIndexSplashScreen()
    await pause()
    expect(shown()).toEqual([home, advert])
    // The splash screen is taken before going back, since `topScreen` would then give the home
    // tab. Its tap event still reaches the opener after it has closed.
    const splash = topScreen()
    await goBack()
    splash?.toOpener.emit('splashImageClick', {})
    await vi.waitFor(() => expect(shown()[1]).toEqual(['pages/shop/shop-detail/shop-detail', { proId: '12' }]))
    await goBack()
    setIndexSplashScreen()
    await pause()
    expect(shown()).toEqual([home])
  })

  // The prompt counts as an allowed top screen, so `showAdvert` passes its check once `end` is
  // called and then waits in `takeTurn`. The stack holds two screens, home and prompt, until the
  // prompt closes.
  it('waits until the prompt of an update is closed', async () => {
    let end = () => {}
    globalData.updateCheck = new Promise<void>((resolve) => (end = resolve))
    setIndexSplashScreen()
    await pause()
    expect(shown()).toEqual([home])
    await openPage('/pages/update/upgrade-popup')
    end()
    await pause()
    expect(shown()).toHaveLength(2)
    await goBack()
    await pause()
    expect(shown()).toEqual([home, advert])
  })

  // Another screen is on top when the check comes, so the advert is given up. `hasHadAdvert` is
  // already set by then, and going back home does not bring it again.
  it('does not come over another screen, nor later', async () => {
    setIndexSplashScreen()
    await openPage('/pages/my/setting/about-us/about-us')
    await pause()
    await goBack()
    await pause()
    expect(shown()).toEqual([home])
  })

  // The texts cover JSON that does not parse, values that are no array, and arrays without a
  // usable first entry. Only the first entry counts, so the picture of a second advert does not
  // step in.
  it.each([undefined, '', '{', 'null', '{"img":"a"}', '[]', '[null]', '[{"img":""},{"img":"b"}]'])(
    'shows nothing for a cache of %j',
    async (cache) => {
      writeValue(key, cache)
      setIndexSplashScreen()
      await pause()
      expect(shown()).toEqual([home])
    },
  )
})
