import { envConfig } from '@/common/envConfig'

const hosted = (path: string) => `${envConfig.pictureHostUrl}/app/img/${path}`

export const bpMeterPicture = hosted('bloodpressure/meter.png')
/** Where the meter's bar code is. */
export const bpBindTips = hosted('bloodpressure/bind_tips.jpg')
/** What the home tab is about, by `HomeDisplayScheme`. */
export const homeSchemePictures = { 0: hosted('home/scheme_glucose.png'), 1: hosted('home/scheme_pressure.png') }
