/*
 * Composes a photo for a post from nothing but its text and the wanted size. `snapshot` turns the
 * text into a number, finds the first known thing in it and bundles both with a companion and a
 * light into a `View`. One of four scene functions then draws that view as a string, which
 * `snapshot` wraps into an SVG. The scenes take their variations from the same number, so equal
 * text and size lead to the same choices.
 */
import { at, box, colour, disc, path, stroke, svg, turned } from '../draw.ts'
import { bust } from '../people.ts'
import * as food from './food.ts'
import * as goods from './goods.ts'
import { findThing, looksOf, numberOf, pick, standing } from './index.ts'

const { amber, leaf, white } = colour

/** The colours of a wall and of the table before it. */
const lights = [
  ['#F5E6CF', '#D3A878'],
  ['#D8E9F5', '#F6F3EC'],
  ['#E1EDD9', '#B58A62'],
  ['#F7DCD2', '#FFF9F2'],
  ['#DDD2C0', '#8C6B50'],
  ['#ECE7F2', '#A7C4B5'],
] as const
const companions = [food.tea, food.egg, food.fruit, food.nuts, food.vegetables, goods.flask, food.milk, goods.book]

interface View {
  /** What was photographed, on a field of 400. */
  main: string
  beside: string
  /**
   * Made from the whole text; its remainders decide place, sides, pattern and tilt.
   */
  number: number
  light: (typeof lights)[number]
  width: number
  height: number
}

/** On a table, before a window or under a lamp. */
function onTable({ main, beside, number, light: [wall, table], width, height }: View): string {
  const size = Math.min(width / 400, height / 440)
  // For an even number the companion and the lamp's place are on the left and the main thing moves
  // right; the window's place is always opposite the lamp's.
  const isLeft = number % 2 === 0
  const [lampX, windowX] = isLeft ? [width * 0.26, width * 0.56] : [width * 0.74, width * 0.08]
  const window =
    box(windowX, -20, width * 0.36, height * 0.5, 14, white)
    + box(windowX + 12, -20, width * 0.36 - 24, height * 0.5 - 12, 6, '#BFE0F2')
    + stroke(`M${windowX + width * 0.18} 0V${height * 0.48}`, white, 10)
  const lamp =
    stroke(`M${lampX} 0v${height * 0.1}`, '#7B746A', 4)
    + path(`M${lampX - 46} ${height * 0.1 + 44}a46 46 0 0 1 92 0z`, amber)
  // The table's far edge. Both things end below it, the companion by 40 and the main thing by 62
  // times `size`, so that they stand on the table and not against the wall.
  const board = height - 110 * size
  return (
    box(0, 0, width, height, 0, wall)
    + (number % 3 ? window : lamp)
    + box(0, board, width, height, 0, table)
    + at(width / 2 + (isLeft ? -200 : 28) * size, board - 132 * size, size * 0.43, beside)
    + at(width / 2 - (isLeft ? 136 : 208) * size, height - 400 * size, size * 0.88, main)
  )
}

/** On a cloth, as one looks down on it. */
function fromAbove({ main, beside, number, light: [wall, table], width, height }: View): string {
  // `snapshot` comes here only for remainders by 5 from 3 up, so 3 tilts the thing by 4 degrees
  // and 4 by 8.
  const size = (Math.min(width, height) / 400) * 0.94
  const step = Math.min(width, height) / 6
  const lines: string[] = []
  for (let x = step; x < width; x += step) lines.push(`M${x} 0V${height}`)
  // Odd numbers get crossing bands, a check; even ones keep thin stripes in one direction.
  if (number % 2) for (let y = step; y < height; y += step) lines.push(`M0 ${y}H${width}`)
  return (
    box(0, 0, width, height, 0, wall)
    + `<g opacity="0.5">${stroke(lines.join(''), table, number % 2 ? step / 3 : 5)}</g>`
    + disc(width / 2, height / 2, Math.min(width, height) * 0.47, white, 'opacity="0.9"')
    + at(width - 176 * size, 8 * size, size * 0.4, beside)
    + at(
      (width - 400 * size * 0.86) / 2,
      (height - 380 * size * 0.86) / 2,
      size * 0.86,
      turned((number % 5) * 4 - 8, 200, 200, main),
    )
  )
}

