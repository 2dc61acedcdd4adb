import { remote } from '@/common/assetsConfig'

/** The ground of the poster that a counselor shares on the doctors' day, and the button that leads to it. */
export const doctorDayGround = remote('/app/img/activity/doctor_day_ground.jpg')
export const doctorDayButton = remote('/app/img/activity/doctor_day_button.png')

/**
 * For a counselor's gift of a free meter to a patient: the head of its page, and how the patient gets the meter, step
 * by step.
 */
export const freeOrderImages = {
  free_order_banner: remote('/app/img/activity/free_order/banner.png'),
  counselor_free_order_buy_help_01: remote('/app/img/activity/free_order/buy_help_01.jpg'),
  counselor_free_order_buy_help_02: remote('/app/img/activity/free_order/buy_help_02.jpg'),
  counselor_free_order_buy_help_03: remote('/app/img/activity/free_order/buy_help_03.jpg'),
  counselor_free_order_buy_help_04: remote('/app/img/activity/free_order/buy_help_04.jpg'),
} as const

/** For inviting friends: the banner, and the picture of the shared card if the shop's answer has none. */
export const inviteImages = {
  banner: remote('/app/img/activity/invite/banner.png'),
  share: remote('/app/img/activity/invite/share.jpg'),
} as const
