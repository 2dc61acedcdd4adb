import { disc, path, stroke, svg, type Pictures } from '../draw.ts'

const dots = Array.from({ length: 42 }, (_, index) => [(index * 197) % 750, 700 + ((index * 331) % 800)] as const)

/** A quiet net of data under the white words of the assistant's introduction. */
export const remote: Pictures = {
  'app/img/insulin/introduce.png': svg(
    750,
    1624,
    path('M0 0H750V1624H0z', '#2A6023')
      + disc(640, 1180, 420, '#35792C')
      + disc(80, 1500, 320, '#3F8A35')
      + dots
        .map(([x, y], index) => {
          const [nextX, nextY] = dots[(index + 5) % dots.length] ?? [x, y]
          return stroke(`M${x} ${y}L${nextX} ${nextY}`, 'rgb(255 255 255 / 0.05)', 2) + disc(x, y, 5, '#A9D8A1')
        })
        .join(''),
  ),
}
