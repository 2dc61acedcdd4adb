/*
 * Draws the pictures of the activity in which friends collect sign-ins: banners, share cards and
 * the pictures for reaching the goal. They are put together from the same few parts, namely the
 * prize, a calendar, confetti and two busts. The parts are drawn in their own coordinates and
 * shrunk where they are placed. The calendar's count tells the state: 5 or 6 ticks while sign-ins
 * are still being collected, 8 when the calendar is full.
 */
import { at, box, coin, colour, disc, glyph, path, stroke, svg, turned, type Pictures } from '../draw.ts'
import { bust } from '../people.ts'
import { glucoseMeter, lancets, manyStrips, strips } from '../samples/devices.ts'

const { white, red, theme } = colour
/**
 * Sun fills the whole ground of the share and success pictures. The lighter tone makes the large
 * disc on it, and the banners have that disc without a ground.
 */
const sun = '#FDC835'
const light = '#FFE08A'
const orange = '#F08A1D'
const brown = '#7A4B00'

/** The prize for the sign-ins, 400 by 400. */
const kit = () => at(-48, 60, 0.72, strips()) + at(206, 132, 0.62, lancets()) + at(46, 10, 0.94, glucoseMeter())

/** A calendar with so many days ticked, 200 by 210. */
const calendar = (ticked: number) =>
  box(0, 20, 200, 190, 20, white, `stroke="${brown}" stroke-width="5"`)
  + path('M0 76V40a20 20 0 0 1 20-20H180a20 20 0 0 1 20 20V76z', orange)
  + stroke('M56 6v34M144 6v34', brown, 10)
  + Array.from({ length: 8 }, (_, index) => {
    // The eight days lie in two rows of four. Index 5 gives column 1 and row 1, so x is 37 + 42 =
    // 79 and y is 112 + 54 = 166.
    const [x, y] = [37 + (index % 4) * 42, 112 + Math.floor(index / 4) * 54]
    // Ticks fill from the first day on: a count of 6 marks the upper row and two days below. A
    // count above 8 looks the same as 8, as there are no more cells.
    return index < ticked
      ? disc(x, y, 17, theme) + glyph('check', x - 12, y - 12, 24, { ink: white, weight: 3 })
      : disc(x, y, 15, '#EFEDE7')
  }).join('')

/**
 * A scrap turns about its own upper left corner, the same x and y that place it, so changing its
 * angle leaves that corner where it is.
 */
const paper = (...pieces: [x: number, y: number, angle: number, fill: string][]) =>
  pieces.map(([x, y, angle, fill]) => turned(angle, x, y, box(x, y, 26, 10, 5, fill))).join('')

/**
 * The second bust's offset is multiplied by the scale too, so the pair keeps its overlap at any
 * size: at 0.82 it moves by 123 and 16.4. In help_banner a clip path cuts the pair along the lower
 * half of the disc but leaves it open above, so the heads may rise over the disc's edge.
 */
const friends = (scale: number) =>
  at(0, 0, scale, bust({ hair: 'bob', top: red }))
  + at(150 * scale, 20 * scale, scale, bust({ hair: 'parted', top: '#7DAEDB', glasses: true }))

/** Friends help each other to collect sign-ins for a glucose meter. */
export const remote: Pictures = {
  'app/img/activity/sign_fission/product.png': svg(
    500,
    500,
    box(0, 0, 500, 500, 0, '#FFF6DC') + disc(250, 250, 200, white) + at(50, 44, 1, kit()),
  ),
  'app/img/activity/sign_fission/banner.png': svg(
    750,
    300,
    disc(590, 150, 148, light)
      + paper([440, 40, 20, red], [712, 44, -30, theme], [424, 240, -20, theme], [706, 250, 30, orange])
      + at(490, 42, 1, calendar(6)),
  ),
  'app/img/activity/sign_fission/help_banner.png': svg(
    750,
    300,
    disc(590, 150, 148, light)
      + '<clipPath id="plate"><path d="M442 0H738V150a148 148 0 0 1-296 0z"/></clipPath>'
      + `<g clip-path="url(#plate)">${at(430, 100, 1, friends(0.82))}</g>`,
  ),
  'app/img/activity/sign_fission/share_help.jpg': svg(
    500,
    400,
    box(0, 0, 500, 400, 0, sun)
      + disc(250, 220, 210, light)
      + at(0, 196, 1, friends(0.85))
      + at(286, 196, 0.52, kit())
      + at(176, 40, 0.7, calendar(5)),
  ),
  'app/img/activity/sign_fission/share_info.jpg': svg(
    500,
    400,
    box(0, 0, 500, 400, 0, sun) + disc(250, 220, 210, light) + at(60, 8, 0.96, kit()) + at(30, 20, 0.5, calendar(8)),
  ),
  'app/img/activity/sign_fission/success.png': svg(
    600,
    260,
    box(0, 0, 600, 260, 0, sun)
      + disc(300, 250, 210, light)
      + paper(
        [90, 70, 20, red],
        [180, 40, -30, theme],
        [470, 50, 40, theme],
        [520, 110, -20, red],
        [70, 170, 50, orange],
      )
      + at(210, 34, 0.92, calendar(8))
      + coin(434, 200, 40)
      + coin(170, 206, 32),
  ),
  'app/img/activity/sign_fission/finish_banner.png': svg(
    750,
    300,
    disc(375, 290, 250, light)
      + paper(
        [130, 80, 20, red],
        [230, 50, -30, theme],
        [560, 60, 40, theme],
        [640, 130, -20, red],
        [90, 200, 50, orange],
      )
      + at(268, 50, 1.08, calendar(8)),
  ),
  'app/img/activity/sign_fission/finish_01.png': svg(
    690,
    320,
    box(0, 0, 690, 320, 24, '#FFF6DC')
      + coin(120, 200, 60)
      + coin(214, 200, 60)
      + coin(167, 120, 72)
      + stroke('M300 160h86M354 128l34 32-34 32', orange, 14)
      + at(420, 50, 0.56, manyStrips())
      + glyph('gift', 560, 178, 100, { ink: red, weight: 1.6, fill: white }),
  ),
  'app/img/activity/sign_fission/finish_02.png': svg(
    690,
    320,
    box(0, 0, 690, 320, 24, '#FFF6DC')
      + at(10, 40, 0.62, strips())
      + at(228, 30, 0.62, glucoseMeter())
      + at(430, 50, 0.58, lancets()),
  ),
}
