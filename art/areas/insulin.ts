/*
 * Draws a chart of readings with an arrow to an insulin pen. The line is built from the same
 * points as the dots and painted before them, so the dots cover its corners.
 */
import { at, box, colour, disc, path, stroke, type Pictures } from '../draw.ts'
import { scene } from '../hands.ts'
import { insulinPen } from '../samples/devices.ts'

const { theme, deep, amber, white, line } = colour

/**
 * The tinted band spans y 140 to 236. The two amber points, at 132 and 96, lie above it and the
 * other three inside it.
 */
const readings = [
  [96, 132, amber],
  [158, 96, amber],
  [220, 150, theme],
  [282, 186, theme],
  [344, 170, theme],
] as const

/** Shows how the measured readings lead to the dose of insulin. */
export const remote: Pictures = {
  'app/img/insulin/introduce.png': scene(
    box(56, 56, 340, 288, 28, white)
      + path('M80 140H372V236H80z', colour.tint)
      + stroke('M80 300H372', line, 4)
      + stroke(`M${readings.map(([x, y]) => `${x} ${y}`).join('L')}`, deep, 8)
      + readings.map(([x, y, fill]) => disc(x, y, 14, fill)).join('')
      + stroke('M412 200h44M436 180l20 20-20 20', deep, 10)
      + disc(570, 200, 100, '#CFEAC9')
      + at(446, 68, 0.62, insulinPen()),
  ),
}
