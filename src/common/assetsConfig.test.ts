/*
 * Checks that the addresses in the picture tables lead to files in the repository, and that four
 * style colours agree. The nested tables are flattened into lists, which are split by prefix into
 * shipped files, sought in `public`, and host files, sought in `server/files`.
 */
import { existsSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { describe, expect, it } from 'vitest'
import { assetsConfig } from './assetsConfig'
import { envConfig } from './envConfig'
import { styleConfig } from './styleConfig'

type Table = { readonly [name: string]: string | Table }
/**
 * Goes down to any depth and keeps duplicates, so a file named under two keys counts twice.
 */
const addresses = (table: Table): string[] =>
  Object.values(table).flatMap((entry) => (typeof entry === 'string' ? [entry] : addresses(entry)))

const all = addresses(assetsConfig)
/** The pictures in the areas' own tables. */
const ofAreas = Object.values(import.meta.glob<Table>('../components/pages/*/pictures.ts', { eager: true })).flatMap(
  addresses,
)
const isShipped = (address: string) => address.startsWith(`${envConfig.assetsPath}/`)
/**
 * `join` appends a path that begins with "/" instead of starting again at the root.
 */
const missing = (folder: string, paths: string[]) => paths.filter((path) => !existsSync(join(folder, path)))
/**
 * An address with neither prefix stays whole and so turns up among the missing.
 */
const onHost = (addresses: string[]) =>
  addresses
    .filter((address) => !isShipped(address))
    .map((address) => address.replace(`${envConfig.pictureHostUrl}/`, ''))

describe('assetsConfig', () => {
  it('names only files that ship with the app', () => {
    const shipped = all.filter(isShipped)
    // Changes with each shipped entry that is added or removed. The five help folders are part of
    // it, since `existsSync` accepts folders too.
    expect(shipped).toHaveLength(170)
    expect(missing('public', shipped)).toEqual([])
  })

  it('takes its other pictures from the picture host, for which the local one has them all', () => {
    expect(onHost(all)).toHaveLength(16)
    expect(missing('server/files', onHost(all))).toEqual([])
  })

  it('is extended by the areas with pictures that are there', () => {
    // Without this, a glob that matches nothing would let the two checks below pass on empty
    // lists.
    expect(ofAreas).not.toEqual([])
    expect(missing('public', ofAreas.filter(isShipped))).toEqual([])
    expect(missing('server/files', onHost(ofAreas))).toEqual([])
  })

  it.each([
    ['zq947', ['1.jpg', '2.jpg', '3.jpg', '4.jpg', '5.jpg', '6.jpg', '7.jpg']],
    ['zqRT3', ['1.png', '2.png', '3.png', '4.png', '5.png']],
    ['zqRT2', ['1.png', '2.jpg', '3.jpg', '4.jpg', '5.jpg']],
    ['zqRT3NET', ['1.jpg', '2.png', '3.png', '4.png']],
    ['question', ['q1.jpg', 'q2.jpg']],
  ] as const)('%s is a folder with the pictures of its help screen', (name, files) => {
    const folder = assetsConfig.helpImage[name]
    // The file's name is simply appended, so without the final slash "947" and "1.jpg" would
    // become "9471.jpg".
    expect(folder).toMatch(/\/$/)
    expect(statSync(join('public', folder)).isDirectory()).toBe(true)
    expect(
      missing(
        'public',
        files.map((file) => folder + file),
      ),
    ).toEqual([])
  })
})

it('has one theme green', () => {
  const { quorvel_color_theme, quorvel_color_green, quorvel_color_glucose_normal, u_type_primary_light } = styleConfig
  const greens = [quorvel_color_theme, quorvel_color_green, quorvel_color_glucose_normal, u_type_primary_light]
  expect(new Set(greens)).toEqual(new Set(['#5CB64E']))
})
