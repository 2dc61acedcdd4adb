import type * as HappyDom from 'happy-dom'
import { type Environment, populateGlobal } from 'vitest/runtime'
import { domBundle } from './bundleDom'

/** Node has these as well, but the app has to meet the browser's. */
const browsersOwn = ['Request', 'Response', 'MessagePort', 'fetch', 'Headers', 'AbortController', 'AbortSignal']
const browsersAddresses = ['URL', 'URLSearchParams', 'FormData']

/** Loads happy-dom from one file. Its own six hundred files would take each test file a second. */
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
