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
}

/** On the counselors' green ground they are white with a green icon. */
const doctorTiles: Record<string, GlyphName> = {
  patients: 'team',
  statistics: 'chart',
  qrcode: 'qr-code',
  workload: 'wallet',
  teach: 'video',
  followup: 'report',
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

/** The function area's tiles and the banners of the home tab. */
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
}
