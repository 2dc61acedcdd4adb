import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import { loadEnv, normalizePath, type Plugin, resolveConfig } from 'vite'
import { defineConfig } from 'vitest/config'
import { compiledAhead } from './scripts/compiledAhead.ts'
import { liveChatPage } from './scripts/liveChatPage.ts'
import { refuse } from './scripts/refuse.ts'
import { rpx } from './scripts/rpx.ts'
import { silentIcons } from './scripts/silentIcons.ts'
import { localServers } from './server/vitePlugin.ts'
import { aheadMs } from './server/world/times.ts'
import { oldestWebViews } from './scripts/oldestWebViews.ts'
import { environments, frameSources, ownFiles, settingFaults } from './settings.ts'
import { homeZone } from './testing/phone.ts'

/** A build of the development environment starts with simulated devices; `PLAIN_BUILD` leaves them out, for measuring. */
const simulatedDevices: Plugin = {
  name: 'simulated-devices',
  transformIndexHtml: { order: 'pre', handler: (html) => html.replace('/src/main.ts', '/simulators/entry.ts') },
}

/**
 * Markup that has slipped through can run nothing: scripts are the app's own files and the one within its page. The history of
 * an insulin pump is read by WebAssembly, which iOS 15 allows only together with `eval`. Frames take the company's pages,
 * also when one of them leads on to somebody else's.
 */
const contentSecurity = (frames: string): Plugin => ({
  name: 'content-security',
  transformIndexHtml: {
    order: 'post',
    handler: (html, { server }) => {
      const inline = [...html.replaceAll('\r\n', '\n').matchAll(/<script>(.*?)<\/script>/gs)].map(
        ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
      )
      const content = [
        `script-src ${ownFiles} 'unsafe-eval' ${inline.join(' ')}`,
        `frame-src ${frames}`,
        "object-src 'none'",
        "base-uri 'none'",
        ...(server ? ["worker-src 'self' blob:"] : []), // the page connects again by it when the server has started anew
      ].join('; ')
      return [{ tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content } }]
    },
  },
})

/** The build lists the licences of what is in the app's own bundle, and not of what only a worker takes. */
const workerLicenses: Plugin = {
  name: 'worker-licenses',
  generateBundle(_, bundle) {
    const modules = Object.values(bundle).flatMap((file) => (file.type === 'chunk' ? file.moduleIds : []))
    const packages = new Set(modules.flatMap((id) => /^.*node_modules\/(?:@[^/]+\/)?[^/]+/.exec(id)?.[0] ?? []))
    for (const folder of packages)
      this.emitFile({
        type: 'asset',
        fileName: `license-${basename(folder)}.txt`,
        source: readFileSync(join(folder, 'LICENSE')),
      })
  },
}

/** The controls by their folders: each has a style of its own, which a screen imports without the ending of its file. */
const controlsFolder = 'node_modules/vant/es'
const controls = readdirSync(controlsFolder).filter((name) => existsSync(join(controlsFolder, name, 'style')))

const here = normalizePath(process.cwd()).replace(/[^\w/]/g, '\\$&') // no sign of a folder's name belongs to the pattern
const nativeProjects = `${here}/{android,ios}/**`

/** What is never given out: the native projects, where keys for signing lie, and all that Vite withholds by itself. */
const { server: standard } = await resolveConfig({ configFile: false }, 'serve')
const withheld = [...standard.fs.deny, nativeProjects]

