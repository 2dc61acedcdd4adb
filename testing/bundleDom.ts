import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { version } from 'happy-dom/package.json'
import { build } from 'vite'

const folder = resolve('node_modules/.cache')
const name = `happy-dom-${version}.mjs`
export const domBundle = `${folder}/${name}`

/** Writes the package that stands for the browser into one file, once for each version. */
export default async function bundleDom(): Promise<void> {
  if (existsSync(domBundle)) return
  await build({
    configFile: false,
    logLevel: 'warn',
    ssr: { noExternal: true },
    build: {
      ssr: 'node_modules/happy-dom/lib/index.js',
      outDir: folder,
      emptyOutDir: false,
      rolldownOptions: { output: { entryFileNames: name, codeSplitting: false } },
    },
  })
}