/** On a way through the green. */
function outdoors({ main, number, width, height }: View): string {
  const size = Math.min(width, height) / 400
  const isEvening = number % 2 === 0
  // `y` is a share of the height. Each hill is filled down to the lower edge, so the nearer one
  // has to be drawn after the farther one.
  const hill = (y: number, fill: string) =>
    path(
      `M0 ${y * height}Q${width * 0.3} ${(y - 0.12) * height} ${width * 0.6} ${y * height}T${width} ${(y - 0.04) * height}V${height}H0z`,
      fill,
    )
  return (
    box(0, 0, width, height, 0, isEvening ? '#FBD9B5' : '#CBE6F5')
    + disc(width * (number % 3 ? 0.76 : 0.24), height * 0.2, width * 0.09, isEvening ? '#F08A5B' : '#FFD873')
    + hill(0.48, isEvening ? '#C9B08A' : leaf)
    + hill(0.62, isEvening ? '#8FA56F' : '#8CC97F')
    + path(`M${width * 0.46} ${height * 0.58}h${width * 0.08}L${width * 0.95} ${height}H${width * 0.05}z`, '#EFE3CC')
    + at(width / 2 - 180 * size, height - 370 * size, size * 0.9, main)
  )
}

/** The writer of the post, with the thing in front of them. */
function withWriter(view: View, title: string): string {
  const {
    number,
    light: [wall, table],
    width,
    height,
  } = view
  const size = Math.min(width, height) / 400
  // An odd number gives a woman, an even one a man, aged 30, 42, 54 or 66; 7 gives a woman of 66.
  const looks = looksOf(title, { sex: number % 2 ? 'woman' : 'man', age: 30 + (number % 4) * 12 })
  return (
    box(0, 0, width, height, 0, wall)
    + disc(width * 0.5, height * 0.5, width * 0.44, table, 'opacity="0.45"')
    + at(width / 2 - 190 * size, height - 372 * size, 1.5 * size, bust(looks))
    + at(width - 176 * size, height - 168 * size, size * 0.44, view.main)
  )
}

/**
 * A photo as people add it to their posts. The first thing named in `title` is what it shows; the whole text decides
 * the place and the light.
 */
export function snapshot(title: string, width: number, height: number): string {
  const number = numberOf(title)
  // Pieces are tried in reading order, so the first one that names a known thing wins.
  const found = title
    .split(/[，。：？！、]/)
    .map(findThing)
    .find(Boolean)
  // Drawings are compared as functions, which keeps a thing from standing beside itself. The shift
  // differs from that of the light, so the two choices do not move in step: 13 passes 3 here and 6
  // there.
  const companion = pick(
    companions.filter((draw) => draw !== found?.draw),
    number >> 2,
  )
  const view: View = {
    main: standing(found?.draw ?? companion),
    beside: companion(),
    number,
    light: pick(lights, number >> 1),
    width,
    height,
  }
  const isSport = found?.draw === goods.shoes || found?.draw === goods.dumbbells
  // The order matters: the writer comes first, even for sports goods, and is the only scene when
  // nothing was found, since the companion is then also the main thing and `withWriter` leaves
  // `beside` out. For other goods 12 leads to the table (12 % 5 is 2) and 13 to the cloth.
  const drawn =
    !found || number % 7 === 3
      ? withWriter(view, title)
      : isSport
        ? outdoors(view)
        : number % 5 < 3
          ? onTable(view)
          : fromAbove(view)
  return svg(width, height, drawn)
}
