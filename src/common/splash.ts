import { readValue, removeValue, writeValue } from '@/platform/keyValue'
import { openPage } from '@/platform/navigation'
import { pageRegistry } from '@/platform/routes'
import { handleOf } from '@/platform/screenHandle'
import { keptTab, topScreen } from '@/platform/screens'
import { platformName } from '@/platform/system'
import { globalData } from './globalData'
import { post } from './request'
import { runServerAction } from './serverAction'
import { type SplashAdvert, startupEndpoints } from './startupEndpoints'
import { getAPPVersion } from './version'

/** Holds the adverts of the latest answer as JSON text; only the first is ever shown. */
const cacheKey = 'splashScreenCacheInfo'

const upgradePrompt = 'pages/update/upgrade-popup'
/** After this time the user is busy with the app, and no advert interrupts them. */
const startMs = 5_000

/** Fetches the adverts for the next start. */
export async function updateSplashScreen(): Promise<void> {
  try {
    const osVersion = await getAPPVersion()
    const phone = { osName: platformName(), osVersion }
    const adverts = await post(startupEndpoints.GetSplashAdvertise, phone, { quiet: true })
    if (Array.isArray(adverts) && adverts.length) writeValue(cacheKey, JSON.stringify(adverts))
    else removeValue(cacheKey)
  } catch (error) {
    console.log('splash adverts', error)
  }
}

/** Shows the advert that an earlier refresh has left, once a start and over nothing but the home tab. */
export function setIndexSplashScreen(): void {
  const advert = readAdvert()
  if (!advert?.img || globalData.hasHadAdvert) return
  globalData.hasHadAdvert = true
  showAdvert(advert.img, advert).catch((error: unknown) => console.log('splash advert', error))
}

async function showAdvert(imagePath: string, { time = 3, script }: SplashAdvert): Promise<void> {
  const start = performance.now()
  await globalData.updateCheck
  const homeTab = keptTab(pageRegistry().entryPagePath)
  const isBeforeUser = [homeTab?.route, upgradePrompt].includes(topScreen()?.route)
  if (!homeTab || !isBeforeUser || performance.now() - start > startMs) return
  const endTurn = await handleOf(homeTab).takeTurn()
  const splashImageClick = () => runServerAction(script)
  const screen = await openPage(
    '/pages/splash/splash',
    { imagePath, time: String(time) },
    { events: { splashImageClick }, animation: { animationType: 'fade-in', animationDuration: 500 } },
  )
  screen.hooks.once('unload', endTurn)
}

function readAdvert(): SplashAdvert | undefined {
  try {
    const adverts: unknown = JSON.parse(String(readValue(cacheKey)))
    return Array.isArray(adverts) ? (adverts[0] as SplashAdvert) : undefined
  } catch {
    return undefined
  }
}
