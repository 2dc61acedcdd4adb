/*
 * Returns SVG markup strings for care products, things of daily use and the shop's rewards, drawn
 * for the field of 400 with the line at 336. Parts that occur twice in a picture, such as a sock
 * or a capsule, come from one helper with other colours and places. Boxes get their front artwork
 * as a finished string in the box's own coordinates. As layers are simply joined, the nearer
 * object has to come later.
 */
import { at, box, colour, disc, glyph, hues, path, stroke, text, turned } from '../draw.ts'
import { carton, edge, lettering, paint } from './palette.ts'

const { theme, deep, leaf, tint, white, line, blue } = colour
const { gold, honey, cream, coral, rose, blush, navy, sky, pale } = paint

/** Things of care and of daily use, each on a field of 400, standing on the line at 336. */
export const footCream = () =>
  path('M118 60H282L262 268H138z', white, edge)
  + box(112, 46, 176, 26, 8, sky)
  + path('M125 130H275L267 218H133z', pale)
  + glyph('foot', 162, 134, 78, { ink: hues.blue.line, weight: 1.7 })
  + box(146, 268, 108, 68, 14, sky)
  + stroke('M170 284v36M200 284v36M230 284v36', white, 6)

/**
 * Drawn from its own corner, 244 high at the toe. The trims repeat parts of the outline and must
 * follow the main shape to show.
 */
const sock = (fill: string, trim: string) =>
  path('M0 0H84V136l64 46a36 36 0 0 1-36 62L22 190A44 44 0 0 1 0 152z', fill)
  + path('M0 0H84V34H0z', trim)
  + path('M148 182a36 36 0 0 1-36 62l-26-16q6-44 40-62z', trim)
/**
 * The front sock ends at 92 + 244 = 336, on the line; the other ends at 310 and is painted first,
 * so it seems to stand behind.
 */
export const socks = () => at(168, 66, 1, sock(sky, pale)) + at(84, 92, 1, sock(theme, leaf))

/**
 * The darker rear part repeats the start of the upper's outline, so the two have to change
 * together. The sole comes later and covers the lower edge of both from 290 down.
 */
export const shoes = () =>
  path('M54 180q44 26 96-20l20 4 92 74q70 10 88 34 6 12 4 26H62q-22-54-8-118z', theme)
  + path('M54 180q44 26 96-20l20 4 26 22-40 112H62q-22-54-8-118z', deep)
  + stroke('M186 198l-26 18M212 218l-26 20M238 238l-24 20', white, 10)
  + path('M54 290H358q6 46-30 46H84q-30 0-30-46z', white, edge)
  + stroke('M84 316h240', leaf, 8)

/**
 * The helper capsule is a const declared further down. That works because it is looked up only
 * when this function runs, after the module has loaded; calling it while the module loads, above
 * that line, would throw.
 */
export const vitamins = () =>
  box(92, 132, 160, 204, 28, gold)
  + path('M92 184H252V286H92z', white)
  + lettering(172, 256, '维生素', hues.amber.line, 44)
  + box(104, 84, 136, 58, 14, deep)
  + stroke('M130 98v30M158 98v30M186 98v30M214 98v30', theme, 6)
  + capsule(300, 300, -24, coral, blush)
  + capsule(318, 244, 36, gold, cream)

/**
 * Here x, y is the centre and the pivot. The light box is the whole capsule, 38 to either side,
 * and the path colours its right half: 20 straight and 18 of rounding make the same 38.
 */
const capsule = (x: number, y: number, lean: number, fill: string, light: string) =>
  turned(
    lean,
    x,
    y,
    box(x - 38, y - 18, 76, 36, 18, light, `stroke="${fill}" stroke-width="4"`)
      + path(`M${x} ${y - 18}h20a18 18 0 0 1 0 36H${x}z`, fill),
  )

/**
 * Words and colours are matched by their index. The compartments are 56 wide and 64 apart, so the
 * fourth ends at 324, inside the box that ends at 342; a fifth would reach 388 and needs a new
 * layout.
 */
export const pillBox = () =>
  path('M70 176L96 92H304L330 176z', tint, `stroke="${theme}" stroke-width="6"`)
  + box(58, 172, 284, 164, 28, theme)
  + ['早', '中', '晚', '睡']
    .map(
      (word, index) =>
        box(76 + index * 64, 196, 56, 112, 12, white)
        + text(104 + index * 64, 234, word, { size: 32, fill: deep, weight: 'bold' })
        + disc(104 + index * 64, 272, 16, [coral, gold, sky, rose][index] ?? gold),
    )
    .join('')

/**
 * The green band is 202 wide, exactly the front of the carton, so it stops at the edge where the
 * side begins. The pills are three columns of two, and the whole sheet is turned as one.
 */
