import { icons, type IconName } from '../src/platform/icons/icons.ts'
import { styleConfig } from '../src/common/styleConfig.ts'

/** A picture as SVG text in its final size in pixels, or the frames of an animated one. */
export type Picture = string | readonly string[]
export type Pictures = Record<string, Picture>

export const colour = {
  theme: styleConfig.quorvel_color_theme,
  deep: '#35792C',
  leaf: '#BFE3B8',
  tint: '#EAF6E8',
  amber: styleConfig.quorvel_color_glucose_high,
  red: styleConfig.quorvel_color_praise_red,
  blue: '#3E86C9',
  ink: '#262B27',
  text: '#5A605B',
  grey: styleConfig.quorvel_color_dark_gray,
  line: '#CBC8C0',
  ground: '#F5F4F0',
  white: '#FFFFFF',
  skin: '#F4D3BA',
  skinLine: '#DFB393',
  blood: '#D93636',
} as const

/** Each hue has a colour for strokes on white and a pale one for the ground behind them. */
export const hues = {
  green: { line: colour.deep, tint: '#D3ECCE' },
  amber: { line: '#C77700', tint: '#FCE6BF' },
  red: { line: '#D33A3A', tint: '#FBDAD8' },
  blue: { line: '#3376B5', tint: '#D5E6F6' },
  grey: { line: colour.grey, tint: '#E9E7E1' },
} as const
export type Hue = keyof typeof hues

export const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"`
  + ` font-family="Noto Sans CJK SC, PingFang SC, Microsoft YaHei, sans-serif" stroke-linecap="round" stroke-linejoin="round">${body}</svg>`

export const at = (x: number, y: number, scale: number, body: string) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${body}</g>`

export const turned = (angle: number, x: number, y: number, body: string) =>
  `<g transform="rotate(${angle} ${x} ${y})">${body}</g>`

export const disc = (x: number, y: number, radius: number, fill: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" ${more}/>`

export const box = (x: number, y: number, width: number, height: number, radius: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}" ${more}/>`

export const path = (d: string, fill = 'none', more = '') => `<path d="${d}" fill="${fill}" ${more}/>`
export const stroke = (d: string, ink: string, width: number) =>
  path(d, 'none', `stroke="${ink}" stroke-width="${width}"`)

