/*
 * Draws the sign-in advert as one 900 by 1120 picture, by joining fragments of SVG markup in
 * painting order. The white panel has to come before the week, as later fragments cover earlier
 * ones. The export maps the picture's path to its drawing.
 */
import { box, coin, colour, disc, path, stroke, svg, text, type Pictures } from '../draw.ts'

const { white } = colour
const [warm, dark, gold] = ['#E8542F', '#8A2A12', '#FFD27A']

/** Seven days in a row, the last one with a gift. */
const week = () =>
  Array.from({ length: 7 }, (_, day) => {
    // Four days stand in the upper row and three in the lower, which starts 100 further right so
    // that both centre on 450. Day 3 lands at 750, 500 and day 4 at 250, 690.
    const [x, y] = day < 4 ? [150 + day * 200, 500] : [250 + (day - 4) * 200, 690]
    const isLast = day === 6
    return (
      box(x - 78, y - 78, 156, 172, 28, isLast ? gold : '#FFF4E4')
      + (isLast
        ? box(x - 40, y - 20, 80, 60, 8, warm)
          + box(x - 48, y - 34, 96, 24, 6, '#C93F1E')
          + box(x - 8, y - 34, 16, 74, 0, white)
          + stroke(`M${x} ${y - 36}c-34-34-52-6 0 0c52-6 34-34 0 0`, '#C93F1E', 8)
        : coin(x, y - 4, 38))
      + text(x, y + 76, `第${day + 1}天`, { size: 30, fill: dark, weight: isLast ? 'bold' : 'normal' })
    )
  }).join('')

/** The day's advert, which opens over the home tab. */
export const remote: Pictures = {
  'app/img/home/advert_sign.png': svg(
    900,
    1120,
    box(0, 60, 900, 1060, 56, warm)
      + disc(110, 250, 170, white, 'opacity="0.08"')
      + disc(840, 330, 240, white, 'opacity="0.08"')
      + path('M0 900Q230 820 470 900T900 870V1064a56 56 0 0 1-56 56H56a56 56 0 0 1-56-56z', '#C93F1E', 'opacity="0.55"')
      + text(450, 210, '每日签到', { size: 108, fill: white, weight: 'bold' })
      + text(450, 300, '连签 7 天，领 100 禾点', { size: 48, fill: gold, weight: 'bold' })
      + box(44, 372, 812, 450, 44, white)
      + week()
      + box(200, 890, 500, 140, 70, gold)
      + text(450, 980, '马上签到', { size: 60, fill: dark, weight: 'bold' }),
  ),
}
