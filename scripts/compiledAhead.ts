import type { Plugin } from 'vite'

/** Must be the very first in its file: a banner, which the bundler puts behind lines of its own, does nothing. */
const remark = '//# allFunctionsCalledOnLoad\n'

/**
 * Web views compile a function when it is first called, one after the other while the user waits. These chunks, nearly all of
 * which is called at once, are compiled ahead and as a whole.
 */
export const compiledAhead = (chunks: readonly string[]): Plugin => ({
  name: 'compiled-ahead',
  apply: 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type === 'chunk' && (file.isEntry || chunks.includes(file.name))) file.code = remark + file.code
      }
    },
  },
})
