import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { version } from 'happy-dom/package.json'
import { build } from 'vite'

const folder = resolve('node_modules/.cache')
const name = `happy-dom-${version}.mjs`
export const domBundle = `${folder}/${name}`

/** Bundles happy-dom, the tests' browser, into one file. A new version of it gets a new file. */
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
