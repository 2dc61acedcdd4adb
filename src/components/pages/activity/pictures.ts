import { remote } from '@/common/assetsConfig'

/** The ground of the poster that a counselor shares on the doctors' day, and the button that leads to it. */
export const doctorDayGround = remote('/app/img/activity/doctor_day_ground.jpg')
export const doctorDayButton = remote('/app/img/activity/doctor_day_button.png')

/** What counselors give to their patients for a meter: the head of its page, and how the meter is bought, step by step. */
export const freeOrderImages = {
  free_order_banner: remote('/app/img/activity/free_order/banner.png'),
  counselor_free_order_buy_help_01: remote('/app/img/activity/free_order/buy_help_01.jpg'),
  counselor_free_order_buy_help_02: remote('/app/img/activity/free_order/buy_help_02.jpg'),
  counselor_free_order_buy_help_03: remote('/app/img/activity/free_order/buy_help_03.jpg'),
  counselor_free_order_buy_help_04: remote('/app/img/activity/free_order/buy_help_04.jpg'),
} as const

/** Inviting friends: the banner, and the picture of the card where the shop names none. */
export const inviteImages = {
  banner: remote('/app/img/activity/invite/banner.png'),
  share: remote('/app/img/activity/invite/share.jpg'),
} as const
