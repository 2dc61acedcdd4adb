/*
 * Draws the icons for a pump's records and three tall pages that recommend the pump. The pages
 * share one frame and differ in their body, which is put together from the pump, a chart of the
 * day and a phone. In the chart, twelve bars of 48 make up the width of 576, and the two dots sit
 * over the middle of bars 3 and 6, at 3.5 and 6.5 times 48. A new bar width therefore has to move
 * the dots and the base line too.
 */
import { at, box, colour, disc, path, spot, stroke, svg, text, type Pictures } from '../draw.ts'
import { phone } from '../props.ts'

const { theme, deep, tint, white, leaf, ink, amber, line } = colour

/** The insulin pump with its tube, 360 wide and 250 high. */
const pump = () =>
  stroke('M340 70c90 0 90 210 0 210H120c-70 0-70 90 0 90', '#9AA39C', 8)
  + box(0, 0, 340, 230, 40, white, `stroke="${line}" stroke-width="5"`)
  + box(30, 34, 190, 132, 18, '#3C443E')
  + box(42, 46, 166, 108, 10, '#DCEAD7')
  + text(125, 96, '142.5 U', { size: 36, weight: 'bold' })
  + text(125, 134, '1.20 U/h', { size: 26, fill: colour.text })
  + disc(274, 72, 26, theme)
  + disc(274, 140, 26, '#E4E2DB')
  + stroke('M34 198h176', '#E4E2DB', 10)

/** Basal steps with two boluses over them. */
const day = () =>
  [70, 70, 140, 130, 130, 110, 120, 110, 120, 100, 100, 70]
    .map((height, index) => box(index * 48, 200 - height, 48, height, 0, index % 2 ? theme : '#66BC58'))
    .join('')
  + disc(168, 10, 16, amber)
  + disc(312, 26, 16, amber)
  + stroke('M0 202h576', ink, 4)

/**
 * The body is drawn last and lies over the green hill at the foot, which is how the shop page can
 * set its button there. The heading takes the space down to about y 200, so a body has to start
 * below that.
 */
const page = (title: string, words: string, ground: string, body: string) =>
  svg(
    750,
    900,
    box(0, 0, 750, 900, 0, ground)
      + path('M0 760Q375 880 750 760V900H0z', leaf)
      + text(375, 130, title, { size: 64, weight: 'bold', fill: deep })
      + text(375, 196, words, { size: 32, fill: colour.text })
      + body,
  )

/** What a pump keeps records of. */
export const shipped: Pictures = {
  'vexapump/day_total.png': spot('chart', 'green'),
  'vexapump/big_dosage.png': spot('syringe', 'blue'),
  'vexapump/base_rate.png': spot('pump', 'amber'),
  'vexapump/warning.png': spot('alarm', 'red'),
}

export const remote: Pictures = {
  'app/img/vexapump/recommend_day.png': page(
    '全天平稳输注',
    '24 小时基础率，餐前大剂量',
    tint,
    at(87, 340, 1, day()) + at(230, 600, 0.62, pump()),
  ),
  'app/img/vexapump/recommend_shop.png': page(
    '沃岚胰岛素泵',
    '小巧轻便，操作简单',
    white,
    at(190, 300, 1, pump()) + box(235, 740, 280, 92, 46, deep) + text(375, 799, '去看看', { size: 40, fill: white }),
  ),
  'app/img/vexapump/recommend_phone.png': page(
    '手机随时查看',
    '数据同步，咨询师一起关注',
    tint,
    at(90, 400, 0.9, pump()) + at(470, 300, 1, phone('5.8', '血糖平稳')),
  ),
}
