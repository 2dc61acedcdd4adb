/*
 * Draws the banner and the share picture of the invitation activity from the same group of friends
 * and the same coupon. In the banner a clip path cuts the friends off along the lower half of the
 * disc, so its arc has to keep the disc's centre 540, 220 and radius 176.
 */
import { at, box, coin, colour, disc, glyph, path, stroke, svg, type Pictures } from '../draw.ts'
import { bust } from '../people.ts'

const { white, leaf, tint } = colour
const red = '#D8432E'
const gold = '#FFD573'

/**
 * Here size is a scale and not a width: 0.9 makes the coupon 135 wide.
 */
const coupon = (x: number, y: number, size: number) =>
  at(
    x,
    y,
    size,
    path('M0 0H150V34a12 12 0 0 0 0 24V92H0V58a12 12 0 0 0 0-24z', '#FFF1CC')
      + glyph('yuan', 16, 16, 60, { ink: red, weight: 2.2 })
      + stroke('M92 34h36M92 58h24', red, 8),
  )

/**
 * Offsets are multiplied by size too, so the group keeps its shape. The middle friend is a fifth
 * larger and comes last, in front of the others.
 */
const friends = (size: number) =>
  at(0, 48 * size, size, bust({ hair: 'parted', top: '#7DAEDB' }))
  + at(240 * size, 48 * size, size, bust({ hair: 'bun', top: '#F0A94B' }))
  + at(100 * size, 0, size * 1.2, bust({ hair: 'bob', top: colour.deep }))

/** The activity in which users invite friends into the app. */
export const remote: Pictures = {
  'app/img/activity/invite/banner.png': svg(
    750,
    420,
    disc(540, 220, 176, '#E95648')
      + '<clipPath id="plate"><path d="M364 0H750V220H716a176 176 0 0 1-352 0z"/></clipPath>'
      + `<g clip-path="url(#plate)">${at(372, 190, 1, friends(0.73))}</g>`
      + coupon(386, 66, 0.9)
      + coin(656, 110, 38)
      + coin(712, 176, 26)
      + glyph('gift', 538, 92, 76, { ink: gold, weight: 1.7 }),
  ),
  'app/img/activity/invite/share.jpg': svg(
    500,
    400,
    box(0, 0, 500, 400, 0, tint)
      + disc(250, 230, 200, leaf)
      + at(76, 164, 1, friends(0.82))
      + coupon(60, 40, 1)
      + glyph('gift', 320, 36, 110, { ink: red, weight: 1.6, fill: white }),
  ),
}
