import { assetsConfig, remote } from '@/common/assetsConfig'

const { zq947, zqRT3, zqRT3NET, zqRT2 } = assetsConfig.helpImage
const video = (name: string) => remote(`/app/video/${name}.mp4`)
const poster = (name: string) => remote(`/app/img/help/${name}.png`)

interface Step {
  title: string
  text: readonly string[]
}
interface MeterGuide {
  /** Each slide with its steps from top to bottom. */
  slides: readonly (Step & { picture: string; number: number })[][]
  /** The last slide leads to the video. */
  hasVideoLink: boolean
}

const washing = '用温水和肥皂洗净双手，彻底擦干。'
const wash = { title: '洗手并擦干', text: [washing, '手上残留的糖分会让结果偏高。'] }
const prepare = { title: '备好用品', text: ['备好血糖仪、试纸和采血笔。', '过期或受潮的试纸不要使用。'] }
const washAndPrepare = { title: '洗手，备好用品', text: [washing, ...prepare.text] }
const parts = {
  title: '认识血糖仪',
  text: ['1 试纸插口；2 屏幕；3 “C”键。', '插入试纸，血糖仪自动开机；拔出试纸，自动关机。'],
}
const insert = { title: '插入试纸', text: ['吸血的一端朝外，把试纸插到底。', '血糖仪自动开机，等待滴血。'] }
const pricking = '采血笔紧贴指腹侧面，按下按钮。每次换一个手指，并使用新的针头。'
const touching = '用试纸顶端轻触血滴，血会自动吸入。不要涂抹，也不要再补第二滴。'
const prick = { title: '在指腹侧面采血', text: [pricking] }
const touch = { title: '让试纸吸满血', text: [touching] }
const sample = { title: '采血，让试纸吸满', text: [pricking, touching] }
const read = { title: '查看结果', text: ['几秒后显示血糖值，并上传到糖小帆。', '拔出试纸，把针头放进锐器盒。'] }
const connect = {
  title: '先给血糖仪联网',
  text: ['关机状态下长按“C”键，直到显示“on”。', '在糖小帆里打开配网页面，按提示操作。', '只能连接 2.4G Wi-Fi。'],
}

function slidesOf(folder: string, ...slides: Record<string, Step>[]): MeterGuide['slides'] {
  let number = 0
  return slides.map((slide) =>
    Object.entries(slide).map(([file, step]) => ({ ...step, picture: folder + file, number: ++number })),
  )
}

/** By guide type, from 1: the models 947, RT-3, RT-3 NET and RT-2. Any other model has none. */
export const meterGuides: Partial<Record<number, MeterGuide>> = {
  1: {
    slides: slidesOf(
      zq947,
      { '1.jpg': wash, '2.jpg': prepare },
      { '3.jpg': parts, '4.jpg': insert },
      { '5.jpg': prick, '6.jpg': touch },
      { '7.jpg': read },
    ),
    hasVideoLink: true,
  },
  2: {
    slides: slidesOf(
      zqRT3,
      { '1.png': washAndPrepare },
      { '2.png': insert },
      { '3.png': prick },
      { '4.png': touch },
      { '5.png': read },
    ),
    hasVideoLink: true,
  },
  3: {
    slides: slidesOf(zqRT3NET, { '1.jpg': connect }, { '2.png': insert }, { '3.png': sample }, { '4.png': read }),
    hasVideoLink: true,
  },
  4: {
    slides: slidesOf(
      zqRT2,
      { '1.png': wash },
      { '2.jpg': insert },
      { '3.jpg': prick },
      { '4.jpg': touch },
      { '5.jpg': read },
    ),
    hasVideoLink: false,
  },
}

const videos: Partial<Record<number, { src: string; poster: string }>> = {
  1: { src: video('meter_947'), poster: poster('meter_947') },
  2: { src: video('meter_rt3'), poster: poster('meter_rt3') },
  3: { src: video('meter_rt3_net'), poster: poster('meter_rt3') },
}

export const meterVideo = (type: number | undefined) =>
  videos[type ?? 0] ?? { src: video('meter_other'), poster: poster('meter_other') }