interface Lettering {
  size: number
  fill?: string
  weight?: 'bold' | 'normal'
  anchor?: 'start' | 'middle' | 'end'
}
export const text = (
  x: number,
  y: number,
  words: string,
  { size, fill = colour.ink, weight = 'normal', anchor = 'middle' }: Lettering,
) =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="${weight}" fill="${fill}" text-anchor="${anchor}">${words}</text>`

/** Drawings on the icons' grid that only pictures need. */
const ownGlyphs = {
  sail: 'M13 3v12.5h6.8c0-4.3-6.8-12.5-6.8-12.5zM10 8v7.5H5c.2-2.6 2.5-5.5 5-7.5zM3.5 18.5h17c-.9 1.7-2.3 2.5-4.3 2.5H7.8c-2 0-3.4-.8-4.3-2.5z',
  bubbles:
    'M9.5 4C5.6 4 2.5 6.5 2.5 9.7c0 1.8 1 3.4 2.6 4.4L4.5 16.5l2.8-1.4c.7.2 1.4.3 2.2.3M21.5 14.5c0-2.7-2.7-4.8-6-4.8s-6 2.1-6 4.8 2.7 4.8 6 4.8c.7 0 1.3-.1 1.9-.2l2.3 1.2-.5-2.1c1.4-.9 2.3-2.2 2.3-3.7zM16.3 9.7C16 6.5 13.1 4 9.5 4',
  bubble:
    'M5.5 4.5h13A1.5 1.5 0 0 1 20 6v9.5a1.5 1.5 0 0 1-1.5 1.5H11l-4 3.5V17H5.5A1.5 1.5 0 0 1 4 15.5V6a1.5 1.5 0 0 1 1.5-1.5z',
  flower:
    'M9.4 8.7A3.3 3.3 0 1 1 14.6 8.7A3.3 3.3 0 1 1 16.3 13.7A3.3 3.3 0 1 1 12 16.8A3.3 3.3 0 1 1 7.7 13.7A3.3 3.3 0 1 1 9.4 8.7zM10 12.3a2 2 0 1 0 4 0a2 2 0 1 0-4 0',
  ear: 'M12 21V10M12 10c-1.5-1.5-1.5-4.5 0-6.5 1.5 2 1.5 5 0 6.5zM12 13.5c-2.5 0-4.5-1.8-4.8-4.5 2.7.3 4.8 2 4.8 4.5zM12 13.5c2.5 0 4.5-1.8 4.8-4.5-2.7.3-4.8 2-4.8 4.5zM12 18c-2.5 0-4.5-1.8-4.8-4.5 2.7.3 4.8 2 4.8 4.5zM12 18c2.5 0 4.5-1.8 4.8-4.5-2.7.3-4.8 2-4.8 4.5z',
  yuan: 'M8 5.5l4 6 4-6M12 11.5V19M8.5 12.5h7M8.5 15.5h7',
  glass: 'M7 3.5h10l-1 6.5a4 4 0 0 1-8 0zM12 14v6.5M8.5 20.5h7M7.5 7.5h9',
  swap: 'M4 9h14M14.5 5.5L18 9l-3.5 3.5M20 15.5H6M9.5 12L6 15.5 9.5 19',
  undo: 'M8.5 5L4 9.5 8.5 14M4 9.5h10.5a5 5 0 0 1 0 10H9',
  note: 'M9 17.5V5.5l10-2V15.5M4 17.5a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0-5 0M14 15.5a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0-5 0',
  bolt: 'M13 3L5 13.5h6L10 21l8.5-11h-6z',
  percent: 'M18 6L6 18M5 7.5a2.2 2.2 0 1 0 4.4 0a2.2 2.2 0 1 0-4.4 0M14.6 16.5a2.2 2.2 0 1 0 4.4 0a2.2 2.2 0 1 0-4.4 0',
  bank: 'M3.5 9.5L12 4l8.5 5.5zM6 12.5v5M10 12.5v5M14 12.5v5M18 12.5v5M3.5 20.5h17',
  box: 'M12 3l8 4v10l-8 4-8-4V7zM4 7l8 4 8-4M12 11v10M8 5l8 4',
  badge:
    'M6.5 6h11A1.5 1.5 0 0 1 19 7.5v11a1.5 1.5 0 0 1-1.5 1.5h-11A1.5 1.5 0 0 1 5 18.5v-11A1.5 1.5 0 0 1 6.5 6zM10 6V3.5h4V6M10 11.5a2 2 0 1 0 4 0a2 2 0 1 0-4 0M8.5 17a3.6 3.6 0 0 1 7 0',
  target: 'M3 12a9 9 0 1 0 18 0a9 9 0 1 0-18 0M7.5 12a4.5 4.5 0 1 0 9 0a4.5 4.5 0 1 0-9 0M12 12v.01',
  direct: 'M4 20V9.5l5 3.5V9.5l5 3.5V4h4.5l1.5 16zM8 16.5v.01M12 16.5v.01M16 16.5v.01',
  megaphone: 'M4 10v4h3l9 4.5v-13L7 10zM19 9.5a4 4 0 0 1 0 5M8 14.5l1 4.5h2.5l-.8-3',
} as const
export type GlyphName = IconName | keyof typeof ownGlyphs

const glyphPaths: Record<GlyphName, string> = { ...icons, ...ownGlyphs }

interface Stroke {
  ink: string
  weight?: number
  fill?: string
}
/** An icon of the app, or one of the pictures' own, in a square of the given size. */
export const glyph = (
  name: GlyphName,
  x: number,
  y: number,
  size: number,
  { ink, weight = 1.75, fill = 'none' }: Stroke,
) => {
  if (!(name in glyphPaths)) throw new Error(`There is no icon "${name}"`)
  return at(x, y, size / 24, path(glyphPaths[name], fill, `stroke="${ink}" stroke-width="${weight}"`))
}

/** A small mark beside a text: the icon alone. */
export const mark = (name: GlyphName, ink: string, { fill = 'none', weight = 1.9, size = 72 } = {}) =>
  svg(size, size, glyph(name, 0, 0, size, { ink, weight, fill }))

/** The sign of a function or a kind of record, the same all over the app: an icon over a pale spot. */
export const spot = (name: GlyphName, hue: Hue = 'green', size = 144) => svg(size, size, spotAt(0, 0, size, name, hue))

export const spotAt = (x: number, y: number, size: number, name: GlyphName, hue: Hue = 'green') =>
  disc(x + size * 0.58, y + size * 0.58, size * 0.36, hues[hue].tint)
  + glyph(name, x + size * 0.1, y + size * 0.1, size * 0.8, { ink: hues[hue].line, weight: 1.6 })

/** A white icon on a filled disc: targets and ways to pay. */
export const button = (
  name: GlyphName,
  fill: string,
  { size = 144, ink = colour.white as string, weight = 1.75, solid = false } = {},
) =>
  svg(
    size,
    size,
    disc(size / 2, size / 2, size / 2, fill)
      + glyph(name, size * 0.22, size * 0.22, size * 0.56, { ink, weight, fill: solid ? ink : 'none' }),
  )

/** A small filled label with a word on it. */
export const label = (words: string, fill: string, width: number, height = 60) =>
  svg(
    width,
    height,
    box(0, 0, width, height, 12, fill)
      + text(width / 2, height * 0.7, words, { size: height * 0.55, fill: colour.white, weight: 'bold' }),
  )

/** The coin of the app's points, with an ear of grain. */
export const coin = (x: number, y: number, radius: number) =>
  disc(x, y, radius, '#F7B637')
  + disc(x, y, radius * 0.8, '#FFD573')
  + glyph('ear', x - radius * 0.62, y - radius * 0.65, radius * 1.24, { ink: '#A86400', weight: 1.5, fill: '#FFF1CC' })

/** A person without a picture. */
export const silhouette = (ground: string, figure: string, size = 240) =>
  svg(size, size, box(0, 0, size, size, 0, ground) + at(0, 0, size / 240, person(figure)))

const person = (figure: string) => disc(120, 94, 42, figure) + path('M40 240c0-52 34-86 80-86s80 34 80 86z', figure)

/** Frames of an animation that ends where it begins; `draw` gets the moment from 0 to 1. */
export const frames = (count: number, draw: (moment: number) => string): readonly string[] =>
  Array.from({ length: count }, (_, index) => draw(index / count))

/** From 0 up to 1 and back within one round. */
export const swing = (moment: number) => (1 - Math.cos(moment * 2 * Math.PI)) / 2
