/*
 * Builds the SVG pictures for a product page in three views: whole, close up, and beside a list of
 * facts. `productPhoto` picks the view by its key in `views`; that view chooses its ground from
 * the title, looks up the drawing for the title and lays the parts over one another in string
 * order. An unknown title still gives a picture, only without the thing.
 */
import { at, box, colour, disc, glyph, path, svg, text, turned } from '../draw.ts'
import { escaped, findThing, standing } from './index.ts'

/** The pictures at the head of a product's page, each a square of 750. */

const { deep, ink, white, theme } = colour

const sets = [
  { ground: '#EAF6E8', light: '#D3ECCE', plate: '#BFE3B8' },
  { ground: '#E8F1FA', light: '#D5E6F6', plate: '#BCD6EE' },
  { ground: '#FDF3DC', light: '#FCE6BF', plate: '#F5D599' },
  { ground: '#F5F1EC', light: '#E9E2D8', plate: '#D9CFC1' },
] as const
/**
 * The code points of the title are summed, so one title keeps its colours, and `shift` gives its
 * three views three different sets. "AB" sums to 131: index 3 for `front`, 0 for `close`, 1 for
 * `facts`.
 */
const setOf = (title: string, shift = 0) =>
  sets[([...title].reduce((sum, sign) => sum + (sign.codePointAt(0) ?? 0), 0) + shift) % sets.length] ?? sets[0]

const drawn = (title: string) => (findThing(title) ?? { draw: () => '' }).draw

const mark = glyph('sail', 40, 36, 54, { ink: theme, fill: theme, weight: 1 })

export const views = {
  /** The whole thing on a plate. */
  front(title: string) {
    const { ground, light, plate } = setOf(title)
    return (
      box(0, 0, 750, 750, 0, ground)
      + disc(375, 350, 300, light)
      + `<ellipse cx="375" cy="600" rx="270" ry="46" fill="${plate}"/>`
      + `<ellipse cx="375" cy="588" rx="270" ry="46" fill="${white}"/>`
      + at(75, 86, 1.5, drawn(title)())
      + mark
    )
  },
  /** Close up and tilted. */
  close(title: string) {
    const { ground, light } = setOf(title, 1)
    return (
      box(0, 0, 750, 750, 0, ground)
      + path('M0 520Q200 440 400 520T750 500V750H0z', light)
      + at(35, 35, 1.7, turned(-9, 200, 200, drawn(title)()))
    )
  },
  /** The product with its facts. `words` holds the title, a headline and up to four facts, separated by "|". */
  facts(words: string) {
    const [title = '', headline = '', ...facts] = words.split('|')
    const { ground, light } = setOf(title, 2)
    const lines = facts.slice(0, 4)
    // Fits the longest fact into 560: 20 characters give 28, while 15 or fewer stay at 36. The
    // extra 1 keeps the divisor above zero without facts.
    const size = Math.min(36, 560 / Math.max(...lines.map(({ length }) => length), 1))
    return (
      box(0, 0, 750, 750, 0, ground)
      + disc(590, 590, 290, light)
      + at(360, 372, 0.98, standing(drawn(title)))
      + text(54, 128, escaped(headline), {
        size: Math.min(50, 640 / Math.max(1, headline.length)),
        weight: 'bold',
        fill: deep,
        anchor: 'start',
      })
      + lines
        .map((fact, row) => {
          const y = 216 + row * 74
          return (
            disc(76, y - 12, 22, white)
            + glyph('check', 60, y - 28, 32, { ink: theme, weight: 2.6 })
            + text(114, y, escaped(fact), { size, fill: ink, anchor: 'start' })
          )
        })
        .join('')
    )
  },
} as const

export type ProductView = keyof typeof views

/**
 * Only `facts` splits `words`; the other views take the whole string as the title.
 */
export const productPhoto = (words: string, view: ProductView): string => svg(750, 750, views[view](words))
