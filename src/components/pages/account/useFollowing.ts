import { noticeSettingEndpoints } from '@/api/noticeSetting'
import { getNew } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'

/** Whether the user follows the company's WeChat account: without that no message comes by WeChat. To be taken in setup. */
export function useFollowing() {
  const follow = useLoaded(async () => !!(await getNew(noticeSettingEndpoints.isSubWx)))

  async function isFollowing(): Promise<boolean> {
    if (!follow.data) await follow.reload() // the user may have followed it a moment ago
    return !!follow.data
  }

  return { isFollowing, askAgain: () => void follow.reload() }
}
