/*
 * Returns SVG markup strings for measuring and treating devices, laid out on a field of 400 with
 * their feet near the line at 336. Finished devices from props.ts are shrunk and placed with at,
 * while others are put together here from boxes, discs and strokes. Pieces are joined with plus,
 * and that order is the order of painting: what comes later covers what came before. The exported
 * functions can be called without arguments, which lets index.ts keep them in its table and draw
 * one only when a title calls for it.
 */
import { pressureSet } from '../areas/bloodPressure.ts'
import { at, box, colour, disc, glyph, hues, path, stroke, text, turned } from '../draw.ts'
import { drop, meter, pen, phone, strip } from '../props.ts'
import { edge, lettering, paint } from './palette.ts'

const { theme, deep, leaf, tint, white, ink, line, red, blue } = colour

/** Things that measure or treat, each on a field of 400, standing on the line at 336. */
export const glucoseMeter = (value = '6.2') =>
  at(76, 52, 0.71, meter({ value, below: 'mmol/L' })) + turned(12, 300, 230, at(276, 126, 0.72, pen()))

/** The small meter that a phone reads by Bluetooth. */
export const pocketMeter = () =>
  turned(
    -8,
    170,
    200,
    box(72, 92, 176, 240, 60, paint.navy)
      + box(96, 122, 128, 104, 18, ink)
      + box(104, 130, 112, 88, 12, '#DCEAD7')
      + text(160, 186, '5.8', { size: 50, weight: 'bold' })
      + disc(160, 276, 26, paint.sky)
      + glyph('bluetooth', 144, 260, 32, { ink: white, weight: 2.2 }),
  ) + turned(14, 300, 230, at(278, 150, 0.64, pen()))

/** The latest meter, beside the box in which it is sold. */
export const newMeter = () =>
  box(196, 166, 152, 170, 14, paint.gold)
  + box(196, 216, 152, 44, 0, white)
  + lettering(272, 250, '新机', deep, 34)
  + box(72, 84, 138, 252, 48, theme)
  + box(88, 112, 106, 92, 16, ink)
  + box(96, 120, 90, 76, 10, '#DCEAD7')
  + text(141, 172, '5.6', { size: 42, weight: 'bold' })
  + disc(141, 268, 30, white)
  + glyph('wifi', 123, 250, 36, { ink: deep, weight: 2.2 })

/**
 * The lid comes last and hides the top of the body: it spans 116 to 160 while the body begins at
 * 132, and it juts out 10 on both sides. The body ends at 132 + 204 = 336. The drops options take
 * their type from the fifth parameter of glyph, so they follow any change made there.
 */
const tube = (lid: string, ground: string, drops: Parameters<typeof glyph>[4]) =>
  box(92, 132, 176, 204, 26, white, edge)
  + path('M92 196H268V292H92z', ground)
  + glyph('drop', 148, 212, 64, drops)
  + box(82, 116, 196, 44, 16, lid)
const greenTube = () => tube(theme, tint, { ink: deep, fill: leaf, weight: 1.6 })
const blueTube = () => tube(paint.sky, paint.pale, { ink: hues.blue.line, fill: paint.pale, weight: 1.6 })
/**
 * The two upright strips are painted before the tube so that it hides their lower ends: before
 * leaning, the first reaches from 42 to 172, and the lid begins at 116. The used strip is painted
 * last and lies in front. The tube passed in must keep its own unscaled place, or the strips no
 * longer stand in its mouth.
 */
const openTube = (drawn: string) =>
  turned(-14, 150, 110, at(112, 42, 1, strip()))
  + turned(10, 220, 110, at(196, 34, 1, strip()))
  + drawn
  + turned(78, 318, 300, at(296, 236, 0.9, strip(true)))

export const strips = () => openTube(greenTube())
export const pocketStrips = () => openTube(blueTube())
/** Three tubes of strips, for a whole family. */
export const manyStrips = () =>
  at(-26, 74, 0.78, greenTube()) + at(146, 74, 0.78, greenTube()) + at(46, 28, 0.92, greenTube())

/**
 * Here x is the left edge of a body 48 wide. The turn is about its foot, x + 24 on the line at
 * 336, so a leaning lancet keeps its place on the ground.
 */
const lancet = (x: number, lean: number, fill: string, light: string) =>
  turned(
    lean,
    x + 24,
    336,
    box(x + 12, 128, 24, 70, 12, light) + box(x, 184, 48, 152, 14, fill) + stroke(`M${x + 24} 214v84`, light, 8),
  )
/**
 * The feet stand 56 apart, from 92 to 260, and the leans run from -12 to 12, which opens a fan
 * about the middle of the field. The outer two are painted first so that the inner two lie over
 * them.
 */
export const lancets = () =>
  lancet(92, -12, blue, paint.pale)
  + lancet(260, 12, paint.gold, paint.cream)
  + lancet(148, -4, theme, tint)
  + lancet(204, 4, paint.coral, paint.blush)

/**
 * Turning clockwise swings the lower, needle end to the left, where the drop hangs. The drop is
 * drawn around its own origin, so 104, 300 is about its middle and not a corner.
 */
export const lancingPen = () => turned(38, 200, 200, at(160, 44, 1.15, pen())) + at(104, 300, 1.1, drop())

