/*
 * Draws the header of the glucose rewards and five reward pictures. The first reward is a pile of
 * three coins, the others are coupons that differ in amount, paper and ink.
 */
import { at, box, coin, colour, disc, glyph, path, svg, text, type Pictures } from '../draw.ts'
import { drop, meter } from '../props.ts'

const { white } = colour

/**
 * The arcs of radius 16 bend inwards and cut a notch into either side. Amounts above 99 get the
 * smaller type, so ¥100 is set at 58 and ¥50 at 66.
 */
const coupon = (yuan: number, paper: string, ink: string) =>
  svg(
    200,
    200,
    path('M8 44H192V84a16 16 0 0 0 0 32V156H8V116a16 16 0 0 0 0-32z', paper)
      + text(100, 122, `¥${yuan}`, { size: yuan > 99 ? 58 : 66, fill: ink, weight: 'bold' }),
  )

/** The monthly rewards for glucose control. */
export const remote: Pictures = {
  'app/img/glucose_talent/header.png': svg(
    750,
    420,
    box(0, 0, 750, 420, 0, '#B85C00')
      + disc(560, 206, 186, '#D07A17')
      + at(520, 96, 0.62, meter({ value: '6.2', below: 'mmol/L' }))
      + at(668, 230, 1.6, drop())
      + coin(520, 330, 44)
      + glyph('medal', 440, 60, 96, { ink: white, weight: 1.6, fill: '#F7B637' }),
  ),
  'app/img/glucose_talent/reward_1.png': svg(200, 200, coin(66, 130, 46) + coin(138, 130, 46) + coin(102, 74, 60)),
  'app/img/glucose_talent/reward_2.png': coupon(10, '#EAF6E8', '#35792C'),
  'app/img/glucose_talent/reward_3.png': coupon(20, '#E8F1FA', '#2A659F'),
  'app/img/glucose_talent/reward_4.png': coupon(50, '#FEF4E1', '#8F5500'),
  'app/img/glucose_talent/reward_5.png': coupon(100, '#FDECE8', '#C4331F'),
}
