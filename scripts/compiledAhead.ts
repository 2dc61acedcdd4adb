import type { Plugin } from 'vite'

/**
 * Must stand at the very beginning of the file. A `banner` does not help: the bundler puts lines of its own before it.
 */
const remark = '//# allFunctionsCalledOnLoad\n'

/**
 * Web views compile each function when it is first called, while the user waits. Nearly all functions of these chunks
 * are called at once, so this has them compiled ahead, all together.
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
