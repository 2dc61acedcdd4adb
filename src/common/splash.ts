import { readValue, removeValue, writeValue } from '@/platform/keyValue'
import { openPage } from '@/platform/navigation'
import { platformName } from '@/platform/system'
import { post } from './request'
import { runServerAction } from './serverAction'
import { type SplashAdvert, startupEndpoints } from './startupEndpoints'
import { getAPPVersion } from './version'

/** Holds the adverts of the latest answer as JSON text; only the first is ever shown. */
const cacheKey = 'splashScreenCacheInfo'

/** Fetches the adverts for the next start. */
export async function updateSplashScreen(): Promise<void> {
  try {
    const osVersion = await getAPPVersion()
    const adverts = await post(
      startupEndpoints.GetSplashAdvertise,
      { osName: platformName(), osVersion },
      { hideLoading: false },
    )
    if (Array.isArray(adverts) && adverts.length) writeValue(cacheKey, JSON.stringify(adverts))
    else removeValue(cacheKey)
  } catch (error) {
    console.log('splash adverts', error)
  }
}

/** Shows the advert that an earlier refresh has left, if there is one. */
export function setIndexSplashScreen(): void {
  const { img, time = 3, script } = readAdvert() ?? {}
  if (!img) return
  const splashImageClick = () => runServerAction(script)
  openPage(
    '/pages/splash/splash',
    { imagePath: img, time: String(time) },
    { events: { splashImageClick }, animation: { animationType: 'fade-in', animationDuration: 500 } },
  ).catch((error: unknown) => console.log('splash advert', error))
}

function readAdvert(): SplashAdvert | undefined {
  try {
    const adverts: unknown = JSON.parse(String(readValue(cacheKey)))
    return Array.isArray(adverts) ? (adverts[0] as SplashAdvert) : undefined
  } catch {
    return undefined
  }
}
