import type { Plugin } from 'postcss'

/**
 * `rpx` as a CSS unit: 750 of them span a phone's screen. It becomes a multiple of `--rpx`,
 * which `src/styles/base.css` lets follow the screen's width up to 480 px.
 */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(declaration) {
      if (!declaration.value.includes('rpx')) return
      declaration.value = declaration.value.replace(/(?<![\w.#-])(-?\d*\.?\d+)rpx\b/g, (_, count: string) =>
        Number(count) === 0 ? '0px' : `calc(${count} * var(--rpx))`,
      )
    },
  }
}
