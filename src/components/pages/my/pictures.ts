import { remote } from '@/common/assetsConfig'

export const bpMeterPicture = remote('/app/img/bloodpressure/meter.png')
/** Above the rules for counselors' articles. */
export const submitTipsHeader = remote('/app/img/my/submit_tips.png')
/** Where the meter's bar code is. */
export const bpBindTips = remote('/app/img/bloodpressure/bind_tips.jpg')
/** What the home tab shows first, by `HomeDisplayScheme`. */
export const homeDisplayPictures = {
  0: remote('/app/img/home/scheme_glucose.png'),
  1: remote('/app/img/home/scheme_pressure.png'),
}
