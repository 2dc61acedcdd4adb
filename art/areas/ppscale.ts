/*
 * Draws the body scale, its mark for a finished binding and the numbered pictures of how to use
 * it. The scale and a foot are drawn once in their own coordinates, then placed, shrunk or
 * mirrored in the steps. The steps are built while the module loads, so the helpers they call have
 * to be defined above them. Their order in the list gives the file names.
 */
import { at, box, colour, disc, glyph, path, stroke, svg, text, turned, type Pictures } from '../draw.ts'
import { pinch, scene } from '../hands.ts'
import { casing, phone } from '../props.ts'

const { theme, deep, white, line, grey, skin, skinLine, leaf, ink } = colour

/** The scale from above, 340 in the square: a number window and a metal field at each corner. */
const scale = (value = '') =>
  box(0, 0, 340, 340, 54, white, casing)
  + box(104, 34, 132, 66, 14, '#3C443E')
  + text(170, 84, value, { size: 46, weight: 'bold', fill: '#DCEAD7' })
  + [
    [30, 128],
    [196, 128],
    [30, 222],
    [196, 222],
  ]
    .map(([x = 0, y = 0]) => box(x, y, 114, 78, 26, '#E4E2DB'))
    .join('')

/** A bare foot from above, 96 wide and 210 high. */
const foot = () =>
  path(
    'M18 60C18 20 84 18 86 66C88 110 74 120 76 156C78 196 66 210 50 210C30 210 24 192 26 160C28 120 18 100 18 60z',
    skin,
  )
  + disc(30, 22, 17, skin)
  + disc(54, 14, 12, skin)
  + disc(72, 20, 10, skin)
  + disc(86, 32, 9, skin)
  + stroke('M36 178c8 10 22 10 30 0', skinLine, 4)

/**
 * The negative scale flips the foot to the left of its origin, so a caller gives the place of its
 * right edge. The factor 0.98 is already inside, which is why standing() places this foot at scale
 * 1 and the plain one at 0.98.
 */
const mirroredFoot = () => `<g transform="scale(-0.98 0.98)">${foot()}</g>`

/**
 * The feet stand 42 in from either side of the 340 wide scale: the left one starts at 42, the
 * mirrored one ends at 298.
 */
const standing = (value: string) => scale(value) + at(42, 112, 0.98, foot()) + at(298, 112, 1, mirroredFoot())

const battery = () =>
  box(0, 14, 150, 56, 12, theme) + box(150, 28, 12, 28, 4, grey) + text(34, 55, '+', { size: 40, fill: white })

/**
 * Position decides the name: the first entry becomes use_1 and the sixth use_6, so a step put in
 * between renames those after it.
 */
const steps = [
  // The back of the scale; one battery lies in it, the other one comes.
  at(60, 40, 0.95, box(0, 0, 340, 340, 54, '#E4E2DB', casing) + box(60, 90, 220, 160, 20, white, casing))
    + at(142, 196, 0.95, battery())
    + at(400, 40, 0.95, battery())
    + at(548, 66, 0.85, turned(-10, 0, 0, pinch()))
    + stroke('M380 100Q330 110 300 146M304 108l-8 42 42 -4', deep, 12),
  path('M20 390L140 210H550L670 390z', leaf)
    + stroke('M276 210L238 390M414 210L452 390M84 294H606', white, 6)
    + at(225, 40, 0.72, scale())
    + at(520, 50, 1, disc(50, 50, 50, theme) + stroke('M28 52l16 16 30-34', white, 11)),
  at(90, 30, 0.82, phone('', '', ''))
    + glyph('bluetooth', 148, 126, 70, { ink: deep, weight: 2 })
    + turned(90, 335, 200, glyph('wifi', 285, 150, 100, { ink: theme, weight: 2 }))
    + at(410, 90, 0.66, scale('0.0')),
  at(60, 36, 0.96, scale())
    + at(100, 144, 0.94, foot())
    + at(590, 130, 0.96, mirroredFoot())
    + stroke('M476 230h-90M414 204l-28 26 28 26', deep, 12),
  at(70, 36, 0.96, standing('61.5')) + at(460, 30, 0.82, phone('61.5', '', 'kg')),
  at(125, 30, 1, box(0, 0, 440, 340, 28, white, casing))
    + [0, 1, 2]
      .map((row) => {
        // Baselines fall at 104, 208 and 312. The dividing lines at 142 and 246 lie 38 below the
        // first two, so a new row distance needs new lines too.
        const y = 104 + row * 104
        return (
          glyph('weight', 150, y - 46, 64, { ink: deep })
          + text(236, y, ['61.5', '61.9', '62.4'][row] ?? '', { size: 50, weight: 'bold', anchor: 'start' })
          + text(540, y, ['22.1%', '22.4%', '22.6%'][row] ?? '', { size: 40, anchor: 'end', fill: ink })
        )
      })
      .join('')
    + stroke('M150 142H540M150 246H540', line, 3),
]

export const remote: Pictures = {
  'app/img/ppscale/scale.png': svg(400, 400, at(30, 30, 1, scale('0.0'))),
  'app/img/ppscale/bound.png': svg(160, 160, disc(80, 80, 76, theme) + stroke('M46 82l24 24 46-50', white, 14)),
  ...Object.fromEntries(steps.map((step, index) => [`app/img/ppscale/use_${index + 1}.png`, scene(step)])),
}
