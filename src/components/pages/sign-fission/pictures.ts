import { remote } from '@/common/assetsConfig'

const picture = (file: string) => remote(`/app/img/activity/sign_fission/${file}`)

export const signFissionImages = {
  productImage: picture('product.png'),
  signSuccessImage: picture('success.png'),
  signBannerImage: picture('banner.png'),
  signHelpBannerImage: picture('help_banner.png'),
  /** On shared cards. */
  signFissionShareHelp: picture('share_help.jpg'),
  signFissionShareInfo: picture('share_info.jpg'),
  signFinishBanner: picture('finish_banner.png'),
  signFissionFinish01: picture('finish_01.png'),
  signFissionFinish02: picture('finish_02.png'),
} as const
