import { getAPPVersion } from '@/common/version'
import { platformName } from '@/platform/system'

/** Tells the servers for which screen and app version they choose tiles, banners and adverts. */
export async function homeArea() {
  return { os: platformName(), page: 'index_new.html', version: await getAPPVersion() } as const
}
