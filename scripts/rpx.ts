import type { Declaration, Plugin } from 'postcss'

/** The properties that set a text's size, and the variables of the app and its control kit that hold one. */
const isTextSize = /^(font|font-size|line-height|--text-.+|--.+(font-size|line-height).*)$/

/**
 * `rpx` as a CSS unit: 750 of them span a phone's screen. It becomes a multiple of `--rpx`,
 * which `src/styles/base.css` lets follow the screen's width up to 480 px.
 *
 * Text sizes, in `rpx` or `px`, also become multiples of `--text-scale`, the phone's own text size (`src/platform/textScale.ts`).
 */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    // `Once` and not `Declaration`, which PostCSS would call again for each changed declaration.
    Once(root) {
      root.walkDecls(/./, translate)
    },
  }
}

function translate(declaration: Declaration): void {
  const isText = isTextSize.test(declaration.prop)
  if (!declaration.value.includes(isText ? 'px' : 'rpx')) return
  declaration.value = declaration.value.replace(
    /(?<![\w.#-])(-?\d*\.?\d+)(r?px)\b/g,
    (length: string, count: string, unit: string) => {
      if (Number(count) === 0) return '0px'
      const factors = [unit === 'rpx' && 'var(--rpx)', isText && 'var(--text-scale)'].filter(Boolean)
      return factors.length ? `calc(${[unit === 'rpx' ? count : length, ...factors].join(' * ')})` : length
    },
  )
}
