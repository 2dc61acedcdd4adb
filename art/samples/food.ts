/*
 * Returns SVG markup strings for food and drink, each a whole picture on the field of 400.
 * Packages, bowls and glasses are drawn from their own corner and then moved and scaled with at,
 * while loose food is drawn straight in the coordinates of the field. Small helpers make the parts
 * that recur, such as crumbs, nuts and the filled glass. Layers are painted in the order in which
 * they are joined, so shadows, rims and labels depend on that order.
 */
import { at, box, colour, disc, glyph, path, stroke, turned } from '../draw.ts'
import { bowl, edge, lettering, paint, pouch } from './palette.ts'

const { theme, deep, leaf, tint, white, line } = colour
const { gold, honey, cream, coral, blush, bark, crust, dough } = paint

/**
 * Places are x and y pairs of centres, painted in their order; an empty list adds nothing to the
 * picture.
 */
const dots = (places: readonly (readonly [number, number])[], radius: number, fill: string) =>
  places.map(([x, y]) => disc(x, y, radius, fill)).join('')
/**
 * The radii are half the size: an rx of 104 about 110 spans 6 to 214, just inside a bowl 220 wide.
 * What is passed as more goes into the tag as it stands, so it must be finished attributes.
 */
const ellipse = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`

/** Things to eat, each on a field of 400, standing on the line at 336. */
export const oats = () =>
  at(
    46,
    70,
    1.06,
    pouch(gold, deep, glyph('ear', 47, 52, 96, { ink: white, weight: 1.5 }) + lettering(95, 204, '燕麦', white)),
  )
  + at(
    208,
    242,
    0.72,
    bowl(
      ellipse(110, 16, 104, 30, cream)
        + dots(
          [
            [50, 8],
            [84, 0],
            [120, 6],
            [156, 2],
            [104, 16],
            [176, 12],
          ],
          11,
          dough,
        ),
    ),
  )

/**
 * Thirteen strands, 14 wide and 16 apart, run from 104 to 296 with a gap of 2 between them. The
 * remainder makes the tops uneven without chance, so the picture stays the same: the first four
 * begin at 60, 67, 62 and 69. The paper band follows the strands because it has to cover them.
 */
export const noodles = () =>
  Array.from({ length: 13 }, (_, index) =>
    stroke(`M${104 + index * 16} ${60 + ((index * 7) % 12)}V336`, index % 2 ? crust : dough, 14),
  ).join('')
  + box(84, 146, 232, 112, 14, white, edge)
  + lettering(200, 220, '荞麦面', deep, 52)

/**
 * The stack is painted from the bottom up, 318 to 250, so each biscuit covers the one below. Every
 * biscuit is a dark ellipse with a light one 8 higher, which leaves a dark rim showing. The last
 * crumbs belong to the top biscuit, whose light face is centred at 242, and must move with it.
 */
export const biscuits = () =>
  at(
    50,
    76,
    1.04,
    pouch(
      theme,
      deep,
      disc(95, 106, 48, dough)
        + dots(
          [
            [78, 92],
            [108, 90],
            [94, 118],
            [116, 116],
            [74, 118],
          ],
          6,
          bark,
        )
        + lettering(95, 208, '无糖', white),
    ),
  )
  + [318, 284, 250].map((y) => ellipse(292, y, 66, 22, crust) + ellipse(292, y - 8, 66, 22, dough)).join('')
  + dots(
    [
      [262, 240],
      [290, 236],
      [318, 242],
      [304, 250],
      [276, 250],
    ],
    5,
    bark,
  )

/**
 * The point x, y lies within the nut, with the tip 38 above and the base 32 below, and it is also
 * the pivot. A different lean therefore turns the almond on the spot.
 */
const almond = (x: number, y: number, lean: number) =>
  turned(
    lean,
    x,
    y,
    path(
      `M${x} ${y - 38}C${x + 34} ${y - 4} ${x + 22} ${y + 32} ${x} ${y + 32}S${x - 34} ${y - 4} ${x} ${y - 38}z`,
      crust,
    ) + stroke(`M${x} ${y - 18}v34`, bark, 4),
  )
/**
 * The seams stay inside the radius of 40: the middle one runs 38 up and down, and the side ones
 * mirror each other.
 */
const walnut = (x: number, y: number) =>
  disc(x, y, 40, dough)
  + stroke(`M${x} ${y - 38}v76M${x - 24} ${y - 16}q14 8 10 32M${x + 24} ${y - 16}q-14 8-10 32`, bark, 5)
/**
 * The bowl paints its contents first and its own front over them, so only what rises above the
 * rim, at 14, is seen in full. Walnuts centred near 0 therefore show a little more than their
 * upper half. The single almond outside uses coordinates of the field, not of the bowl.
 */
export const nuts = () =>
  at(
    70,
    200,
    1.18,
    bowl(
      walnut(58, 0)
        + almond(112, -24, -16)
        + walnut(160, -2)
        + almond(108, 8, 60)
        + almond(30, 6, -50)
        + almond(194, 4, 40),
      theme,
      '',
    ),
  ) + at(0, 0, 1, almond(330, 306, 80))

/**
 * A glass 92 wide and 141 high from its own corner. The drink begins 34 below the rim, so the
 * glass looks not quite full. Placed at 196 and scaled by 0.98, it ends at about 334, close to the
 * line.
 */
const glass = (fill: string) =>
  path('M0 0H92L82 130a12 12 0 0 1-12 11H22a12 12 0 0 1-12-11z', white, edge)
  + path('M5 34H87L79 128a9 9 0 0 1-9 8H22a9 9 0 0 1-9-8z', fill)
/**
 * The lid spans 60 to 258, 10 beyond the tin on both sides, and the glass begins at 268, so the
 * two stand clear of each other.
 */
export const milkPowder = () =>
  box(70, 92, 178, 244, 22, paint.sky)
  + path('M70 156H248V284H70z', white)
  + lettering(159, 216, '奶粉', '#3376B5', 54)
  + glyph('shield', 140, 230, 40, { ink: '#3376B5', weight: 1.9 })
  + box(60, 72, 198, 42, 16, gold)
  + at(268, 196, 0.98, glass('#FBF8EF'))

/**
 * The first path is the whole carton and the second paints its sloping top again in green. Both
 * hold the same four corners, so a change to the roof has to be made in each.
 */
export const milk = () =>
  path('M92 128L124 72H212L244 128V336H92z', white, edge)
  + path('M92 128L124 72H212L244 128z', theme)
  + box(92, 196, 152, 92, 0, tint)
  + lettering(168, 260, '牛奶')
  + at(262, 196, 0.98, glass('#FBF8EF'))

export const soyMilk = () =>
  at(50, 76, 1.04, pouch(dough, bark, lettering(95, 150, '豆浆', white, 52))) + at(262, 196, 0.98, glass(cream))

/** Half vegetables, a quarter grain, a quarter protein: how the app's plans lay a plate. */
export const plate = () =>
  disc(200, 204, 148, white, edge)
  + disc(200, 204, 116, paint.shade)
  + path('M200 204V100a104 104 0 0 0 0 208z', leaf)
  + [
    [150, 150],
    [128, 200],
    [154, 250],
    [172, 196],
  ]
    .map(([x = 0, y = 0]) => disc(x, y, 25, theme) + disc(x - 8, y - 8, 9, '#8FD084'))
    .join('')
  + path('M206 198V100a104 104 0 0 1 104 98z', cream)
  + dots(
    [
      [232, 136],
      [262, 150],
      [236, 170],
      [276, 180],
      [250, 184],
    ],
    8,
    dough,
  )
  + path('M206 210H310a104 104 0 0 1-104 98z', blush)
  + path('M222 228q46-16 62 6q-10 44-52 46q-20-20-10-52z', '#E9767C')
  + stroke('M238 244q14 6 26 0M236 262q10 4 18 0', white, 5)

/**
 * The gold fruit goes first because the red one stands in front of it. The highlight is a curve
 * without a fill, drawn by its stroke alone.
 */
export const fruit = () =>
  disc(266, 262, 74, gold)
  + stroke('M266 204q4-14 16-18', deep, 7)
  + path('M282 190q26-20 44-4q-22 18-44 4z', theme)
  + path('M150 148q-28-18-58 0c-36 22-34 96 2 150q24 38 58 24 34 14 58-24c36-54 38-128 2-150q-32-18-62 0z', coral)
  + stroke('M150 150q0-38 22-54', bark, 9)
  + path('M166 118q34-34 66-14q-28 32-66 14z', theme)
  + path('M108 186q-14 30 0 64', 'none', `stroke="${blush}" stroke-width="12"`)

/**
 * The stalk lies under the florets and the pale dots on top of them. Every row gives x, y and
 * radius, so the defaults of 0 never come into play; they only settle the type of the items.
 */
export const vegetables = () =>
  path('M118 210h54l-8 126h-38z', '#8FD084')
  + [
    [94, 182, 44],
    [196, 182, 44],
    [146, 140, 56],
    [146, 196, 40],
  ]
    .map(([x = 0, y = 0, r = 0]) => disc(x, y, r, theme))
    .join('')
  + dots(
    [
      [122, 122],
      [164, 118],
      [84, 172],
      [196, 170],
      [144, 160],
    ],
    10,
    '#8FD084',
  )
  + disc(282, 276, 62, coral)
  + path('M282 232l12-20 6 18 22-2-16 18-24 4-24-4-16-18 22 2 6-18z', deep)

/**
 * The tie, 12 thick about 120, covers the lower edge of the gathered top at 122, where it meets
 * the sack.
 */
export const grains = () =>
  path('M84 118Q200 92 316 118Q344 232 316 318a20 20 0 0 1-20 18H104a20 20 0 0 1-20-18Q56 232 84 118z', dough)
  + path('M96 64H304L286 122H114z', crust)
  + stroke('M108 120H292', coral, 12)
  + disc(200, 222, 68, cream)
  + glyph('ear', 148, 168, 104, { ink: bark, weight: 1.5, fill: honey })

/**
 * The handle is painted before the cup, whose side at 276 hides both ends of it, at 268 and 264.
 * The three wisps of steam are one shape repeated every 38, with the middle one above the centre
 * of the cup at 178.
 */
export const tea = () =>
  stroke('M268 222h26a34 34 0 0 1 0 74h-30', line, 16)
  + at(80, 196, 1, path('M0 0H196V80a60 60 0 0 1-60 60H60A60 60 0 0 1 0 80z', white, edge))
  + path('M80 196H276V214H80z', '#C9DDA0')
  + stroke('M140 160q-16-22 0-42t0-42M178 160q-16-22 0-42t0-42M216 160q-16-22 0-42t0-42', leaf, 9)
  + path('M150 280q26-48 60-30q-14 46-60 30z', theme)

/**
 * The yolk must follow the white, which would otherwise hide it.
 */
export const egg = () =>
  path('M128 150c44 0 76 78 76 122a76 64 0 0 1-152 0c0-44 32-122 76-122z', '#F2D3B2')
  + path('M262 200c60-16 104 26 96 78s-70 70-122 52-64-44-50-76 34-40 76-54z', white, edge)
  + disc(266, 270, 36, gold)

/**
 * The bottle starts at 92 and the cap ends at 96, so no gap shows between them. The label has
 * square corners and the full width of the bottle, 132 to 268, and so seems to run round it.
 */
export const oil = () =>
  box(168, 56, 64, 40, 10, deep)
  + path('M176 92h48v40q44 20 44 66v120a18 18 0 0 1-18 18H150a18 18 0 0 1-18-18V198q0-46 44-66z', '#C9C24A')
  + box(132, 210, 136, 84, 0, cream)
  + glyph('drop', 172, 222, 56, { ink: deep, fill: leaf, weight: 1.6 })

/**
 * The darker back starts with the same curve as the body. If one curve changes, the other must
 * too, or the back no longer follows the outline.
 */
export const fish = () =>
  path('M60 226q90-110 214-30l66-46q-14 60 0 128l-66-46q-124 84-214-6z', paint.sky)
  + path('M60 226q90-110 214-30l10 30H60z', paint.navy)
  + disc(116, 214, 10, white)
  + stroke('M160 196q16 30 0 62M204 200q10 26 0 52', white, 6)
