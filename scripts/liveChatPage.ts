import { fileURLToPath } from 'node:url'
import { build, type Plugin } from 'vite'
import { oldestWebViews } from './oldestWebViews.ts'

/**
 * Bundles the page's code into one plain script. A native view loads the page from the app's files, where modules do
 * not work.
 */
async function bundle(): Promise<string> {
  const built = await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    resolve: { alias: { '@': fileURLToPath(new URL('../src', import.meta.url)) } },
    build: {
      write: false,
      target: [`chrome${oldestWebViews.chrome}`, `safari${oldestWebViews.ios}`],
      lib: { entry: 'src/liveChat/liveChat.ts', formats: ['iife'], name: 'liveChat' },
    },
  })
  const [output] = [built].flat()
  const [chunk] = output && 'output' in output ? output.output : []
  if (chunk?.type !== 'chunk') throw new Error('The live-chat page was not built')
  return chunk.code
}

/**
 * The scripts of `static/live/live_chat.html`. The native view that broadcasts a live lesson loads this page, and the
 * page loads the scripts by these names. `socketUrl` is the server of the comments.
 */
export function liveChatPage(socketUrl: string): Plugin {
  const folder = 'static/live/'
  const scripts: Readonly<Record<string, () => string | Promise<string>>> = {
    [`${folder}url.js`]: () => `var LiveSocketServer = ${JSON.stringify(socketUrl)}\n`,
    [`${folder}live_chat.js`]: bundle,
  }
  return {
    name: 'live-chat-page',
    configureServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        const source = scripts[request.url?.slice(1).split('?')[0] ?? '']
        if (!source) return next()
        response.setHeader('Content-Type', 'text/javascript; charset=utf-8')
        Promise.resolve(source()).then((text) => response.end(text), next)
      })
    },
    async generateBundle() {
      for (const [fileName, source] of Object.entries(scripts))
        this.emitFile({ type: 'asset', fileName, source: await source() })
    },
  }
}
