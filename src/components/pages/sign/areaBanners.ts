import { type AreaItem, homeEndpoints } from '@/api/home'
import { post } from '@/common/request'
import { getAPPVersion } from '@/common/version'
import { platformName } from '@/platform/system'

/** The banners that the server wants on a screen. */
export async function areaBanners(page: 'common_sign.html' | 'taskcentre'): Promise<AreaItem[]> {
  const area = { os: platformName(), page, version: await getAPPVersion() }
  return post(homeEndpoints.GetAreaBanner, area, { quiet: true })
}
