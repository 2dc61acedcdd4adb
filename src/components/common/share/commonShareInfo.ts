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
  /** For `onSelectPlatformType` alone. */
  imageSrc?: string
  /** Lets the content be sent to people in the app, as a chat card of this kind. */
  cardType?: keyof typeof cardTypes | ''
  /** "glucose-line" offers a post in the community. */
  pageFrom?: string
  /** Draws what goes to Timeline, where WeChat shows no card of a mini-program, and gives the path of the picture. */
  drawPoster?: () => Promise<string>
  /** The outcome of a share to WeChat. */
  success?: () => void
  fail?: (message: string) => void
  /** A target was tapped; what comes of it is not known yet. */
  onSelectPlatformType?: (record: ShareRecord) => void
}

type TextName =
  'platformType' | 'type' | 'title' | 'content' | 'href' | 'picture' | 'thumb' | 'miniProgramPath' | 'imageSrc'

/** A `ShareInfo` at the moment of a tap, with the empty text for whatever it lacks. */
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

/** A type outside the table gives a card without one. */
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

/** Where this content can go, in the order of the sheet. */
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
