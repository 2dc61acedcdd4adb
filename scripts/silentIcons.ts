import type { Plugin } from 'postcss'

/** A sign that a font draws has no words: a screen reader passes over it. An old web view keeps the form that it knows. */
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
