import { pictures } from '@/common/assetsConfig'

export const notifyPictures = pictures('/notify/', 'jiaoyi', 'wuliu', 'hudong', 'tongzhi')
