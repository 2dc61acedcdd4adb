import { at, box, coin, colour, disc, glyph, path, stroke, svg, text, type GlyphName, type Pictures } from '../draw.ts'
import { bust } from '../people.ts'
import { glucoseMeter } from '../samples/devices.ts'
import { banner } from './home.ts'

const { white } = colour
const red = '#E9272F'
/** Small white text can be read on it. */
const ground = '#C8222B'
const dark = '#B5151D'
const cream = '#FFF1CC'
const bark = '#7A1A10'

/** 120 wide and 150 high, closed or with what is in it. */
const packet = (yuan?: number) =>
  (yuan ? box(14, 0, 92, 90, 10, cream) + text(60, 42, `¥${yuan}`, { size: 30, weight: 'bold', fill: dark }) : '')
  + box(0, yuan ? 52 : 12, 120, yuan ? 98 : 138, 14, red)
  + (yuan
    ? path('M0 66L60 104 120 66V136a14 14 0 0 1-14 14H14a14 14 0 0 1-14-14z', dark)
    : path('M0 26a14 14 0 0 1 14-14H106a14 14 0 0 1 14 14V58Q60 96 0 58z', dark) + coin(60, 78, 24))

const step = (icon: GlyphName, x: number) =>
  disc(x, 100, 72, red) + glyph(icon, x - 42, 58, 84, { ink: white, weight: 1.7 })
const next = (x: number) => stroke(`M${x} 100h60M${x + 38} 78l22 22-22 22`, bark, 7)

const fold = (chevron: string) => svg(64, 64, stroke(chevron, bark, 6))

/** The files of an activity whose pictures the company can change; the words stand beside them. */
export const remote: Pictures = {
  'app/img/home/banner_red_packet.png': banner({
    ground: '#FDECE8',
    wave: '#FBC8BF',
    accent: '#C4331F',
    title: '糖小帆红包雨',
    below: '患者用上新血糖仪，您得红包',
    call: '我的红包',
    picture: at(800, 40, 1.1, packet(200)) + coin(960, 90, 34),
  }),
  'app/img/activity/new-device/new_device_bg_01.jpg': svg(
    750,
    340,
    box(0, 0, 750, 340, 0, ground)
      + disc(375, 340, 300, '#D8434B')
      + at(225, 50, 0.8, glucoseMeter())
      + at(84, 120, 1, packet(200))
      + at(552, 150, 1, packet(345))
      + coin(146, 56, 24)
      + coin(620, 50, 34)
      + coin(690, 120, 20),
  ),
  'app/img/activity/new-device/new_device_bg_02.jpg': svg(
    690,
    200,
    box(0, 0, 690, 200, 0, cream)
      + step('qr-code', 115)
      + next(200)
      + step('meter', 345)
      + next(430)
      + step('gift', 575),
  ),
  'app/img/activity/new-device/new_device_rule_fold_down.png': fold('M16 24l16 16 16-16'),
  'app/img/activity/new-device/new_device_rule_fold_up.png': fold('M16 40l16-16 16 16'),
  'app/img/activity/new-device/new_device_bg_03.jpg': svg(
    690,
    200,
    box(0, 0, 690, 200, 0, cream)
      + at(285, 22, 1, packet())
      + [90, 190, 500, 600].map((x, place) => coin(x, place % 2 ? 70 : 120, 34)).join(''),
  ),
  'app/img/activity/new-device/new_device_bg_04.jpg': svg(
    690,
    260,
    box(0, 0, 690, 260, 0, cream)
      + at(110, 40, 0.92, bust({ hair: 'bob', coat: true, top: '#7DAEDB' }))
      + at(360, 40, 0.92, bust({ hair: 'short', hairColour: '#B9B5AC', glasses: true }))
      + glyph('heart', 312, 36, 66, { ink: red, weight: 1.7, fill: '#FBC8BF' }),
  ),
  'app/img/activity/new-device/red_packet.png': svg(120, 162, packet()),
  'app/img/activity/new-device/red_packet_active_200.png': svg(120, 162, packet(200)),
  'app/img/activity/new-device/red_packet_active_345.png': svg(120, 162, packet(345)),
  'app/img/activity/new-device/video_join.jpg': svg(
    750,
    425,
    box(0, 0, 750, 425, 0, '#FBDAD8')
      + disc(375, 240, 190, cream)
      + glyph('qr-code', 120, 120, 180, { ink: bark, weight: 1.5 })
      + at(430, 60, 0.82, glucoseMeter()),
  ),
  'app/img/activity/new-device/video_bind.jpg': svg(
    750,
    425,
    box(0, 0, 750, 425, 0, '#FBDAD8')
      + disc(375, 240, 190, cream)
      + at(170, 60, 0.82, glucoseMeter('on'))
      + glyph('link', 470, 130, 150, { ink: bark, weight: 1.6 }),
  ),
}
