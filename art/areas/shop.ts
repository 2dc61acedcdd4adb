import { box, colour, svg, text, type Pictures } from '../draw.ts'
import { at, disc } from '../draw.ts'
import { strips } from '../samples/devices.ts'

/** A dated campaign of the shop. */
export const remote: Pictures = {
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
