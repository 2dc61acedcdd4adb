import { remote } from '@/common/assetsConfig'

const picture = (name: string) => remote(`/app/img/ppscale/${name}.png`)

export const ppscalePicture = picture('scale')
export const ppscaleBoundMark = picture('bound')
/** How the scale is used, step by step. */
export const ppscaleUseImages = [1, 2, 3, 4, 5, 6].map((step) => picture(`use_${step}`))
