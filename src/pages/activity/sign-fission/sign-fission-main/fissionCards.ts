import { getbbsUserId } from '@/common/storage'
import { signFissionImages } from '@/components/pages/sign-fission/pictures'
import { shareToWeixinFirends } from '@/nativeplugins/youMengSharePlugin'

/** A card for friends; it opens the same activity in the mini-program. */
function share(title: string, picture: string, miniProgramPath: string): void {
  shareToWeixinFirends({
    shareInfo: { type: 'mini', title, content: title, picture, miniProgramPath },
    success: () => console.log('shared the activity'),
    fail: (message) => console.log('not shared the activity', message),
  })
}

export const shareMeter = (): void =>
  share(
    '我已经领取了血糖仪，赶紧来签到吧',
    signFissionImages.signFissionShareInfo,
    '/pages/activity/sign-fission/sign-fission-main/sign-fission-main',
  )

export const shareHelpSign = (): void =>
  share(
    '帮我签到，我要领血糖仪',
    signFissionImages.signFissionShareHelp,
    `/pages/activity/sign-fission/sign-fission-help/sign-fission-help?id=${getbbsUserId()}`,
  )
