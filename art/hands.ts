import { at, box, colour, disc, stroke, svg, text, type Picture } from './draw.ts'

const { skin, skinLine, deep, tint, white } = colour

/** The drawing of one step of a guide. It holds no words: those stand beside it in the phone's own size. */
export const scene = (body: string): Picture => svg(690, 400, box(0, 0, 690, 400, 0, tint) + body)

/** Parts of a body, each a line with its width, in one outline. */
export const flesh = (...parts: readonly [line: string, width: number][]) =>
  parts.map(([line, width]) => stroke(line, skinLine, width + 7)).join('')
  + parts.map(([line, width]) => stroke(line, skin, width)).join('')

/** A sleeve with straight ends. */
export const sleeve = (line: string, width: number, fill = '#7DAEDB') =>
  `<g stroke-linecap="butt">${stroke(line, fill, width)}</g>`

/** A hand from the right that holds something thin at 0, 0 between thumb and forefinger. */
export const pinch = () =>
  flesh(['M170 116q-44 26 -26 70', 40], ['M206 132q-40 28 -24 66', 40])
  + flesh(['M200 100l160 80', 112], ['M12 -20q64 -30 120 0l80 70', 46], ['M12 22q40 6 74 30l100 44', 44])
  + stroke('M118 66q34 26 60 34', skinLine, 4)
  + sleeve('M286 146l400 200', 130)

/** A forefinger from the lower right whose tip presses at 0, 0. */
export const press = () =>
  flesh(['M150 150l120 120', 112], ['M16 16l130 130', 46])
  + flesh(['M176 96q-12 -22 -44 -4', 42], ['M212 130q-12 -26 -48 -6', 42])
  + sleeve('M216 216l300 300', 130)

export const mirrored = (body: string) => `<g transform="scale(-1 1)">${body}</g>`

/** Which way something moves; it points down. */
export const arrow = (x: number, y: number) => stroke(`M${x} ${y}v90M${x - 26} ${y + 64}l26 28 26 -28`, deep, 12)

/** A line from a part to the number under which the text names it. */
export const pointer = (x: number, y: number, toX: number, toY: number, number: number) =>
  stroke(`M${x} ${y}L${toX} ${toY}`, deep, 5)
  + disc(x, y, 9, deep)
  + disc(toX + 40, toY, 40, deep)
  + text(toX + 40, toY + 18, String(number), { size: 50, weight: 'bold', fill: white })

/** A phone in front of a code, which stands in its camera's frame; 220 wide and 420 high. */
export const camera = (code: string) =>
  box(0, 0, 220, 420, 34, '#262B27')
  + box(12, 12, 196, 396, 24, white)
  + code
  + at(30, 118, 1, stroke('M0 40V0H40M120 0H160V40M160 120V160H120M40 160H0V120', colour.theme, 10))
