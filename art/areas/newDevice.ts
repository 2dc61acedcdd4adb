/*
 * Draws the artwork of the red packet activity: a home banner, page slices 750 wide, packets and
 * two video covers. Small helpers draw one packet, one step or one block of rules, and the
 * exported map places them at fixed coordinates. The cream sheet of the rules runs over several
 * slices, from x 30 to 720 in the fold bar, in new_device_bg_03 and in new_device_bg_04. A change
 * to its edges or colour in one slice has to be made in the others, or the sheet shows a seam.
 */
import { at, box, coin, colour, disc, glyph, path, stroke, svg, text, type GlyphName, type Pictures } from '../draw.ts'
import { glucoseMeter } from '../samples/devices.ts'
import { banner } from './home.ts'

const { white } = colour
const red = '#E9272F'
const dark = '#B5151D'
const gold = '#FFD573'
const cream = '#FFF1CC'
/**
 * The brown of the writing and line icons on the cream and pink grounds.
 */
const bark = '#7A1A10'

/** A red packet, 120 wide and 150 high: closed, or open with its amount. */
const packet = (yuan?: number) =>
  (yuan ? box(14, 0, 92, 90, 10, cream) + text(60, 42, `¥${yuan}`, { size: 30, weight: 'bold', fill: dark }) : '')
  + box(0, yuan ? 52 : 12, 120, yuan ? 98 : 138, 14, red)
  + (yuan
    ? path('M0 66L60 104 120 66V136a14 14 0 0 1-14 14H14a14 14 0 0 1-14-14z', dark)
    : path('M0 26a14 14 0 0 1 14-14H106a14 14 0 0 1 14 14V58Q60 96 0 58z', dark) + coin(60, 78, 24))

/**
 * The caller breaks the lines, as one entry becomes one row, 54 below the last. With top 64, six
 * entries have their baselines at 64 to 334, inside a slice 420 high. A rule that runs on is a
 * second entry that starts with a wide space to line up under the first.
 */
const rows = (lines: readonly string[], top: number) =>
  lines.map((line, row) => text(60, top + row * 54, line, { size: 30, fill: bark, anchor: 'start' })).join('')

/**
 * The y is the middle of the disc, not the top of the step: the icon of 64 starts 32 above it, and
 * the two lines of text sit around it. The discs are 108 high, so the callers' distance of 136
 * leaves 28 between them.
 */
const step = (icon: GlyphName, y: number, title: string, about: string) =>
  disc(126, y, 54, red)
  + glyph(icon, 94, y - 32, 64, { ink: white, weight: 1.8 })
  + text(210, y - 6, title, { size: 36, weight: 'bold', fill: bark, anchor: 'start' })
  + text(210, y + 40, about, { size: 28, fill: bark, anchor: 'start' })

/**
 * Both fold states share this bar, so just the arrow changes between them. The two chevrons fill
 * the same space, x 444 to 476 and y 76 to 92, and nothing jumps when one replaces the other. The
 * sheet is round at the top and square at the bottom, to join the slice below.
 */
const bar = (chevron: string) =>
  svg(
    750,
    110,
    box(0, 0, 750, 110, 0, red)
      + path('M30 110V28a28 28 0 0 1 28-28H692a28 28 0 0 1 28 28V110z', cream)
      + text(345, 98, '活动规则', { size: 36, weight: 'bold', fill: bark })
      + stroke(chevron, bark, 6),
  )

/** Stand in for files that the company draws for this activity: whole pictures, words included. */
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
    640,
    box(0, 0, 750, 640, 0, red)
      + disc(375, 470, 300, '#F2545A')
      + text(375, 190, '糖小帆红包雨', { size: 80, weight: 'bold', fill: gold })
      + text(375, 250, '患者用上新血糖仪，您得红包', { size: 34, fill: white })
      + at(225, 290, 0.8, glucoseMeter())
      + at(84, 330, 1, packet(200))
      + at(552, 370, 1, packet(345))
      + coin(96, 250, 24)
      + coin(676, 80, 34)
      + coin(690, 300, 24),
  ),
  'app/img/activity/new-device/new_device_bg_02.jpg': svg(
    750,
    560,
    box(0, 0, 750, 560, 0, red)
      + box(30, 20, 690, 510, 28, cream)
      + text(375, 88, '三步拿红包', { size: 42, weight: 'bold', fill: dark })
      + step('qr-code', 176, '分享二维码给患者', '患者扫码参与居家管理')
      + step('meter', 312, '患者购买并绑定新血糖仪', '在沃岚商城下单')
      + step('gift', 448, '上传10条血糖数据', '红包到手，可以提现'),
  ),
  'app/img/activity/new-device/new_device_rule_fold_down.png': bar('M444 76l16 16 16-16'),
  'app/img/activity/new-device/new_device_rule_fold_up.png': bar('M444 92l16-16 16 16'),
  'app/img/activity/new-device/new_device_bg_03.jpg': svg(
    750,
    420,
    box(0, 0, 750, 420, 0, red)
      + box(30, 0, 690, 420, 0, cream)
      + rows(
        [
          '1. 患者通过您的二维码加入，并购买新血糖仪。',
          '2. 患者绑定新血糖仪，上传满10条血糖数据，',
          '　 您即可获得红包。',
          '3. 患者退货的订单不计入奖励。',
          '4. 活动结束前产生的订单，仍可获得奖励。',
          '5. 未提现的奖励已转为工作量。',
        ],
        64,
      ),
  ),
  'app/img/activity/new-device/new_device_bg_04.jpg': svg(
    750,
    150,
    box(0, 0, 750, 150, 0, red)
      + path('M30 0H720V32a28 28 0 0 1-28 28H58a28 28 0 0 1-28-28z', cream)
      + text(375, 112, '感谢您对患者的用心陪伴', { size: 30, fill: white }),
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
