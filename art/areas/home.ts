import { bust } from '../people.ts'
import { drop, meter, phone } from '../props.ts'
import {
  at,
  box,
  colour,
  disc,
  glyph,
  path,
  stroke,
  svg,
  text,
  turned,
  type GlyphName,
  type Pictures,
} from '../draw.ts'
import { pressureSet } from './bloodPressure.ts'

const { theme, deep, leaf, tint, white, ink } = colour

/** A tile of the function area: a white icon on a soft square of its own colour. */
const tile = (icon: GlyphName, [fill, shine]: readonly [string, string]) =>
  svg(
    160,
    160,
    box(0, 0, 160, 160, 48, fill)
      + path('M0 48a48 48 0 0 1 48-48H112a48 48 0 0 1 48 48C140 96 60 70 0 112z', shine, 'opacity="0.35"')
      + glyph(icon, 34, 34, 92, { ink: white, weight: 1.8 }),
  )

const paints = {
  green: ['#4FA843', '#A6DB9C'],
  blue: ['#3E86C9', '#A9D0F2'],
  amber: ['#EE9A1C', '#FFD794'],
  red: ['#E2605A', '#F9BDB8'],
  teal: ['#2B9C96', '#9FDCD8'],
  violet: ['#8069C0', '#CBBDF0'],
} as const

const patientTiles: Record<string, [GlyphName, keyof typeof paints]> = {
  meter_wifi: ['wifi', 'green'],
  message: ['chat', 'blue'],
  bloodpressure: ['pressure', 'red'],
  remind: ['alarm', 'amber'],
  ward: ['bank', 'teal'],
  diet: ['food', 'amber'],
  sport: ['sport', 'violet'],
  bmi: ['weight', 'blue'],
  sign: ['calendar', 'red'],
  live: ['video', 'green'],
  plan: ['report', 'teal'],
  weight: ['weight', 'teal'],
  lab: ['lab', 'red'],
  pump: ['pump', 'blue'],
}

/** On the counselors' green ground they are white with a green icon. */
const doctorTiles: Record<string, GlyphName> = {
  patients: 'team',
  statistics: 'chart',
  qrcode: 'qr-code',
  workload: 'wallet',
  teach: 'video',
  followup: 'report',
  doctor_weight: 'weight',
}

interface Offer {
  ground: string
  wave: string
  accent: string
  title: string
  below: string
  call: string
  picture: string
}

/** A banner as the carousel shows it: what it offers at the left, what it is about at the right. */
const banner = ({ ground, wave, accent, title, below, call, picture }: Offer) =>
  svg(
    1062,
    288,
    box(0, 0, 1062, 288, 0, ground)
      + disc(860, 130, 230, wave)
      + disc(1030, 20, 90, white, 'opacity="0.35"')
      + path('M0 252Q240 204 520 250T1062 232V288H0z', wave, 'opacity="0.7"')
      + text(56, 92, title, { size: 56, fill: accent, weight: 'bold', anchor: 'start' })
      + text(56, 144, below, { size: 34, fill: ink, anchor: 'start' })
      + box(56, 172, 40 + call.length * 34 + 40, 62, 31, accent)
      + text(56 + 40, 215, call, { size: 32, fill: white, weight: 'bold', anchor: 'start' })
      + picture,
  )

const calendar = () =>
  box(0, 24, 230, 200, 26, white)
  + path('M0 50a26 26 0 0 1 26-26H204a26 26 0 0 1 26 26V82H0z', '#E2605A')
  + stroke('M58 8v36M172 8v36', colour.text, 12)
  + [0, 1, 2, 3, 4, 5, 6, 7]
    .map((day) => {
      const [x, y] = [44 + (day % 4) * 48, 122 + Math.floor(day / 4) * 56]
      return day < 6
        ? disc(x, y, 19, theme) + stroke(`M${x - 8} ${y}l6 7 11-13`, white, 5)
        : disc(x, y, 19, colour.ground)
    })
    .join('')

const banners: Pictures = {
  'app/img/home/banner_plan.png': banner({
    ground: tint,
    wave: leaf,
    accent: deep,
    title: '测一测，心里更有数',
    below: '按方案监测，咨询师随时看得到',
    call: '看本周方案',
    picture:
      at(770, 62, 0.5, meter({ value: '6.2', below: 'mmol/L', withStrip: 'filled' })) + at(930, 130, 1.7, drop()),
  }),
  'app/img/home/banner_sign.png': banner({
    ground: '#FEF1DF',
    wave: '#FBD9A0',
    accent: '#B85C00',
    title: '每日签到领禾点',
    below: '连签7天，多得一份惊喜',
    call: '去签到',
    picture: at(770, 30, 0.96, calendar()),
  }),
  'app/img/home/banner_live.png': banner({
    ground: '#E8F1FA',
    wave: '#BCD9F3',
    accent: '#22588C',
    title: '夏季控糖饮食课堂',
    below: '营养师直播，在线答疑',
    call: '进直播间',
    picture: at(752, 48, 1, bust({ hair: 'bob', coat: true, top: '#7DAEDB' })),
  }),
  'app/img/home/banner_pressure.png': banner({
    ground: '#E4F4F2',
    wave: '#AADDD8',
    accent: '#17716C',
    title: '血糖血压一起管',
    below: '糖友超过半数合并高血压',
    call: '看患者统计',
    picture: at(742, 8, 0.7, pressureSet()),
  }),
  'app/img/home/banner_invite.png': banner({
    ground: tint,
    wave: leaf,
    accent: deep,
    title: '邀请患者加入管理',
    below: '出示二维码，扫一扫即可绑定',
    call: '我的二维码',
    picture: turned(8, 870, 150, at(790, 30, 0.56, phone('6.2', '已绑定'))),
  }),
}