export const medicine = () =>
  at(
    62,
    98,
    1.12,
    carton(
      white,
      paint.shell,
      path('M0 64H202V124H0z', theme) + glyph('plus', 76, 68, 50, { ink: white, weight: 3.4 }),
    ),
  )
  + turned(
    -14,
    280,
    284,
    box(196, 244, 160, 92, 14, line)
      + [224, 276, 328].map((x) => disc(x, 268, 15, white) + disc(x, 312, 15, white)).join(''),
  )

/**
 * The two packets lean opposite ways, and the second is painted over the first where they meet.
 */
export const swabs = () =>
  turned(
    -10,
    160,
    220,
    box(74, 110, 160, 200, 14, sky)
      + box(92, 150, 124, 120, 10, white)
      + glyph('drop', 122, 178, 64, { ink: blue, fill: pale, weight: 1.6 }),
  ) + turned(12, 270, 250, box(206, 172, 128, 160, 14, white, edge) + box(228, 200, 84, 104, 10, pale))

/**
 * The layers go from back to front: rear cover, pages, front cover, spine, label. The label is 124
 * wide and its words have size 44, so two characters take 88, but three would need 132 and run
 * over it.
 */
export const book = (words = '控糖') =>
  path('M98 62H282a20 20 0 0 1 20 20V316H118a20 20 0 0 1-20-20z', deep)
  + path('M118 296H302V336H118a20 20 0 0 1 0-40z', white, edge)
  + box(98, 56, 204, 244, 18, theme)
  + path('M98 74a18 18 0 0 1 18-18h14V300H98z', deep)
  + box(152, 98, 124, 84, 12, white)
  + lettering(214, 156, words, deep, 44)
  + stroke('M156 222h112M156 254h70', leaf, 9)

/**
 * The ribbon is centred on 200, where both loops of the bow begin and end. The lid is 16 wider
 * than the box on each side.
 */
export const gift = () =>
  box(76, 176, 248, 160, 16, coral)
  + box(60, 130, 280, 64, 14, '#E95648')
  + box(176, 130, 48, 206, 0, honey)
  + path(
    'M200 130C150 130 108 104 124 74s62 4 76 56c14-52 60-86 76-56s-26 56-76 56z',
    'none',
    `stroke="${honey}" stroke-width="20"`,
  )

/**
 * The round notches of radius 26 belong to the outline itself, so the ground shows through them
 * whatever its colour. The dotted line at 252 parts the amount from the words.
 */
export const coupon = () =>
  turned(
    -8,
    200,
    200,
    path(
      'M44 132a20 20 0 0 1 20-20H336a20 20 0 0 1 20 20v46a26 26 0 0 0 0 52v46a20 20 0 0 1-20 20H64a20 20 0 0 1-20-20V230a26 26 0 0 0 0-52z',
      coral,
    )
      + path('M252 132v146', 'none', `stroke="${white}" stroke-width="6" stroke-dasharray="4 18"`)
      + text(148, 232, '¥20', { size: 82, fill: white, weight: 'bold' })
      + text(304, 192, '优', { size: 38, fill: cream, weight: 'bold' })
      + text(304, 240, '惠', { size: 38, fill: cream, weight: 'bold' }),
  )

export const flask = () =>
  box(150, 40, 100, 62, 18, deep)
  + box(136, 92, 128, 244, 32, theme)
  + box(136, 150, 128, 18, 0, leaf)
  + glyph('sail', 160, 194, 80, { ink: white, fill: white, weight: 1 })

/**
 * Each row is an offset and two colours; Number and String only settle the mixed type. The second
 * pair is painted in front, and its plates end at 130 + 206 = 336. The bar goes first so that the
 * plates hide its ends.
 */
export const dumbbells = () =>
  [
    [0, 36, theme, deep],
    [34, 130, sky, navy],
  ]
    .map(([x, y, fill, dark]) =>
      at(
        Number(x),
        Number(y),
        1,
        box(86, 148, 190, 26, 8, line)
          + box(56, 116, 54, 90, 16, String(fill))
          + box(40, 132, 22, 58, 10, String(dark))
          + box(252, 116, 54, 90, 16, String(fill))
          + box(300, 132, 22, 58, 10, String(dark)),
      ),
    )
    .join('')

/**
 * Row 0 lies at 300 and ends on the line at 336; each further row is 36 higher, in alternating
 * colours. The large coin follows, as it covers the right end of the pile.
 */
export const coinPile = () =>
  [0, 1, 2, 3].map((row) => box(80, 300 - row * 36, 150, 36, 18, row % 2 ? honey : gold)).join('')
  + disc(272, 238, 92, gold)
  + disc(272, 238, 72, honey)
  + glyph('yuan', 220, 186, 104, { ink: '#A86400', weight: 1.9 })

/** The shop's own box, for products whose name contains no known thing. */
export const parcel = () =>
  at(
    62,
    96,
    1.2,
    carton(
      '#D9A566',
      '#B98549',
      box(82, 20, 38, 54, 0, cream) + glyph('sail', 61, 84, 80, { ink: white, fill: white, weight: 1 }),
    ),
  )
