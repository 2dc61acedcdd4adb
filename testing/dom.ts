import type * as HappyDom from 'happy-dom'
import { type Environment, populateGlobal } from 'vitest/runtime'
import { domBundle } from './bundleDom'

/** What a browser does its own way, although Node has it, too. */
const browsersOwn = ['Request', 'Response', 'MessagePort', 'fetch', 'Headers', 'AbortController', 'AbortSignal']
const browsersAddresses = ['URL', 'URLSearchParams', 'FormData']

/** happy-dom from one file: its six hundred small ones take a second to load, for every test file anew. */
export default {
  name: 'dom',
  viteEnvironment: 'client',
  async setup(global) {
    const { GlobalWindow } = (await import(/* @vite-ignore */ domBundle)) as typeof HappyDom
    const window = new GlobalWindow({
      console: global.console,
      url: 'http://localhost:3000',
      settings: { disableErrorCapturing: true },
    })
    const { keys, originals } = populateGlobal(global, window, {
      bindFunctions: true,
      additionalKeys: [...browsersOwn, ...browsersAddresses],
    })
    return {
      async teardown() {
        await window.happyDOM.abort()
        for (const key of keys) delete global[key]
        for (const [key, value] of originals) global[key] = value
      },
    }
  },
} satisfies Environment