export default defineConfig(({ command, mode }) => {
  const given = loadEnv(mode, process.cwd(), 'VITE_')
  if (command === 'build' && mode !== 'development') {
    if (!environments.includes(mode))
      refuse(`There is no environment "${mode}"; choose one of ${environments.join(', ')}`)
    const faults = settingFaults(given)
    if (faults.length) refuse(`The ${mode} build needs .env.${mode} (see .env.sample):\n  ${faults.join('\n  ')}`)
  }
  const isSample = mode === 'development'
  // Node takes the controls as they are, without their styles, much faster than their sources.
  const isUnitTest = command === 'serve' && !!process.env.VITEST
  return {
    base: './',
    // How far the servers' clock is ahead of UTC: real ones go by China's.
    define: { 'import.meta.env.SERVERS_AHEAD_MS': isSample ? aheadMs : 8 * 3_600_000 },
    resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
    plugins: [
      vue({ features: { optionsAPI: false } }),
      // Vant's controls come into a screen by their tag alone, each with its own style.
      components({
        dirs: [],
        resolvers: [VantResolver(isUnitTest ? { importStyle: false, module: 'cjs' } : {})],
        dts: false, // Vant's own types say what each tag takes
      }),
      compiledAhead(['start', 'platform', 'vue', 'TimeCurve']),
      contentSecurity(frameSources(given)),
      liveChatPage(given.VITE_WEBSOCKET_URL ?? ''),
      isSample && localServers(),
      isSample && !process.env.PLAIN_BUILD && simulatedDevices,
    ],
    worker: { plugins: () => [workerLicenses] },
    css: { postcss: { plugins: [rpx(), silentIcons()] } },
    // Packages found only when a screen opens would reload the page under its user.
    optimizeDeps: {
      entries: ['simulators/**/!(*.test).{ts,vue}', 'src/**/!(*.test).{ts,vue}'],
      include: ['vant/es', ...controls.map((name) => `vant/es/${name}/style/index`)],
    },
    server: { port: 5173, fs: { deny: withheld }, watch: { ignored: [nativeProjects] } },
    preview: { port: 5173 },
    build: {
      target: ['es2022', `chrome${oldestWebViews.chrome}`, `safari${oldestWebViews.ios}`],
      modulePreload: { polyfill: false },
      chunkSizeWarningLimit: 700,
      license: { fileName: 'licenses.md' },
      rolldownOptions: {
        output: {
          // The start comes in a few files in place of seventy: what every screen needs, the home tab, and what follows on it.
          // Three of them are code, so that three threads compile at once.
          // The entries themselves must stay out: they wait for others, such as the privacy prompt, whose code is in part the same.
          // What many screens have in common comes while the first one is read, and what the shop's have with the first of them;
          // the strip of its flash sale stands on other tabs, too.
          codeSplitting: {
            groups: [
              { name: 'start', tags: ['$initial'], test: /(?<!index\.html|[\\/](main|entry)\.ts)$/, priority: 3 },
              { name: 'vue', tags: ['$initial'], test: /node_modules[\\/]@vue/, priority: 4 },
              { name: 'platform', tags: ['$initial'], test: /src[\\/]platform[^?]*\.ts$/, priority: 4 },
              { name: 'common', minShareCount: 12, priority: 2 },
              {
                name: 'shop',
                test: /src[\\/](api[\\/](shop|product|promotion|group|order|growth)|components[\\/]pages[\\/]shop[\\/](?!shopMainRush))/,
                minShareCount: 2,
              },
              { name: 'home-more', test: /[\\/](HomeFoot\.vue|patientCards\.ts|messages\.ts)$/, priority: 1 },
            ],
          },
        },
      },
    },
    test: {
      restoreMocks: true,
      silent: 'passed-only',
      maxConcurrency: 12, // windows in which screens are opened, which wait most of the time
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            environment: './testing/dom.ts',
            globalSetup: ['testing/bundleDom.ts'],
            setupFiles: ['testing/setup.ts'],
            include: ['{src,server,simulators,scripts}/**/*.test.ts'],
            testTimeout: 20_000, // some walk through a whole day, on a machine that does other things, too
            env: { TZ: homeZone, ...loadEnv('development', process.cwd(), 'VITE_') },
            css: false,
          },
        },
        {
          extends: true,
          test: {
            name: 'browser',
            include: ['e2e/**/*.test.ts'],
            globalSetup: ['testing/serveApp.ts'],
            testTimeout: 60_000,
            hookTimeout: 60_000,
            expect: { poll: { timeout: 10_000 } },
          },
        },
      ],
    },
  }
})
