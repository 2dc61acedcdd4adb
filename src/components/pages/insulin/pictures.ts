import { remote } from '@/common/assetsConfig'

export const insulinPictures = { introduction: remote('/app/img/insulin/introduce.png') } as const
