/*
 * Parses the styles of the `.css` and `.vue` files under `src` once, when the module loads, and
 * both tests share the result. The first walks the rules and asks `newPartsOf` for whatever the
 * compatibility data calls too new for the oldest web views. The second looks for classes that
 * several components style.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import postcss, { type ChildNode } from 'postcss'
import { expect, it } from 'vitest'
import { oldestWebViews } from './oldestWebViews'

/**
 * A node of the data: its own support stands under `__compat`, and features inside it, such as the
 * values of a property, under their names.
 */
interface Feature {
  __compat?: { support: Record<string, Since | Since[]> }
  [name: string]: unknown
}
interface Since {
  version_added: string | false | null
  flags?: unknown
}

// The same data by which eslint checks the scripts.
const byEslint = createRequire(createRequire(import.meta.url).resolve('eslint-plugin-compat'))
const { css } = byEslint('@mdn/browser-compat-data') as { css: Record<string, Record<string, Feature>> }

/** Without these, a screen is a little less smooth but still complete. */
const refinements =
  /^(container-type|contain-intrinsic-size|content-visibility|cursor|field-sizing|overflow-anchor|overscroll-behavior(-[xy])?|resize|scrollbar-(color|width)|text-size-adjust|text-spacing-trim|text-wrap)$/

/**
 * Whatever the data does not list counts as old, so custom properties and the names of animations
 * pass. Otherwise both browsers need an entry without flags that is early enough: Chrome 105
 * passes, 106 does not. A `version_added` of false or null parses to NaN, which fails the
 * comparison.
 */
const isOld = (feature: unknown): boolean => {
  const support = (feature as Feature | undefined)?.__compat?.support
  return (
    !support
    || Object.entries({ chrome: oldestWebViews.chrome, safari_ios: oldestWebViews.ios }).every(([browser, oldest]) =>
      [support[browser]]
        .flat()
        .some((since) => since && !since.flags && parseFloat(`${since.version_added}`) <= +oldest),
    )
  )
}

/**
 * Functions and units lie at different depths of the data. This index finds them by their bare
 * name, and has to be filled before `newPartsOf` looks something up.
 */
const functions = new Map<string, unknown>()
const collect = (features: object): void => {
  for (const [name, feature] of Object.entries(features))
    if (name !== '__compat') {
      functions.set(name, feature)
      collect(feature as object)
    }
}
collect(css.types!)

/** The build writes `<` and `>` as `not (…)`. Browsers know that since they know `or`. */
const isNewQuery = (params: string): boolean =>
  /[<>](?!=)|\bor\b|\bnot \(/.test(params) && !isOld(css['at-rules']!.media!.or_syntax)

/** The parts of a style that an old web view ignores. */
function* newPartsOf(node: ChildNode): Generator<string> {
  if (node.type === 'atrule' && !isOld(css['at-rules']![node.name])) yield `@${node.name}`
  if (node.type === 'atrule' && node.name === 'media' && isNewQuery(node.params)) yield `@media ${node.params}`
  if (node.type === 'rule')
    for (const [part, name = ''] of node.selector.matchAll(/::?([a-z][\w-]*)/g))
      if (!isOld(css.selectors![name])) yield part
  // Only declarations go on from here.
  if (node.type !== 'decl' || refinements.test(node.prop) || node.prop.startsWith('-webkit-')) return
  const property = css.properties![node.prop]
  if (!isOld(property)) yield node.prop
  // Words inside addresses and quoted texts are no keywords, and would be looked up as such.
  const value = node.value.replace(/url\(.*?\)|"[^"]*"|'[^']*'/g, '')
  for (const [word] of value.matchAll(/(?<![\w-])[a-z][\w-]*(?!\()/g))
    if (!isOld(property?.[word])) yield `${node.prop}: ${word}`
  for (const [part, name = ''] of value.matchAll(/([a-z][\w-]*)\(/g)) if (!isOld(functions.get(name))) yield `${part})`
  // All container units share one entry in the data, so `5cqw` is looked up as
  // `container_query_length_units`, but `2rlh` as `rlh`.
  for (const [part, unit = ''] of value.matchAll(/[\d.]+((?:r?lh|r?cap|r?ic|rex|rch|cq)\w*)/g))
    if (!isOld(functions.get(unit.startsWith('cq') ? 'container_query_length_units' : unit))) yield part
}

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\.(css|vue)$/.test(file))
  .map((file) => {
    const source = readFileSync(`src/${file}`, 'utf8')
    // In a `.vue` file, everything before the first style block counts as the template, the script
    // included. Everything after it is parsed as CSS, so style blocks have to come last.
    const [template = '', ...styles] = file.endsWith('.css') ? ['', source] : source.split(/<style.*?>|<\/style>/)
    return { file, template, styles: postcss.parse(styles.join('\n')) }
  })

it('the oldest web views know all styles, or find others beside an @supports', () => {
  const faults = files.flatMap(({ file, styles }) => {
    const found: string[] = []
    const look = (nodes: readonly ChildNode[] = []): void => {
      for (const node of nodes) {
        for (const part of newPartsOf(node)) found.push(`${file}: ${part}`)
        if ('nodes' in node && !(node.type === 'atrule' && node.name === 'supports')) look(node.nodes)
      }
    }
    look(styles.nodes)
    return found
  })
  expect(faults).toEqual([])
})

/**
 * A screen's styles stay after it has closed. If another one uses the same class, it would look different from then on.
 */
it('no two components style a class that both have', () => {
  const owners = new Map<string, Set<string>>()
  for (const { file, template, styles } of files) {
    const classes = new Set(
      [...template.matchAll(/class="(.*?)"/g)].flatMap(([, names = '']) => names.match(/[\w-]+/g) ?? []),
    )
    styles.walkRules(({ selectors }) => {
      for (const selector of selectors) {
        // Only a class at the very start of a selector counts, and only if it stands alone there:
        // `.card:hover` and `.card .title` give `card`, `.card.open` gives nothing.
        const name = /^\.([\w-]+)(?=$|[\s:>+~])/.exec(selector)?.[1]
        if (name && classes.has(name)) owners.set(name, (owners.get(name) ?? new Set()).add(file))
      }
    })
  }
  expect([...owners].filter(([, { size }]) => size > 1)).toEqual([])
})
