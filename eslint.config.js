import { existsSync, readFileSync } from 'node:fs'
import { dirname, join, relative, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from 'eslint-plugin-vue'
import compat from 'eslint-plugin-compat'
import typescript from 'typescript-eslint'

const root = dirname(fileURLToPath(import.meta.url))

/** The floors of the house, lowest first; a file imports from its own floor or from a lower one. */
const floors = [
  ['src/platform/'],
  ['src/common/', 'src/nativeplugins/'],
  ['src/api/'],
  ['src/mixin/', 'src/components/common/'],
  ['src/components/pages/'],
  ['src/pages/'],
  ['src/'],
]
const floorOf = (path) => floors.findIndex((folders) => folders.some((folder) => path.startsWith(folder)))

/** What the local servers may take of the app besides types: the contracts with the servers, and the rules that go with them. */
const isContract = (path) => /^src\/(api\/|common\/(endpoint|ids|\w+Endpoints)\b)/.test(path)

function faultOf(from, to, typeOnly) {
  if (from.endsWith('.test.ts')) return undefined
  if (from.startsWith('src/')) {
    if (/^(server|simulators|testing|e2e|scripts)\//.test(to))
      return 'the app never imports what only development and tests have'
    if (to.startsWith('src/') && floorOf(to) > floorOf(from)) return `"${to}" stands on a higher floor`
  }
  if (from.startsWith('server/') && to.startsWith('src/') && !typeOnly && !isContract(to)) {
    return 'the local servers take from the app only src/api, endpoint tables and types'
  }
  return undefined
}

/** Where an import leads, below the root; undefined for a package. */
function targetOf(from, source) {
  if (source.startsWith('@/')) return `src/${source.slice(2)}`
  return source.startsWith('.') ? relative(root, resolve(root, dirname(from), source)) : undefined
}

const floorsApart = {
  create(context) {
    const from = relative(root, context.filename)
    const check = (node, source, typeOnly) => {
      if (typeof source?.value !== 'string') return
      const to = targetOf(from, source.value)
      const fault = to && faultOf(from, to, typeOnly)
      if (fault) context.report({ node, message: fault })
    }
    return {
      ImportDeclaration: (node) => check(node, node.source, node.importKind === 'type'),
      ExportNamedDeclaration: (node) => check(node, node.source, node.exportKind === 'type'),
      ExportAllDeclaration: (node) => check(node, node.source, node.exportKind === 'type'),
      ImportExpression: (node) => check(node, node.source, false),
    }
  },
}

const needs = new Map()

/** The files of ours that must have run before this one. Types need nothing then, and `import()` comes later. */
function neededBy(path) {
  const known = needs.get(path)
  if (known) return known
  const imports = /^(?:import|export) (?!type )(?:[\w*{][^'"=();]*? from )?'([^']+)'/gm
  const needed = [...readFileSync(join(root, path), 'utf8').matchAll(imports)].flatMap(([, source]) => {
    const target = targetOf(path, source)
    return target
      ? ['', '.ts', '.vue']
          .map((end) => target + end)
          .filter((file) => /\.(ts|vue)$/.test(file) && existsSync(join(root, file)))
      : []
  })
  needs.set(path, needed)
  return needed
}

/** Of two files that need each other it is chance which one runs first, and with what the other has not made yet. */
const noCircles = {
  create(context) {
    const start = relative(root, context.filename)
    const seen = new Set()
    const wayBack = (path) => {
      for (const next of neededBy(path)) {
        if (next === start) return [path, start]
        if (seen.has(next)) continue
        seen.add(next)
        const way = wayBack(next)
        if (way) return [path, ...way]
      }
    }
    return {
      Program(node) {
        const way = wayBack(start)
        if (way) context.report({ node, message: `this file needs itself: ${way.join(' → ')}` })
      },
    }
  },
}

/** One id comes as a number here and as a text there: strict equality would take a patient for somebody else. */
const idsBySameId = {
  create(context) {
    const { getTypeAtLocation } = context.sourceCode.parserServices
    const isId = (type) => type.getProperties().some(({ escapedName }) => String(escapedName).startsWith('__@idSpace@'))
    /** The ways in which an id of this type is written: "number", "string" or both; none for another type. */
    const waysOf = (type) =>
      (type?.isUnion() ? type.types : [type])
        .filter((part) => part && isId(part))
        .map(({ types = [] }) => types.map(({ intrinsicName, value }) => intrinsicName ?? typeof value)[0])
    const check = (node, one, other) => {
      const ways = [waysOf(one), waysOf(other)]
      if (ways.every(({ length }) => length) && new Set(ways.flat()).size > 1)
        context.report({ node, message: 'an id may be a number or a text: compare by sameId of common/ids.ts' })
    }
    return {
      'BinaryExpression[operator=/^[!=]==?$/]': (node) =>
        check(node, getTypeAtLocation(node.left), getTypeAtLocation(node.right)),
      'CallExpression[callee.property.name=/^(includes|indexOf)$/][arguments.length>0]': (node) =>
        check(node, getTypeAtLocation(node.arguments[0]), getTypeAtLocation(node.callee.object).getNumberIndexType()),
    }
  },
}

const phoneOnly = 'only src/platform touches the phone and the browser'
const phone = [
  'window',
  'navigator',
  'location',
  'history',
  'localStorage',
  'sessionStorage',
  'indexedDB',
  'fetch',
  'XMLHttpRequest',
  'WebSocket',
  'Capacitor',
]

export default typescript.config(
  { ignores: ['dist/', 'android/', 'ios/', 'look/', 'public/', 'server/files/'] },
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.ts', '**/*.vue'],
    languageOptions: {
      parserOptions: {
        parser: typescript.parser,
        projectService: true,
        tsconfigRootDir: root,
        extraFileExtensions: ['.vue'],
      },
    },
  },
  { files: ['**/*.ts'], languageOptions: { parser: typescript.parser } },
  {
    files: ['**/*.ts', '**/*.vue'],
    plugins: {
      house: { rules: { 'floors-apart': floorsApart, 'no-circles': noCircles, 'ids-by-same-id': idsBySameId } },
      '@typescript-eslint': typescript.plugin,
    },
    rules: {
      'house/floors-apart': 'error',
      'house/no-circles': 'error',
      'house/ids-by-same-id': 'error',
      // A promise that nobody waits for hides a save that failed.
      '@typescript-eslint/no-floating-promises': [
        'error',
        {
          allowForKnownSafeCalls: [
            {
              from: 'file',
              name: ['openPage', 'redirectTo', 'goBack', 'switchTab', 'relaunch'],
              path: 'src/platform/navigation.ts',
            },
          ],
        },
      ],
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/switch-exhaustiveness-check': ['error', { considerDefaultExhaustiveForUnions: true }],
      eqeqeq: 'error',
      'no-eval': 'error',
      'vue/no-v-html': 'error',
      'vue/multi-word-component-names': 'off',
    },
  },
  {
    // What the oldest web views do not know (package.json, "browserslist").
    files: ['src/**/*.ts', 'src/**/*.vue'],
    ignores: ['src/**/*.test.ts'],
    plugins: { compat },
    settings: { lintAllEsApis: true },
    rules: {
      'compat/compat': 'error',
      // It knows no methods of lists.
      'no-restricted-properties': [
        'error',
        ...['toReversed', 'toSorted', 'toSpliced', 'with'].map((property) => ({
          property,
          message: 'Chrome knows it from 110 on, Safari from 16.',
        })),
      ],
    },
  },
  {
    files: ['src/**/*.ts', 'src/**/*.vue'],
    ignores: ['src/platform/**', 'src/**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', ...phone.map((name) => ({ name, message: phoneOnly }))],
      'no-restricted-imports': [
        'error',
        {
          patterns: [{ group: ['@capacitor/*'], message: phoneOnly }],
          paths: [
            {
              name: 'vant',
              importNames: [
                'showToast',
                'showLoadingToast',
                'showDialog',
                'showConfirmDialog',
                'showNotify',
                'showImagePreview',
              ],
              message: 'dialogs and notices come from src/platform',
            },
          ],
        },
      ],
    },
  },
)
