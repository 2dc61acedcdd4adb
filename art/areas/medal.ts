/*
 * Draws two pictures for each medal, one won and one not, from a short table. A single function
 * makes both, so they share one shape and differ in colours and in the ribbon's opacity.
 */
import { at, colour, disc, glyph, type GlyphName, type Hue, hues, path, type Pictures, svg } from '../draw.ts'

/** A medal on its ribbon. It is grey until the user has won it. */
const medal = (name: GlyphName, hue: Hue, isWon = true) => {
  // An unwon medal ignores its own hue, so the grey ones differ just in their glyph.
  const { line, tint } = hues[isWon ? hue : 'grey']
  const [metal, face] = isWon ? ['#F7B637', '#FFE4A3'] : [colour.line, '#F1EFEA']
  return svg(
    240,
    240,
    path('M72 8h44l30 74-40 18z', tint)
      + path('M168 8h-44l-30 74 40 18z', line, isWon ? '' : 'opacity=".5"')
      + disc(120, 154, 78, metal)
      + disc(120, 154, 62, face)
      + at(0, 0, 1, glyph(name, 78, 112, 84, { ink: isWon ? '#8F5500' : colour.grey, weight: 1.7 })),
  )
}

/**
 * The number forms the file name: 11 gives 11.png and 11_off.png.
 */
const medals: readonly (readonly [id: number, name: GlyphName, hue: Hue])[] = [
  [1, 'calendar', 'green'],
  [2, 'target', 'red'],
  [3, 'bolt', 'blue'],
  [11, 'patient', 'green'],
  [12, 'bubbles', 'blue'],
  [13, 'video', 'red'],
  [14, 'book', 'amber'],
]

export const remote: Pictures = Object.fromEntries(
  medals.flatMap(([id, name, hue]) => [
    [`app/img/medal/${id}.png`, medal(name, hue)],
    [`app/img/medal/${id}_off.png`, medal(name, hue, false)],
  ]),
)
