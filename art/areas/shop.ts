/*
 * Draws a coupon card and a sale poster for the shop. The coupon's two notches are not cut out:
 * they are discs in the colour of the ground, laid over the card at x 190, where its red part
 * ends. If the ground changes colour, both discs have to change with it.
 */
import { at, box, colour, disc, glyph, path, svg, text, type Pictures } from '../draw.ts'
import { strips } from '../samples/devices.ts'

export const remote: Pictures = {
  'app/img/shop/coupon_card.png': svg(
    500,
    400,
    box(0, 0, 500, 400, 0, '#FDECE8')
      + box(50, 90, 400, 220, 28, colour.white)
      + path('M50 118a28 28 0 0 1 28-28H190V310H78a28 28 0 0 1-28-28z', '#C4331F')
      + disc(190, 90, 18, '#FDECE8')
      + disc(190, 310, 18, '#FDECE8')
      + glyph('yuan', 64, 144, 112, { ink: colour.white, weight: 2.2 })
      + glyph('gift', 262, 142, 116, { ink: '#C4331F', weight: 1.6, fill: '#FFE4A3' }),
  ),
  /** A dated campaign of the shop. */
  'app/img/shop/anniversary.png': svg(
    600,
    760,
    box(0, 0, 600, 760, 40, '#E9483D')
      + disc(300, 420, 230, '#F7B637')
      + at(100, 220, 1, strips())
      + text(300, 120, '周年庆', { size: 84, fill: colour.white, weight: 'bold' })
      + text(300, 180, '血糖试纸限时抢购', { size: 38, fill: colour.white })
      + box(150, 650, 300, 76, 38, colour.white)
      + text(300, 702, '去抢购', { size: 40, fill: '#C4331F', weight: 'bold' }),
  ),
}
