import { assetsConfig, remote } from '@/common/assetsConfig'

const { zq947, zqRT3, zqRT3NET, zqRT2 } = assetsConfig.helpImage
const video = (name: string) => remote(`/app/video/${name}.webm`)
const poster = (name: string) => remote(`/app/img/help/${name}.png`)

interface MeterGuide {
  /** Each slide with its pictures from top to bottom. */
  slides: string[][]
  /** The last slide leads to the video. */
  hasVideoLink: boolean
}

const slidesOf = (folder: string, ...slides: string[][]) => slides.map((slide) => slide.map((file) => folder + file))

/** By guide type, from 1: the models 947, RT-3, RT-3 NET and RT-2. Any other model has none. */
export const meterGuides: Partial<Record<number, MeterGuide>> = {
  1: {
    slides: slidesOf(zq947, ['1.jpg', '2.jpg'], ['3.jpg', '4.jpg'], ['5.jpg', '6.jpg'], ['7.jpg']),
    hasVideoLink: true,
  },
  2: { slides: slidesOf(zqRT3, ['1.png'], ['2.png'], ['3.png'], ['4.png'], ['5.png']), hasVideoLink: true },
  3: { slides: slidesOf(zqRT3NET, ['1.jpg'], ['2.png'], ['3.png'], ['4.png']), hasVideoLink: true },
  4: { slides: slidesOf(zqRT2, ['1.png'], ['2.jpg'], ['3.jpg'], ['4.jpg'], ['5.jpg']), hasVideoLink: false },
}

const videos: Partial<Record<number, { src: string; poster: string }>> = {
  1: { src: video('meter_947'), poster: poster('meter_947') },
  2: { src: video('meter_rt3'), poster: poster('meter_rt3') },
  3: { src: video('meter_rt3_net'), poster: poster('meter_rt3') },
}

export const meterVideo = (type: number | undefined) =>
  videos[type ?? 0] ?? { src: video('meter_other'), poster: poster('meter_other') }
