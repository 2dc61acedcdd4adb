import { getAPPVersion } from '@/common/version'
import { platformName } from '@/platform/system'

/** Says for which screen and which app the servers shall choose tiles, banners and adverts. */
export async function homeArea() {
  return { os: platformName(), page: 'index_new.html', version: await getAPPVersion() } as const
}
