import { readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import { loadEnv, type Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { compiledAhead } from './scripts/compiledAhead.ts'
import { liveChatPage } from './scripts/liveChatPage.ts'
import { rpx } from './scripts/rpx.ts'
import { silentIcons } from './scripts/silentIcons.ts'
import { localServers } from './server/vitePlugin.ts'
import { oldestWebViews } from './scripts/oldestWebViews.ts'
import { environments, frameSources, settingFaults } from './settings.ts'

/** A build of the development environment starts with simulated devices; `PLAIN_BUILD` leaves them out, for measuring. */
const simulatedDevices: Plugin = {
  name: 'simulated-devices',
  transformIndexHtml: { order: 'pre', handler: (html) => html.replace('/src/main.ts', '/simulators/entry.ts') },
}

/** A page of the company's that leads on to somebody else's must not bring him into the app. */
const companyFramesOnly = (sources: string): Plugin => ({
  name: 'company-frames-only',
  transformIndexHtml: () => [
    { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content: `frame-src ${sources}` } },
  ],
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

/** The build ends with what has to be mended, and nothing around it. */
function refuse(reason: string): never {
  console.error(reason)
  process.exit(1)
}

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
      companyFramesOnly(frameSources(given)),
      liveChatPage(given.VITE_WEBSOCKET_URL ?? ''),
      isSample && localServers(),
      isSample && !process.env.PLAIN_BUILD && simulatedDevices,
    ],
    worker: { plugins: () => [workerLicenses] },
    css: { postcss: { plugins: [rpx(), silentIcons()] } },
    // Packages found only when a screen opens would reload the page under its user.
    optimizeDeps: {
      entries: ['simulators/**/!(*.test).{ts,vue}', 'src/**/!(*.test).{ts,vue}'],
      include: ['vant/es', 'vant/es/*/style/index'],
    },
    server: { port: 5173, host: true },
    preview: { port: 5173, host: true },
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
            env: { TZ: 'Asia/Shanghai', ...loadEnv('development', process.cwd(), 'VITE_') },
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
