import { assetsConfig } from '@/common/assetsConfig'
import { type ChatCard, chatMessageType } from '@/common/chatTypes'
import type { ShareContent } from '@/nativeplugins/youMengSharePlugin'

const cardTypes = {
  BBSCard: chatMessageType.article,
  ShopCard: chatMessageType.product,
  ReportCard: chatMessageType.questionnaire,
  BBSVideoCard: chatMessageType.videoArticle,
} as const

/** What a screen hands to the share sheet; the sheet writes the chosen target into `platformType`. */
export interface ShareInfo extends ShareContent {
  /** The shared article, product or questionnaire. */
  dataId?: number | string
  /** Only passed on to `onSelectPlatformType`. */
  imageSrc?: string
  /** Lets the content be sent to people in the app, as a chat card of this kind. */
  cardType?: keyof typeof cardTypes | ''
  /** "glucose-line" offers a post in the community. */
  pageFrom?: string
  /** Draws the picture for WeChat's Timeline, which shows no cards of mini-programs, and gives its path. */
  drawPoster?: () => Promise<string>
  /** The outcome of a share to WeChat. */
  success?: () => void
  fail?: (message: string) => void
  /** Called when a target is tapped, before the share succeeds or fails. */
  onSelectPlatformType?: (record: ShareRecord) => void
}

type TextName =
  'platformType' | 'type' | 'title' | 'content' | 'href' | 'picture' | 'thumb' | 'miniProgramPath' | 'imageSrc'

/** A `ShareInfo` as it was at the tap, with empty texts for what is missing. */
export type ShareRecord = Record<TextName, string> & Required<Pick<ShareInfo, 'dataId' | 'cardType'>>

export function shareRecord(info: ShareInfo): ShareRecord {
  const {
    platformType = '',
    type = '',
    title = '',
    content = '',
    href = '',
    picture = '',
    thumb = picture,
    miniProgramPath = '',
    dataId = '',
    imageSrc = '',
    cardType = '',
  } = info
  return { platformType, type, title, content, href, picture, thumb, miniProgramPath, dataId, imageSrc, cardType }
}

/** The card has no type if `cardType` is not in the table. */
export function shareCard({ title, dataId, content, picture, cardType }: ShareRecord): ChatCard {
  return {
    Title: title,
    ExtraId: dataId,
    Describe: content,
    CoverImage: picture,
    Type: cardTypes[cardType as keyof typeof cardTypes],
  }
}

export interface ShareTarget {
  platformType: string
  shareName: string
  shareImg: string
}

const { share } = assetsConfig
const target = (platformType: string, shareName: string, shareImg: string): ShareTarget => ({
  platformType,
  shareName,
  shareImg,
})

/** The targets to which this content can be shared, in the order of the sheet. */
export function shareTargets(
  { type, href, cardType, pageFrom, drawPoster }: ShareInfo,
  isCounselor: boolean,
): ShareTarget[] {
  return [
    target('SHARE_MEDIA.WEIXIN', '微信好友', share.share_weixin),
    (type !== 'mini' || drawPoster) && target('SHARE_MEDIA.WEIXIN_CIRCLE', '微信朋友圈', share.share_weixin_circle),
    type !== 'mini' && target('SHARE_MEDIA.WEIXIN_FAVORITE', '微信收藏', share.share_weixin_favorite),
    pageFrom === 'glucose-line' && target('SHARE_MEDIA.COMMUNITY', '朵邻社区', share.share_community),
    cardType && target('SHARE_MEDIA.QUORVEL', '糖小帆好友', share.share_quorvel),
    cardType && isCounselor && target('SHARE_MEDIA.QUORVELGROUP', '糖小帆分组', share.share_quorvel_group),
    type === 'web' && href && target('SHARE_COPY_URL', '复制链接', share.share_copy_url),
  ].filter((offered) => !!offered)
}
