import { remote } from '@/common/assetsConfig'

/** The ground of the poster that a counselor shares on the doctors' day, and the button that leads to it. */
export const doctorDayGround = remote('/app/img/activity/doctor_day_ground.jpg')
export const doctorDayButton = remote('/app/img/activity/doctor_day_button.png')
