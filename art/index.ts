import type { Pictures } from './draw.ts'
import { help } from './help.ts'
import { marks } from './marks.ts'
import { hosted, scenes } from './scenes.ts'

/** A file for each area in areas/ exports what it draws as `shipped` or `remote`. */
const areas = import.meta.glob<{ shipped?: Pictures; remote?: Pictures }>('./areas/*.ts', { eager: true })
const ofAreas = (kind: 'shipped' | 'remote'): Pictures =>
  Object.assign({}, ...Object.values(areas).map((area) => area[kind]))

/** By path below public/static. */
export const shipped: Pictures = { ...marks, ...scenes, ...help, ...ofAreas('shipped') }
/** By path on the picture host. */
export const remote: Pictures = { ...hosted, ...ofAreas('remote') }
