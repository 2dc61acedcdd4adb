import type { ChartColor } from './chart'

/** The app's tokens as a canvas needs them. */
export interface Look {
  /** The size of small text in pixels; all other lengths follow it. */
  em: number
  font: string
  isStill: boolean
  token(name: string): string
}

/** Reads the tokens where the chart stands, each once: a moving chart asks for them in every frame. */
export function readLook(box: Element): Look {
  const style = getComputedStyle(box)
  const known = new Map<string, string>()
  return {
    em: parseFloat(style.fontSize),
    font: style.fontFamily,
    isStill: style.getPropertyValue('--chart-motion') === '0',
    token(name) {
      const value = known.get(name) ?? style.getPropertyValue(`--color-${name}`).trim()
      known.set(name, value)
      return value
    },
  }
}

const tokens = { normal: 'theme', rest: 'line' } as const

function tokenOf(color: Exclude<ChartColor, `#${string}`>): string {
  return color === 'normal' || color === 'rest' ? tokens[color] : color
}

function isGiven(color: ChartColor): color is `#${string}` {
  return color.startsWith('#')
}

/** The same colour for a style. */
export function cssColor(color: ChartColor): string {
  return isGiven(color) ? color : `var(--color-${tokenOf(color)})`
}

export function paint(look: Look, color: ChartColor): string {
  return isGiven(color) ? color : look.token(tokenOf(color))
}

/** Small text in this meaning, dark enough to be read. */
export function ink(look: Look, color: ChartColor): string {
  return look.token(isGiven(color) || color === 'rest' ? 'text' : `${tokenOf(color)}-text`)
}

/** A pale ground in this meaning. */
export function tint(look: Look, color: ChartColor): string {
  return isGiven(color) ? `${color}22` : look.token(color === 'rest' ? 'ground' : `${tokenOf(color)}-tint`)
}
