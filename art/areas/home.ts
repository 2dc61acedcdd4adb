/*
 * Draws the home tab's tiles and banners and the pictures that explain the download. Small tables
 * name the glyph for each tile, and the export turns their entries into paths and drawings, then
 * merges them with the finished banners and download pictures. In that merge a later entry
 * replaces an earlier one with the same path, so names must differ between the groups. The banner
 * builder is exported because other areas use it for their own offers.
 */
import { bust } from '../people.ts'
import { press, scene } from '../hands.ts'
import { drop, meter, phone, waves } from '../props.ts'
import {
  at,
  box,
  colour,
  disc,
  glyph,
  path,
  spot,
  spotAt,
  stroke,
  svg,
  text,
  turned,
  type GlyphName,
  type Hue,
  type Pictures,
} from '../draw.ts'
import { pressureSet } from './bloodPressure.ts'

const { theme, deep, leaf, tint, white, ink } = colour

/**
 * Each key becomes the end of a file name, so ward gives app/img/home/function_ward.png. The
 * counselors' tiles share that prefix, and their own weight tile is called doctor_weight so that
 * it does not replace the one here.
 */
const patientTiles: Record<string, [GlyphName, Hue]> = {
  meter_wifi: ['wifi', 'green'],
  message: ['chat', 'blue'],
  bloodpressure: ['pressure', 'red'],
  remind: ['alarm', 'amber'],
  ward: ['bank', 'green'],
  diet: ['food', 'amber'],
  sport: ['sport', 'blue'],
  bmi: ['weight', 'blue'],
  sign: ['calendar', 'red'],
  live: ['video', 'green'],
  plan: ['report', 'amber'],
  weight: ['weight', 'green'],
  lab: ['lab', 'red'],
  pump: ['pump', 'blue'],
}

/** Drawn on white, as the counselors' tiles lie on a green ground. */
const doctorTiles: Record<string, GlyphName> = {
  patients: 'team',
  statistics: 'chart',
  qrcode: 'qr-code',
  workload: 'wallet',
  teach: 'video',
  doctor_weight: 'weight',
}

/**
 * What one banner needs. The colours and words go into fixed places on a field of 1062 by 288.
 */
interface Offer {
  ground: string
  /**
   * Used twice: solid for the large disc behind the picture, and at 0.7 opacity for the swell
   * along the lower edge.
   */
  wave: string
  /**
   * Colours both the title and the button. The button's words are white, so the accent has to be
   * dark enough to carry them.
   */
  accent: string
  /**
   * Set at size 56 from x 56 with no limit on its width, so a long title would run under the
   * picture, which is painted last.
   */
  title: string
  below: string
  /**
   * Its length sets the button's width, at 34 for each character and 40 of margin at either end:
   * three characters give 182, five give 250. The sum suits full-width characters.
   */
  call: string
  /**
   * Markup already scaled and moved to its place on the banner, since the builder adds it as it
   * is.
   */
  picture: string
}

/** A banner as the carousel shows it: what it offers at the left, what it is about at the right. */
export const banner = ({ ground, wave, accent, title, below, call, picture }: Offer) =>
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

/**
 * The red head repeats the page's corner radius of 26, so the white page does not show at its
 * upper corners.
 */
const calendar = () =>
  box(0, 24, 230, 200, 26, white)
  + path('M0 50a26 26 0 0 1 26-26H204a26 26 0 0 1 26 26V82H0z', '#E2605A')
  + stroke('M58 8v36M172 8v36', colour.text, 12)
  + [0, 1, 2, 3, 4, 5, 6, 7]
    .map((day) => {
      // Four days to a row: day 5 lands at 44 + 48 = 92 and 122 + 56 = 178. Days 0 to 5 are ticked
      // and the last two stay blank.
      const [x, y] = [44 + (day % 4) * 48, 122 + Math.floor(day / 4) * 56]
      return day < 6
        ? disc(x, y, 19, theme) + stroke(`M${x - 8} ${y}l6 7 11-13`, white, 5)
        : disc(x, y, 19, colour.ground)
    })
    .join('')

/**
 * The pictures start between x 742 and 790, which leaves the left of the banner to the words.
 */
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
    title: '三餐控糖饮食课堂',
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

/**
 * Drawn on a field of 24 and then scaled, so the corners and the line weight grow with the icon:
 * at 160 the factor is 6.67 and the corner radius about 37.
 */
const appIcon = (size: number) =>
  at(0, 0, size / 24, box(0, 0, 24, 24, 5.5, theme) + glyph('sail', 3, 3, 18, { ink: white, fill: white, weight: 0.6 }))

/** A phone's screen, of which the lower end is not seen. */
const screen = (content: string) =>
  at(225, 40, 0.8, box(0, 0, 300, 560, 44, ink) + box(14, 14, 272, 532, 32, white) + content)

/**
 * In the first picture the grid's place 0 belongs to the blue app icon, so the blank ones count
 * from 1. Place 1 falls at 164, 60 and place 5 at 164, 320. The finger is added outside the
 * screen's scaled group, so its position is in the scene's coordinates.
 */
const download: Pictures = {
  'app/img/home/download_1.jpg': scene(
    screen(
      at(40, 60, 1, box(0, 0, 96, 96, 24, colour.blue) + glyph('bag', 16, 16, 64, { ink: white, weight: 2 }))
        + [1, 2, 3, 4, 5]
          .map((place) => box(40 + (place % 2) * 124, 60 + Math.floor(place / 2) * 130, 96, 96, 24, colour.ground))
          .join(''),
    ) + at(306, 140, 0.8, press()),
  ),
  'app/img/home/download_2.jpg': scene(
    screen(
      box(34, 50, 232, 60, 30, colour.ground)
        + glyph('search', 50, 62, 36, { ink: colour.text, weight: 2 })
        + at(34, 146, 1, appIcon(110))
        + stroke('M168 176h90M168 214h60', colour.line, 14)
        + box(34, 290, 232, 76, 38, theme)
        + glyph('download', 126, 304, 48, { ink: white, weight: 2.2 }),
    ) + at(384, 306, 0.8, press()),
  ),
  'app/img/home/download_3.jpg': scene(
    at(120, 30, 0.82, phone('6.2'))
      + turned(90, 365, 200, waves(315, 150, 100))
      + at(430, 50, 0.76, meter({ value: '6.2', below: 'mmol/L' })),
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

/** The home tab's tiles and banners, and the pictures for the app's download. */
export const remote: Pictures = {
  ...Object.fromEntries(
    Object.entries(patientTiles).map(([name, [icon, hue]]) => [
      `app/img/home/function_${name}.png`,
      spot(icon, hue, 160),
    ]),
  ),
  ...Object.fromEntries(
    Object.entries(doctorTiles).map(([name, icon]) => [
      `app/img/home/function_${name}.png`,
      svg(160, 160, box(0, 0, 160, 160, 48, white) + spotAt(24, 24, 112, icon)),
    ]),
  ),
  ...banners,
  ...download,
}
