import { box, colour, path, stroke, text } from '../draw.ts'

/** The colours of things; those of the app itself are in draw.ts. */
export const paint = {
  shell: '#E4E2DB',
  shade: '#EFEDE7',
  navy: '#5C7F9E',
  sky: '#7DAEDB',
  pale: '#D5E6F6',
  gold: '#F7B637',
  honey: '#FFD573',
  cream: '#FFF1CC',
  coral: '#E8483B',
  rose: '#EFA09B',
  blush: '#FBDAD8',
  bark: '#8A5A33',
  crust: '#C58B52',
  dough: '#E3B778',
} as const

/** The fine edge of everything that is white. */
export const edge = `stroke="${colour.line}" stroke-width="5"`

/** The name on a package. */
export const lettering = (x: number, y: number, words: string, fill: string = colour.deep, size = 46) =>
  text(x, y, words, { size, fill, weight: 'bold' })

/** A folding box, 200 wide and 180 high, seen a little from its side. */
export const carton = (fill: string, side: string, front: string) =>
  path('M200 22L236 0V158L200 180z', side)
  + box(0, 20, 202, 160, 8, fill)
  + path('M4 22L38 0H236L200 22z', side)
  + front

/** A pouch that stands on its own, 190 wide and 250 high. */
export const pouch = (fill: string, top: string, front: string) =>
  path('M14 0H176V40Q190 150 184 236a14 14 0 0 1-14 14H20a14 14 0 0 1-14-14Q0 150 14 40z', fill)
  + path('M14 0H176V30H14z', top)
  + stroke('M26 15H164', colour.white, 4)
  + front

/** A bowl, 220 wide and 110 high, with what lies in it standing over its rim. */
export const bowl = (inside: string, fill: string = colour.white, more: string = edge) =>
  inside + path('M0 14H220Q214 110 146 110H74Q6 110 0 14z', fill, more)
