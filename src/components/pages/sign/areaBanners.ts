import { type AreaItem, homeEndpoints } from '@/api/home'
import { post } from '@/common/request'
import { getAPPVersion } from '@/common/version'
import { platformName } from '@/platform/system'

/** What the server advertises on a screen. */
export const areaBanners = async (page: 'common_sign.html' | 'taskcentre'): Promise<AreaItem[]> =>
  post(homeEndpoints.GetAreaBanner, { os: platformName(), page, version: await getAPPVersion() })
