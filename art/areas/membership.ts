import { at, box, colour, disc, glyph, type GlyphName, spot, stroke, svg, text, type Pictures } from '../draw.ts'
import { press } from '../hands.ts'
import { banner } from './home.ts'

const { theme, deep, tint, white, ink, ground, line } = colour

const benefits: Record<string, GlyphName> = {
  report: 'report',
  remind: 'bell',
  family: 'team',
  counselor: 'headset',
  storage: 'shield',
}

/** One step, with the part of the phone's screen that it is about. */
const step = (number: number, title: string, about: string, screen: string) =>
  svg(
    750,
    440,
    box(0, 0, 750, 440, 0, tint)
      + disc(86, 120, 38, theme)
      + text(86, 136, String(number), { size: 44, weight: 'bold', fill: white })
      + text(48, 224, title, { size: 42, weight: 'bold', fill: deep, anchor: 'start' })
      + text(48, 278, about, { size: 28, fill: colour.text, anchor: 'start' })
      + at(430, 40, 1, box(0, 0, 270, 460, 36, ink) + box(12, 12, 246, 460, 26, ground) + screen),
  )

const bar = (title: string) =>
  box(12, 12, 246, 76, 24, theme)
  + box(12, 50, 246, 38, 0, theme)
  + text(135, 64, title, { size: 26, weight: 'bold', fill: white })
const card = (y: number, height: number, body = '') => at(28, y, 1, box(0, 0, 214, height, 16, white) + body)
const finger = (x: number, y: number) => at(x, y, 0.5, press())

export const remote: Pictures = {
  ...Object.fromEntries(
    Object.entries(benefits).map(([name, icon]) => [`app/img/quorvel_plus/benefit_${name}.png`, spot(icon, 'amber')]),
  ),
  'app/img/home/banner_plus.png': banner({
    ground: '#FBF3E2',
    wave: '#EFD9A8',
    accent: '#7A5200',
    title: '沃岚PLUS会员',
    below: '血糖周报、异常提醒、优先咨询',
    call: '看看权益',
    picture: at(780, 44, 1, disc(96, 96, 96, '#F7B637') + glyph('crown', 26, 22, 140, { ink: white, weight: 1.6 })),
  }),
  'app/img/quorvel_plus/introduce_1.png': step(
    1,
    '打开“我的”',
    '点头像下的沃岚PLUS会员',
    bar('我的')
      + card(104, 130, disc(48, 50, 30, '#D3ECCE') + stroke('M96 50h80', line, 12))
      + text(122, 214, '沃岚PLUS会员', { size: 22, fill: deep, weight: 'bold' })
      + finger(196, 214),
  ),
  'app/img/quorvel_plus/introduce_2.png': step(
    2,
    '选择会员并开通',
    '勾选协议，点“立即开通”',
    bar('沃岚PLUS会员')
      + [0, 1]
        .map((place) => at(28 + place * 112, 108, 1, box(0, 0, 102, 120, 14, place ? '#FFE4BF' : '#ECAD6A')))
        .join('')
      + text(79, 178, '年卡', { size: 26, weight: 'bold' })
      + text(191, 178, '季卡', { size: 26, weight: 'bold' })
      + box(28, 270, 214, 60, 30, deep)
      + text(135, 309, '立即开通', { size: 26, weight: 'bold', fill: white })
      + finger(196, 310),
  ),
  'app/img/quorvel_plus/introduce_3.png': step(
    1,
    '首页点“录入血糖”',
    '没有联网血糖仪也能记录',
    bar('首页')
      + card(
        104,
        150,
        text(107, 80, '6.2', { size: 64, weight: 'bold', fill: deep }) + text(107, 122, 'mmol/L', { size: 22 }),
      )
      + box(28, 276, 214, 60, 30, deep)
      + text(135, 315, '录入血糖', { size: 26, weight: 'bold', fill: white })
      + finger(196, 316),
  ),
  'app/img/quorvel_plus/introduce_4.png': step(
    2,
    '选择测量时段',
    '餐前、餐后分开看更清楚',
    bar('录入血糖')
      + ['早餐前', '早餐后', '午餐前', '午餐后', '晚餐前', '晚餐后']
        .map((name, place) => {
          const [x, y] = [28 + (place % 2) * 112, 108 + Math.floor(place / 2) * 76]
          return (
            box(x, y, 102, 60, 30, place < 5 ? white : theme)
            + text(x + 51, y + 39, name, { size: 24, fill: place < 5 ? ink : white })
          )
        })
        .join('')
      + finger(222, 310),
  ),
  'app/img/quorvel_plus/introduce_5.png': step(
    3,
    '输入血糖值',
    '照血糖仪上的数字填写',
    bar('录入血糖')
      + card(108, 120, text(107, 78, '6.2', { size: 68, weight: 'bold', fill: deep }))
      + [1, 2, 3, 4, 5, 6]
        .map((digit, place) => {
          const [x, y] = [28 + (place % 3) * 74, 250 + Math.floor(place / 3) * 66]
          return box(x, y, 66, 56, 10, white) + text(x + 33, y + 38, String(digit), { size: 28 })
        })
        .join('')
      + finger(190, 330),
  ),
  'app/img/quorvel_plus/introduce_6.png': step(
    4,
    '点“保存”',
    '咨询师马上就能看到',
    bar('录入血糖')
      + card(108, 120, text(107, 78, '6.2', { size: 68, weight: 'bold', fill: deep }))
      + box(28, 262, 214, 60, 30, deep)
      + text(135, 301, '保存', { size: 26, weight: 'bold', fill: white })
      + finger(196, 302),
  ),
}
