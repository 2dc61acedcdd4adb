import { remote } from '@/common/assetsConfig'

export const insulinPictures = { ground: remote('/app/img/insulin/introduce.png') } as const
