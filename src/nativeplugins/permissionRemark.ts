import { hideBanner, showBanner } from '@/platform/banner'
import { systemInfo } from '@/platform/system'

let timesHidden = 0

/** Says above the screen why the app is about to ask for a permission, as the stores of Huawei and Honor demand. */
export async function showPermissionRemark(title: string, text: string) {
  if (!text) return
  const hiddenBefore = timesHidden
  const { brand, statusBarHeight } = await systemInfo()
  if (!['huawei', 'honor'].includes(brand.toLowerCase())) return
  // The user may have answered meanwhile. Then the remark has nothing to explain any more.
  if (timesHidden === hiddenBefore) showBanner(title, text, statusBarHeight + 48)
}

export function hidePermissionRemark() {
  timesHidden++
  hideBanner()
}
