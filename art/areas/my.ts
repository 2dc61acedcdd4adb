/*
 * Builds the pictures for the help and personal pages and keys them by image path. The meter
 * stills share one layout and differ in model name and reading, while the round code is computed
 * from a fixed formula. Shapes are joined back to front, because in SVG a later shape covers an
 * earlier one.
 */
import { at, box, colour, disc, glyph, path, stroke, svg, text, type Pictures } from '../draw.ts'
import { meter, pen, strip } from '../props.ts'

const { theme, deep, tint, white, leaf, ink, amber } = colour

/** The still picture of a meter's help video: the meter with its pen and strip. */
const film = (model: string, value: string) =>
  svg(
    960,
    540,
    box(0, 0, 960, 540, 0, tint)
      + disc(250, 300, 210, leaf)
      + at(140, 90, 0.95, meter({ value, below: 'mmol/L' }))
      + at(420, 130, 1.1, pen())
      + at(500, 300, 1.2, strip())
      + text(720, 250, model, { size: 60, weight: 'bold', fill: deep })
      + text(720, 320, '使用与采血', { size: 44, fill: colour.text }),
  )

/** The round code of a mini-program: rays of dots and bars around a mark. */
const miniProgramCode = () => {
  const rays = Array.from({ length: 48 }, (_, ray) => {
    const marks = Array.from({ length: 7 }, (_, ring) => {
      // A fixed sum instead of a random number gives the same picture on each run. On ray 0 the
      // remainders for rings 0 to 6 are 0, 3, 1, 4, 2, 0, 3, so rings 0, 2, 4 and 5 get a mark.
      const isSet = (ray * 7 + ring * 13 + ((ray * ray) % 11)) % 5 < 3
      const from = 92 + ring * 14
      return isSet ? stroke(`M0 -${from}v-${(ray + ring) % 3 ? 1 : 10}`, ink, 8) : ''
    }).join('')
    return `<g transform="rotate(${ray * 7.5})">${marks}</g>`
  }).join('')
  // An eye must be drawn after the rays: its outer white disc wipes out the marks beneath it.
  const eye = (x: number, y: number) =>
    disc(x, y, 34, white) + disc(x, y, 28, ink) + disc(x, y, 19, white) + disc(x, y, 11, ink)
  return svg(
    400,
    400,
    box(0, 0, 400, 400, 0, white)
      + at(200, 200, 1, rays)
      + eye(78, 78)
      + eye(322, 78)
      + eye(78, 322)
      + disc(200, 200, 76, white)
      + disc(200, 200, 66, theme)
      + glyph('drop', 162, 160, 76, { ink: white, fill: white }),
  )
}

export const remote: Pictures = {
  'app/img/help/meter_947.png': film('947', '5.8'),
  'app/img/help/meter_rt3.png': film('RT-3', '6.2'),
  'app/img/help/meter_other.png': film('血糖仪', '6.0'),
  'app/img/my/mini_program_code.png': miniProgramCode(),
  'app/img/my/submit_tips.png': svg(
    750,
    420,
    box(0, 0, 750, 420, 0, tint)
      + path('M0 330Q375 430 750 330V420H0z', leaf)
      + box(500, 110, 170, 220, 16, white)
      + [150, 184, 218, 252].map((y, row) => stroke(`M526 ${y}h${row === 3 ? 60 : 118}`, leaf, 10)).join('')
      + disc(650, 300, 52, amber)
      + glyph('edit', 620, 270, 60, { ink: white }),
  ),
}
