/*
 * Draws the points coin and the award card for signing in. The card's panel starts at y 60, so the
 * medal's disc, which reaches from 6 to 214, stands out above it. The coupon's notches are arcs in
 * its own outline, so the red panel shows through them and they need no colour of their own.
 */
import { at, box, coin, colour, disc, glyph, path, svg, text, type Pictures } from '../draw.ts'

const { white } = colour

/** The points and awards for signing in and for tasks. */
export const remote: Pictures = {
  'app/img/task/points.png': svg(72, 72, coin(36, 36, 34)),
  'app/img/sign/year_award.png': svg(
    600,
    720,
    box(0, 60, 600, 660, 40, '#D8432E')
      + disc(70, 640, 130, '#E95648', 'opacity="0.7"')
      + disc(560, 180, 110, '#E95648', 'opacity="0.7"')
      + disc(300, 110, 104, '#FFD573')
      + glyph('medal', 220, 30, 160, { ink: '#A86400', weight: 1.5, fill: '#FFF1CC' })
      + text(300, 290, '签到达人', { size: 64, fill: white, weight: 'bold' })
      + text(300, 344, '恭喜您达成目标', { size: 34, fill: '#FFE3DE' })
      + path('M60 390H540V456a28 28 0 0 0 0 56V578H60V512a28 28 0 0 0 0-56z', '#FFF6E4')
      + text(200, 514, '¥20', { size: 88, fill: '#C4331F', weight: 'bold' })
      + text(404, 478, '优惠券', { size: 40, fill: '#8A1F12', weight: 'bold' })
      + text(404, 526, '满99元可用', { size: 28, fill: '#8A1F12' })
      + at(150, 616, 1, box(0, 0, 300, 76, 38, '#FFD573'))
      + text(300, 667, '收下奖励', { size: 38, fill: '#8A1F12', weight: 'bold' }),
  ),
}
