import { at, box, colour, disc, glyph, path, stroke, text } from './draw.ts'

const { theme, white, blood, line, ink } = colour
/** The edge of a device. */
export const casing = `stroke="${line}" stroke-width="5"`

/** The meter's outline, 240 wide and 400 high. */
export const meterCase = (fill: string) =>
  path('M44 0H196A44 44 0 0 1 240 44V304A96 96 0 0 1 144 400H96A96 96 0 0 1 0 304V44A44 44 0 0 1 44 0z', fill, casing)

/** The test strip, its sample end up; 44 wide, 130 high. */
export const strip = (filled = false) =>
  box(0, 0, 44, 130, 8, white, `stroke="${line}" stroke-width="4"`)
  + path('M14 2h16v22a8 8 0 0 1-16 0z', filled ? blood : '#F3D9A8')
  + stroke('M16 60v50M28 60v50', line, 4)

interface MeterFace {
  value?: string
  below?: string
  withStrip?: boolean | 'filled'
}
/** A glucose meter, 240 wide and 400 high; a strip stands 96 out of its top. */
export const meter = ({ value = '', below = '', withStrip = false }: MeterFace = {}) =>
  (withStrip ? at(98, -96, 1, strip(withStrip === 'filled')) : '')
  + meterCase(white)
  + box(26, 36, 188, 158, 22, '#3C443E')
  + box(38, 48, 164, 134, 12, '#DCEAD7')
  + text(120, below ? 122 : 136, value, { size: value.length > 3 ? 58 : 68, weight: 'bold' })
  + text(120, 160, below, { size: 24, fill: colour.text })
  + disc(46, 262, 20, '#E4E2DB')
  + disc(194, 262, 20, '#E4E2DB')
  + disc(120, 288, 46, theme)
  + text(120, 305, 'C', { size: 46, fill: white, weight: 'bold' })

export const drop = () => path('M0-22c9 12 16 20 16 30a16 16 0 0 1-32 0c0-10 7-18 16-30z', blood)

/** The lancing pen, its needle end down; 64 wide, 290 high. */
export const pen = () =>
  box(4, 0, 56, 210, 26, colour.blue)
  + box(14, 40, 36, 56, 12, '#D5E6F6')
  + path('M8 200h48l-8 60a12 12 0 0 1-32 0z', white, casing)
  + stroke('M32 276v14', colour.grey, 5)

/** A phone with the newest reading on it; 220 wide, 420 high. Beside a text of the app it needs no `words`. */
export const phone = (value: string, words = '', unit = 'mmol/L') =>
  box(0, 0, 220, 420, 34, ink)
  + box(12, 12, 196, 396, 24, colour.ground)
  + path('M12 36a24 24 0 0 1 24-24H184a24 24 0 0 1 24 24V84H12z', theme)
  + glyph('sail', 88, 26, 44, { ink: white, fill: white, weight: 0.6 })
  + box(28, 108, 164, 150, 16, white)
  + text(110, 190, value, { size: value.length > 4 ? 44 : 62, weight: 'bold', fill: colour.deep })
  + text(110, 228, unit, { size: 22, fill: colour.text })
  + text(110, 308, words, { size: 24, fill: colour.deep, weight: 'bold' })
  + (words
    ? glyph('check-circle', 86, 326, 48, { ink: theme, weight: 2 })
    : glyph('check-circle', 70, 286, 80, { ink: theme, weight: 2 }))

/** Waves between two devices. */
export const waves = (x: number, y: number, size: number) => glyph('wifi', x, y, size, { ink: theme, weight: 2 })
