import type { ChartColor } from './chart'

/**
 * Gives a colour as a CSS value: for areas and signs, for small text (dark enough to read), or for a pale background.
 */
export function cssColor(color: ChartColor, use: 'sign' | 'text' | 'tint' = 'sign'): string {
  if (isGiven(color)) return { sign: color, text: 'var(--color-text)', tint: `${color}22` }[use]
  if (color === 'rest') return `var(--color-${{ sign: 'line', text: 'text', tint: 'ground' }[use]})`
  return `var(--color-${color === 'normal' ? 'theme' : color}${use === 'sign' ? '' : `-${use}`})`
}

const isGiven = (color: ChartColor): color is `#${string}` => color.startsWith('#')

/** Gives a function that turns CSS values into plain colours for a canvas, which cannot read CSS variables. */
export function painterFor(element: Element): (color: string) => string {
  const style = getComputedStyle(element)
  return (color) => color.replace(/^var\((.+)\)$/, (_, token: string) => style.getPropertyValue(token).trim())
}