/** One step on the way to the app; its picture stands in the lower part. */
const step = (
  place: string,
  title: string,
  below: string,
  [ground, wave, accent]: readonly [string, string, string],
  picture: string,
) =>
  svg(
    1053,
    780,
    box(0, 0, 1053, 780, 0, ground)
      + disc(526, 600, 330, wave)
      + path('M0 700Q260 640 526 700T1053 690V780H0z', wave)
      + disc(100, 108, 48, accent)
      + text(100, 126, place, { size: 52, fill: white, weight: 'bold' })
      + text(176, 102, title, { size: 56, fill: accent, weight: 'bold', anchor: 'start' })
      + text(176, 160, below, { size: 36, fill: ink, anchor: 'start' })
      + picture,
  )

const greens = [tint, leaf, deep] as const
const blues = ['#E8F1FA', '#BCD9F3', '#22588C'] as const
const ambers = ['#FEF1DF', '#FBD9A0', '#B85C00'] as const

const appIcon = (size: number) =>
  at(0, 0, size / 24, box(0, 0, 24, 24, 5.5, theme) + glyph('sail', 3, 3, 18, { ink: white, fill: white, weight: 0.6 }))

/** A phone's empty screen, 300 wide and 560 high. */
const emptyPhone = (content: string) => box(0, 0, 300, 560, 44, ink) + box(14, 14, 272, 532, 32, white) + content

const download: Pictures = {
  'app/img/home/download_1.jpg': step(
    '1',
    '打开手机的应用商店',
    '苹果手机点 App Store，安卓手机点应用市场',
    greens,
    at(
      376,
      230,
      1,
      emptyPhone(
        at(40, 60, 1, box(0, 0, 96, 96, 24, colour.blue) + glyph('bag', 16, 16, 64, { ink: white, weight: 2 }))
          + [1, 2, 3, 4, 5]
            .map((place) => box(40 + (place % 2) * 124, 60 + Math.floor(place / 2) * 130, 96, 96, 24, colour.ground))
            .join('')
          + disc(118, 142, 30, colour.amber, 'opacity="0.5"')
          + disc(118, 142, 16, colour.amber),
      ),
    ),
  ),
  'app/img/home/download_2.jpg': step(
    '2',
    '搜索“糖小帆”',
    '认准绿底白帆的图标，点“安装”',
    blues,
    at(
      376,
      230,
      1,
      emptyPhone(
        box(34, 50, 232, 60, 30, colour.ground)
          + glyph('search', 50, 62, 36, { ink: colour.text, weight: 2 })
          + text(100, 90, '糖小帆', { size: 28, anchor: 'start' })
          + at(34, 146, 1, appIcon(92))
          + text(142, 184, '沃岚糖小帆', { size: 25, weight: 'bold', anchor: 'start' })
          + text(142, 218, '控糖好帮手', { size: 20, fill: colour.text, anchor: 'start' })
          + box(34, 264, 232, 64, 32, theme)
          + text(150, 306, '安装', { size: 30, fill: white, weight: 'bold' })
          + box(34, 364, 232, 150, 20, colour.ground),
      ),
    ),
  ),
  'app/img/home/download_3.jpg': step(
    '3',
    '打开糖小帆，手机号登录',
    '绑定血糖仪，数据自动上传',
    ambers,
    at(300, 240, 1.2, phone('6.2', '已登录')) + at(620, 330, 0.95, meter({ value: '6.2', below: 'mmol/L' })),
  ),
  'app/img/home/download_share.jpg': svg(
    500,
    400,
    box(0, 0, 500, 400, 0, tint)
      + disc(250, 170, 150, leaf)
      + at(170, 80, 1, appIcon(160))
      + text(250, 340, '下载沃岚糖小帆', { size: 44, fill: deep, weight: 'bold' }),
  ),
}

/** The function area's tiles and the banners of the home tab, and the way to the app. */
export const remote: Pictures = {
  ...Object.fromEntries(
    Object.entries(patientTiles).map(([name, [icon, paint]]) => [
      `app/img/home/function_${name}.png`,
      tile(icon, paints[paint]),
    ]),
  ),
  ...Object.fromEntries(
    Object.entries(doctorTiles).map(([name, icon]) => [
      `app/img/home/function_${name}.png`,
      svg(160, 160, box(0, 0, 160, 160, 48, white) + glyph(icon, 34, 34, 92, { ink: deep, weight: 1.8 })),
    ]),
  ),
  ...banners,
  ...download,
}
