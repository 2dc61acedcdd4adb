import { hideBanner, showBanner } from '@/platform/banner'
import { systemInfo } from '@/platform/system'

let timesHidden = 0

/** Says above the screen why the app is about to ask for a permission, as the stores of these two brands demand. */
export async function showPermissionRemark(title: string, text: string) {
  if (!text) return
  const hiddenBefore = timesHidden
  const { brand, statusBarHeight } = await systemInfo()
  if (!['huawei', 'honor'].includes(brand.toLowerCase())) return
  // The answer may have come, and hidden the remark, before it was there.
  if (timesHidden === hiddenBefore) showBanner(title, text, statusBarHeight + 48)
}

export function hidePermissionRemark() {
  timesHidden++
  hideBanner()
}
