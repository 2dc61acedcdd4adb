/*
 * Draws the icons of the self-management report and one wide picture of a meter beside a phone.
 * Most are a single glyph on a coloured spot, and the signs for complications are built from a
 * table and merged in last.
 */
import { at, box, colour, disc, spot, svg, type GlyphName, type Hue, type Pictures } from '../draw.ts'
import { meter, phone } from '../props.ts'

const { tint, leaf } = colour

/**
 * The keys go into the path unchanged, as the file name before .png. Renaming one moves its
 * picture to another path, while the glyph and hue can change freely.
 */
const complicationSigns: Record<string, [GlyphName, Hue]> = {
  '20220225174020_0743': ['foot', 'amber'],
  '20220225174048_2578': ['eye', 'blue'],
  '20220225174109_0156': ['drop', 'green'],
  '20220225174128_8759': ['heart', 'red'],
  '20220225174146_4336': ['pulse', 'red'],
  '20220225174203_9219': ['wifi', 'amber'],
}

/** What the self-management report shows. */
export const remote: Pictures = {
  'app/img/homescheme/diet.png': spot('food', 'green'),
  'app/img/homescheme/pills_daily.png': spot('pill', 'blue'),
  'app/img/homescheme/pills_often.png': spot('calendar', 'blue'),
  'app/img/homescheme/insulin.png': spot('syringe', 'amber'),
  'app/img/homescheme/pump.png': spot('pump', 'red'),
  'app/img/homescheme/app.png': svg(
    690,
    300,
    box(0, 0, 690, 300, 24, tint)
      + disc(345, 150, 190, leaf)
      + at(190, 26, 0.62, meter({ value: '6.2', below: 'mmol/L' }))
      + at(370, 22, 0.6, phone('6.2')),
  ),
  ...Object.fromEntries(
    Object.entries(complicationSigns).map(([file, [icon, hue]]) => [`image/2022-02-25/${file}.png`, spot(icon, hue)]),
  ),
}
