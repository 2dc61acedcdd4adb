/*
 * Draws a person's head and shoulders from a few choices of hair, clothes, glasses and beard.
 * `bust` looks up the haircut in a table of paths and paints from back to front: hair behind,
 * clothes, neck, ears, face, then the hair over the forehead and the glasses. The result is a bare
 * SVG fragment, so the caller has to wrap and place it.
 */
import { colour, disc, glyph, path, stroke } from './draw.ts'

const { white, skin, skinLine, line, ink, deep } = colour

/** A haircut: what hangs behind the shoulders, and what lies over the forehead. */
interface Hair {
  /**
   * Absent for cuts that show nothing behind the head.
   */
  behind?: string
  over: string
}
/**
 * The paths share the coordinates of `bust`, whose face spans x 72 to 168 with its top at y 46, so
 * moving the face means redrawing them all. `satisfies` checks each cut but keeps the exact keys
 * for `Looks`.
 */
const hair = {
  short: { over: 'M70 104C58 44 92 32 122 32s60 16 48 72c-4-20-10-30-20-36-24 10-46 8-62 0-10 8-16 18-18 36z' },
  parted: { over: 'M70 106C56 50 84 30 118 30c44 0 64 28 52 76-4-18-10-28-16-34-30 2-52-4-66-16-4 18-14 28-18 50z' },
  crew: { over: 'M72 92C66 46 96 36 120 36s54 10 48 56c-6-14-10-20-14-24q-34-10-68 0-8 8-14 24z' },
  receding: { over: 'M71 110C58 92 62 66 84 56q-10 18-9 42zM169 110c13-18 9-44-13-54q10 18 9 42z' },
  swept: { over: 'M70 104C54 56 80 28 114 30c20-10 62 8 58 74-6-16-12-24-18-28-16-22-44-18-62-8-12 8-18 20-22 36z' },
  bob: {
    behind: 'M120 30c-52 0-64 40-62 76 0 30-4 44-8 56q34 16 70 8 36 8 70-8c-4-12-8-26-8-56 2-36-10-76-62-76z',
    over: 'M70 104C62 52 92 36 120 36s58 16 50 68q-6-26-24-38-34 24-60 18-12 8-16 20z',
  },
  long: {
    behind: 'M120 28c-54 0-66 42-64 84 2 44-8 70-14 92q40 20 78 8 38 12 78-8c-6-22-16-48-14-92 2-42-10-84-64-84z',
    over: 'M68 112C58 56 90 34 120 34s62 22 52 78q-8-34-52-54-42 18-52 54z',
  },
  bun: {
    behind: 'M120 10a23 23 0 1 1 0 46a23 23 0 1 1 0-46z',
    over: 'M70 104C60 50 92 34 120 34s60 16 50 70q-6-24-22-34-28-10-56 0-16 10-22 34z',
  },
  curls: {
    behind:
      'M66 120a24 24 0 0 1-6-42 26 26 0 0 1 22-38 30 30 0 0 1 40-12 30 30 0 0 1 38 14 26 26 0 0 1 22 38 24 24 0 0 1-8 40zM84 44v40h72V44z',
    over: 'M72 96a20 20 0 0 1 10-34 22 22 0 0 1 34-14 22 22 0 0 1 36 8 20 20 0 0 1 18 40q-10-20-24-24-14 10-28 0-14 12-26 4-14 6-20 20z',
  },
  tail: {
    behind: 'M150 40c50-8 62 40 46 74-8 22-4 36 2 50-30 0-46-24-40-52z',
    over: 'M70 104C60 50 92 34 120 34s60 16 50 70q-4-22-18-34-50 2-62-8-16 12-20 42z',
  },
} satisfies Record<string, Hair>

/**
 * With a coat, `top` colours only the wedge at the neck. `beard` is a colour, and leaving it out
 * means no beard.
 */
export interface Looks {
  hair: keyof typeof hair
  hairColour?: string
  top?: string
  coat?: boolean
  glasses?: boolean
  beard?: string
}

/** Head and shoulders, 240 wide and 240 high. */
export function bust({ hair: cut, hairColour = '#54463E', top = deep, coat, glasses, beard }: Looks) {
  // The type `Hair` allows reading `behind` on cuts that lack it. For 'short' it becomes an empty
  // path, which draws nothing.
  const { behind = '', over }: Hair = hair[cut]
  return (
    path(behind, hairColour)
    + path('M24 240c0-52 38-78 96-78s96 26 96 78z', coat ? white : top, coat ? `stroke="${line}" stroke-width="4"` : '')
    + (coat ? path('M86 166l34 62 34-62z', top) + glyph('plus', 160, 196, 28, { ink: colour.theme, weight: 4 }) : '')
    + path('M102 128h36v38a18 18 0 0 1-36 0z', skinLine)
    + disc(72, 106, 9, skin)
    + disc(168, 106, 9, skin)
    + path('M72 94a48 48 0 0 1 96 0v14a48 48 0 0 1-96 0z', skin)
    + (beard ? path('M88 128q32 40 64 0-2 28-32 28t-32-28z', beard) : '')
    + disc(102, 104, 4.5, ink)
    + disc(138, 104, 4.5, ink)
    + stroke('M107 127q13 11 26 0', '#B5654A', 4.5)
    + path(over, hairColour)
    + (glasses
      ? disc(102, 104, 15, 'none', `stroke="${ink}" stroke-width="4"`)
        + disc(138, 104, 15, 'none', `stroke="${ink}" stroke-width="4"`)
        + stroke('M117 102h6', ink, 4)
      : '')
  )
}
