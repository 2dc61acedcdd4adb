import { chatEndpoints } from '@/api/chat'
import { patientGroupEndpoints } from '@/api/patientGroup'
import { untilAccepted } from '@/common/chatAnswers'
import { SendCard } from '@/common/chatClient'
import type { ChatCard } from '@/common/chatTypes'
import { copyText } from '@/common/copyHelper'
import type { BbsuserId } from '@/common/ids'
import * as loading from '@/common/loading'
import { untilLogin } from '@/common/loginUtil'
import { getNew } from '@/common/request'
import { isDoctor } from '@/common/storage'
import * as toast from '@/common/toast'
import { share } from '@/nativeplugins/youMengSharePlugin'
import { useScreen } from '@/platform/page'
import { webPageUrl } from '@/platform/webPages'
import { shareCard, type ShareInfo, type ShareRecord } from './commonShareInfo'

/** How a share reaches each target. `closeSheet` runs when a share has ended; otherwise the sheet stays open. */
export function useShareRoads(closeSheet: () => void) {
  const screen = useScreen()

  function shareByWeixin(shareInfo: ShareInfo): void {
    const { success, fail } = shareInfo
    share({
      shareInfo,
      success() {
        closeSheet()
        success?.()
      },
      fail(message) {
        closeSheet()
        fail?.(message)
      },
    })
  }

  async function sharePoster(draw: () => Promise<string>, { platformType, success, fail }: ShareInfo): Promise<void> {
    const picture = await loading.show('分享中', draw())
    if (screen.isOpen()) shareByWeixin({ platformType, type: 'image', picture, success, fail })
  }

  /** A counselor picks patients; a patient's card goes to the bound counselor. */
  async function quorvelShare(record: ShareRecord): Promise<void> {
    await untilLogin()
    const cardData = shareCard(record)
    if (isDoctor()) {
      screen.open('/pages/doctor/patient/doctor-select-patient/doctor-select-patient', { cardData, type: 2 })
      return
    }
    const { bbsId, name } = await loading.show('加载中', getNew(chatEndpoints.getBindConsultantInfo))
    if (!bbsId) toast.show('请先选择咨询师')
    else if (await screen.showModal({ content: `是否分享内容给${name}？` })) await shareToConsultant(bbsId, cardData)
  }

  async function shareToConsultant(bbsId: BbsuserId, card: ChatCard): Promise<void> {
    await untilAccepted(() => SendCard([bbsId], [card]))
    toast.show('发送成功')
    closeSheet()
  }

  async function quorvelShareGroup(record: ShareRecord): Promise<void> {
    const group = await loading.show('加载中', getNew(patientGroupEndpoints.getPatientGroups))
    screen.open('/pages/doctor/patient/doctor-select-group/doctor-select-group', {
      group,
      cardData: shareCard(record),
      type: 2,
    })
  }

  function shareCommunity({ picture, content }: ShareRecord): void {
    screen.open('/pages/community/community-main/community-add', { picture, content })
  }

  /** Starts the share to the target that the record names. */
  return async function shareTo(record: ShareRecord, shareInfo: ShareInfo): Promise<void> {
    const { drawPoster } = shareInfo
    switch (record.platformType) {
      case 'SHARE_MEDIA.WEIXIN_CIRCLE':
        return drawPoster ? sharePoster(drawPoster, shareInfo) : shareByWeixin(shareInfo)
      case 'SHARE_MEDIA.QUORVEL':
        return quorvelShare(record)
      case 'SHARE_MEDIA.QUORVELGROUP':
        return quorvelShareGroup(record)
      case 'SHARE_MEDIA.COMMUNITY':
        return shareCommunity(record)
      case 'SHARE_COPY_URL':
        return copyText(webPageUrl(record.href)?.href ?? record.href) // with the host, if the address lacks it
      default:
        return shareByWeixin(shareInfo)
    }
  }
}
