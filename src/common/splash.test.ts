import { beforeEach, expect, it, vi } from 'vitest'
import { pages } from '@/pages'
import { readValue, writeValue } from '@/platform/keyValue'
import { pageStack, setUpScreens } from '@/platform/screens'
import { useLocalServers } from '../../testing/localServers'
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
  servers.world.splashAdverts = [{ img: 'https://host/a.png', time: 5 }]
  await updateSplashScreen()
  expect(servers.sentTo(startupEndpoints.GetSplashAdvertise)).toEqual([{ osName: 'android', osVersion: '3.5.14.1' }])
  const kept = '[{"img":"https://host/a.png","time":5}]'
  expect(readValue(key)).toBe(kept)

  servers.faults.next(startupEndpoints.GetSplashAdvertise, { code: 500 })
  await updateSplashScreen()
  expect(readValue(key)).toBe(kept)

  servers.world.splashAdverts = []
  await updateSplashScreen()
  expect(readValue(key)).toBeUndefined()
})

it('shows the first advert and carries out its action after a tap', async () => {
  const script = JSON.stringify({ kind: 'openPage', route: 'pages/shop/shop-detail/shop-detail', query: { proId: 12 } })
  writeValue(key, JSON.stringify([{ img: 'https://host/a.png?w=1&h=2', script }, { img: 'https://host/b.png' }]))
  setIndexSplashScreen()
  expect(shown()).toEqual([['pages/splash/splash', { imagePath: 'https://host/a.png?w=1&h=2', time: '3' }]])
  pageStack()[0]?.toOpener.emit('splashImageClick', {})
  await vi.waitFor(() => expect(shown()[1]).toEqual(['pages/shop/shop-detail/shop-detail', { proId: '12' }]))
})

it.each([undefined, '', '{', 'null', '{"img":"a"}', '[]', '[null]', '[{"img":""},{"img":"b"}]'])(
  'shows nothing for a cache of %j',
  (cache) => {
    writeValue(key, cache)
    setIndexSplashScreen()
    expect(shown()).toEqual([])
  },
)
