import type { ChartColor } from './chart'

/** A colour as a style: for areas and signs, for small text, which must be dark enough to be read, or for a pale ground. */
export function cssColor(color: ChartColor, use: 'sign' | 'text' | 'tint' = 'sign'): string {
  if (isGiven(color)) return { sign: color, text: 'var(--color-text)', tint: `${color}22` }[use]
  if (color === 'rest') return `var(--color-${{ sign: 'line', text: 'text', tint: 'ground' }[use]})`
  return `var(--color-${color === 'normal' ? 'theme' : color}${use === 'sign' ? '' : `-${use}`})`
}

const isGiven = (color: ChartColor): color is `#${string}` => color.startsWith('#')

/** Gives the same for a canvas, which knows no tokens. */
export function painterFor(element: Element): (color: string) => string {
  const style = getComputedStyle(element)
  return (color) => color.replace(/^var\((.+)\)$/, (_, token: string) => style.getPropertyValue(token).trim())
}
