import type { Plugin } from 'postcss'

/**
 * Makes screen readers skip signs that are drawn by a font. Old web views do not know this form, and keep the usual
 * one.
 */
export function silentIcons(): Plugin {
  return {
    postcssPlugin: 'silent-icons',
    Once(root) {
      root.walkDecls('content', (declaration) => {
        if (/^(["'])\\[ef]\w{3}\1$/i.test(declaration.value))
          declaration.cloneAfter({ value: `${declaration.value} / ""` })
      })
    },
  }
}
