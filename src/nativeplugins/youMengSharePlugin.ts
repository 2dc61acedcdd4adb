import { type Callbacks, createBridge, passOnOutcome } from './bridge'
import { isWeiXinInstall, tellFailure } from './youMengWeixinPlugin'

/** What the plug-in takes of a `ShareInfo`. */
export interface ShareContent {
  /** "SHARE_MEDIA.WEIXIN" (friends), "SHARE_MEDIA.WEIXIN_CIRCLE" (Timeline) or "SHARE_MEDIA.WEIXIN_FAVORITE". */
  platformType?: string
  /** A card of the maker's mini-program, a web page or a picture. */
  type?: 'mini' | 'web' | 'image'
  title?: string
  content?: string
  picture?: string
  /** The small picture; `picture` when left out. */
  thumb?: string
  href?: string
  miniProgramPath?: string
}

const plugin = createBridge('Orvo-YouMengShare', 'SharePlugin未定义')

export function share({ shareInfo, success, fail }: Callbacks & { shareInfo: ShareContent }) {
  const { platformType, type, title, content, picture, href, thumb, miniProgramPath } = shareInfo
  plugin.call(
    'share',
    {
      platformType,
      type,
      title: title || '',
      content: content || '',
      picture: picture || '',
      href: markedAsFromApp(href || ''),
      thumb: thumb || picture,
      miniProgramPath: miniProgramPath || '',
    },
    passOnOutcome({
      success,
      fail(message) {
        isWeiXinInstall({ fail: tellFailure }) // a user who has WeChat has cancelled, or reads the reason there
        fail?.(message)
      },
    }),
  )
}

/** Shares to WeChat friends, and notes that in the caller's `shareInfo`. */
export function shareToWeixinFirends(options: Callbacks & { shareInfo: ShareContent }) {
  options.shareInfo.platformType = 'SHARE_MEDIA.WEIXIN'
  share(options)
}

function markedAsFromApp(href: string) {
  return `${href}${href.includes('?') ? '&' : '?'}f=app`
}
