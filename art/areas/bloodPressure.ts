import { at, box, colour, disc, glyph, path, stroke, svg, text, type Pictures } from '../draw.ts'
import { camera, scene } from '../hands.ts'
import { casing } from '../props.ts'

const { theme, deep, tint, white, ink, red } = colour

export const cuffColour = '#5C7F9E'

/** The networked meter, 300 wide and 270 high, with its latest reading. */
export const pressureMeter = () =>
  box(0, 0, 300, 270, 44, white, casing)
  + box(28, 28, 168, 214, 20, '#3C443E')
  + box(38, 38, 148, 194, 12, '#DCEAD7')
  + text(170, 104, '118', { size: 62, weight: 'bold', anchor: 'end' })
  + text(170, 168, '76', { size: 54, weight: 'bold', anchor: 'end' })
  + glyph('heart', 54, 184, 32, { ink: red, fill: red })
  + text(170, 214, '72', { size: 34, anchor: 'end' })
  + disc(246, 92, 32, theme)
  + stroke('M246 78v14M236 84a15 15 0 1 0 20 0', white, 5)
  + disc(246, 180, 20, '#E4E2DB')

/** The cuff around the arm, with its hose to the meter. */
export const cuff = () =>
  path('M20 0H170a20 20 0 0 1 20 20V190a20 20 0 0 1-20 20H20A20 20 0 0 1 0 190V20A20 20 0 0 1 20 0z', cuffColour)
  + box(130, 0, 60, 210, 18, '#7FA0BC')
  + stroke('M30 24v162', '#7FA0BC', 5)

/** Meter and cuff together, on a field of 400. */
export const pressureSet = () =>
  stroke('M150 130c10-70 120-70 110 20', '#6E7570', 10) + at(24, 84, 0.86, cuff()) + at(128, 160, 0.82, pressureMeter())

const barCode = () =>
  [0, 12, 20, 36, 42, 58, 70, 76, 92, 104, 110, 126, 138, 150, 156, 172, 180]
    .map((x, index) => box(x, 0, index % 3 ? 4 : 8, 76, 0, ink))
    .join('')

/** The back of the meter with the bar code of its number. */
const back = () =>
  box(0, 0, 300, 270, 44, '#E4E2DB', casing)
  + box(36, 54, 228, 162, 14, white)
  + at(58, 78, 1, barCode())
  + text(150, 192, 'IMEI 868120…', { size: 24 })

/** The upper part of the home tab under each scheme. */
const homeReport = (title: string, value: string, unit: string, curve: string, second = '') =>
  svg(
    320,
    400,
    box(4, 4, 312, 392, 36, white, casing)
      + path('M4 40A36 36 0 0 1 40 4H280a36 36 0 0 1 36 36V92H4z', theme)
      + text(160, 62, title, { size: 34, fill: white, weight: 'bold' })
      + text(160, 178, value, { size: 68, fill: deep, weight: 'bold' })
      + text(160, 220, unit, { size: 26, fill: colour.text })
      + box(28, 248, 264, 120, 18, tint)
      + stroke(curve, theme, 8)
      + stroke(second, '#7DAEDB', 8),
  )

/** The home tab's two schemes and the blood-pressure meter. */
export const remote: Pictures = {
  'app/img/bloodpressure/meter.png': svg(400, 400, pressureSet()),
  'app/img/bloodpressure/bind_tips.jpg': scene(
    at(50, 74, 0.92, back())
      + stroke('M436 200H352M380 172l-30 28 30 28', deep, 12)
      + at(460, 26, 0.84, camera(at(44, 150, 0.7, barCode()))),
  ),
  'app/img/home/scheme_glucose.png': homeReport('血糖', '6.2', 'mmol/L', 'M52 330l48-34 44 20 50-38 44 26 30-18'),
  'app/img/home/scheme_pressure.png': homeReport(
    '血压',
    '118/76',
    'mmHg',
    'M52 292l48-14 44 16 50-18 44 14 30-10',
    'M52 340l48-10 44 12 50-14 44 10 30-8',
  ),
}
