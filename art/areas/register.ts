/*
 * Draws one popup picture, a tinted card with a curved lower edge, confetti dots and a doctor's
 * badge with a tick. The dots mix numbers and colours in one list, so Number() and String() give
 * disc() the types it takes.
 */
import { at, colour, disc, glyph, stroke, svg, type Pictures } from '../draw.ts'

const { theme, tint, white, leaf, amber } = colour

/** Greets a new counselor. */
export const remote: Pictures = {
  'app/img/activity/counselor_regist_success_popup.png': svg(
    600,
    400,
    `<path d="M0 32A32 32 0 0 1 32 0H568a32 32 0 0 1 32 32V330Q300 410 0 330z" fill="${tint}"/>`
      + [
        [90, 90, theme],
        [510, 110, amber],
        [150, 250, amber],
        [470, 260, theme],
        [60, 200, leaf],
        [545, 215, leaf],
      ]
        .map(([x, y, fill]) => disc(Number(x), Number(y), 10, String(fill)))
        .join('')
      + disc(300, 190, 108, white)
      + disc(300, 190, 88, theme)
      + glyph('doctor', 246, 136, 108, { ink: white })
      + at(366, 236, 1, disc(0, 0, 34, amber) + stroke('M-14 2l10 10 18-22', white, 8)),
  ),
}
