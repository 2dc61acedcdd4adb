/*
 * Names four pictures for the QR code pages, two through `remote` and two through `shipped`.
 */
import { remote, shipped } from '@/common/assetsConfig'

export const invitationBanner = remote('/app/img/qrcode/invitation.jpg')
export const deskCardBanner = remote('/app/img/qrcode/desk_card.jpg')
export const welfare = shipped('/doctor/qrcode_welfare.png')
export const deskCardMark = shipped('/doctor/qrcode_table_card.png')
