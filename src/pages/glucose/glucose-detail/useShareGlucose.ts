/*
 * Collects what a link to the patient's readings needs, first the user with the meter and then an
 * invite id, and hands the finished share data to the caller's `show`. A missing user or meter
 * ends the action with a toast.
 */
import { accountEndpoints } from '@/api/account'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import { assetsConfig } from '@/common/assetsConfig'
import type { UserId } from '@/common/ids'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import * as toast from '@/common/toast'
import type { ShareInfo } from '@/components/common/share/commonShareInfo'
import { getInviteLaunchID } from '@/mixin/ShareInviteFissionMixin'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'

/** Shares the patient's readings as a page of the mini-program, which finds them by the meter. */
export function useShareGlucose(yhbh: UserId, show: (info: ShareInfo) => void) {
  const [share] = useAction(async () => {
    const user = await loading.show('加载中..', getNew(accountEndpoints.getUserInfo))
    if (!user) return toast.show('加载失败')
    const { device } = user
    if (!device) return toast.show('分享功能需要用户绑定血糖仪')
    // Asked for last, so that no invite is requested for a user who has no meter to share.
    const inviteLaunchID = await getInviteLaunchID('app_singlemessage')
    show({
      type: 'mini',
      title: '分享一个靠谱的血糖管理平台，快来试试吧~',
      picture: assetsConfig.logoNetPath,
      miniProgramPath: `pages/setting/glucose/glucoseDetail?yhbh=${yhbh}&sbbh=${device.number}&inviteLaunchID=${inviteLaunchID}`,
    })
    // Counts that the share data was handed to `show`, not that anything was sent.
    trigger(umaAppIndexEvent.event_home_menu_glucose_data_share)
  })
  return share
}