/**
 * The hose is painted first: its start at 286 disappears under the pump, which reaches to 292, and
 * its end under the round patch.
 */
export const insulinPump = () =>
  stroke('M286 170c70-6 84 60 40 92s-30 60 6 62', paint.sky, 10)
  + disc(332, 318, 34, white, edge)
  + disc(332, 318, 14, paint.sky)
  + box(52, 120, 240, 176, 40, paint.navy)
  + box(76, 144, 148, 128, 18, ink)
  + box(84, 152, 132, 112, 12, '#DCEAD7')
  + text(150, 206, '0.8', { size: 52, weight: 'bold' })
  + text(150, 242, 'U/h', { size: 26, fill: colour.text })
  + disc(258, 180, 18, theme)
  + disc(258, 234, 18, paint.sky)

/**
 * The pen is laid out level and then turned as a whole, so its parts can be moved in plain
 * coordinates. The caps of the two vials overlap the bodies by 6 and must follow them.
 */
export const insulinPen = () =>
  turned(
    -32,
    200,
    220,
    box(48, 190, 210, 56, 22, blue)
      + box(24, 200, 40, 36, 10, paint.pale)
      + box(88, 206, 66, 24, 8, white)
      + box(250, 196, 76, 44, 10, white, edge)
      + stroke('M328 218h46', colour.grey, 6),
  )
  + box(232, 276, 52, 60, 12, theme)
  + box(242, 250, 32, 32, 10, leaf)
  + box(298, 276, 52, 60, 12, paint.gold)
  + box(308, 250, 32, 32, 10, paint.cream)

/**
 * Reuses the set of the blood pressure area, so a change there shows here too. At 0.9 a field of
 * 400 shrinks to 360, which leaves 20 on either side.
 */
export const pressureMeter = () => at(20, 4, 0.9, pressureSet())

/**
 * Both foot pads come from one template; the join with nothing between keeps the array's commas
 * out of the markup.
 */
export const bodyScale = () =>
  box(62, 70, 276, 266, 52, white, edge)
  + box(146, 96, 108, 54, 14, ink)
  + text(200, 136, '65.2', { size: 38, fill: white, weight: 'bold' })
  + [92, 252].map((x) => box(x, 176, 56, 130, 28, tint) + stroke(`M${x + 28} 204v74`, theme, 8)).join('')

export const sensor = () =>
  at(58, 44, 0.7, phone('5.8', '平稳'))
  + disc(288, 246, 68, white, edge)
  + disc(288, 246, 44, tint)
  + glyph('wifi', 262, 218, 52, { ink: theme, weight: 2.2 })

/**
 * The reading is turned by 90 about 200, 126, the middle of its window, so that it runs along the
 * stem. The outer turn then adds its 40 to everything.
 */
export const thermometer = () =>
  turned(
    40,
    200,
    200,
    box(168, 40, 64, 230, 32, white, edge)
      + box(182, 84, 36, 84, 8, '#DCEAD7')
      + turned(90, 200, 126, text(200, 136, '36.5', { size: 30, weight: 'bold' }))
      + disc(200, 206, 12, theme)
      + box(188, 264, 24, 66, 12, paint.sky),
  )

export const wristband = () =>
  box(150, 40, 100, 296, 40, paint.navy)
  + box(130, 108, 140, 160, 36, ink)
  + glyph('heart', 170, 126, 60, { ink: red, fill: red })
  + text(200, 240, '72', { size: 50, fill: white, weight: 'bold' })

/**
 * Each row mixes a number with colours, so its items are typed as either; Number and String only
 * settle the type. From x, the left edge of a glass 44 wide, the filling is set in by 4 and the
 * cap juts out by 6. The rack is painted last so that its bars cross the tubes.
 */
export const testTubes = () =>
  [
    [112, paint.coral, hues.red.tint],
    [178, paint.gold, paint.cream],
    [244, theme, tint],
  ]
    .map(
      ([x, cap, light]) =>
        path(`M${x} 96h44v170a22 22 0 0 1-44 0z`, white, edge)
        + path(`M${Number(x) + 4} 180h36v84a18 18 0 0 1-36 0z`, String(light))
        + box(Number(x) - 6, 70, 56, 40, 12, String(cap)),
    )
    .join('')
  + stroke('M92 256v64M308 256v64', line, 12)
  + box(76, 236, 248, 40, 12, paint.shell)
  + box(76, 306, 248, 30, 12, line)

/** A phone with the app, for its services and plans. */
export const appPhone = () =>
  at(106, 28, 0.74, phone('6.2', '达标'))
  + disc(296, 278, 54, theme)
  + glyph('check', 264, 246, 64, { ink: white, weight: 2.6 })

/**
 * The board is 216 wide and lettering writes at size 46, so four Chinese characters, about 184,
 * still fit.
 */
export const clipboard = (words = '报告') =>
  box(92, 64, 216, 272, 22, white, edge)
  + box(148, 44, 104, 40, 14, theme)
  + lettering(200, 142, words)
  + stroke('M124 262l42-44 34 24 44-52 32 20', theme, 9)
  + stroke('M126 296h148', paint.shell, 10)
