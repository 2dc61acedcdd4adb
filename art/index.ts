import { bloodPressure } from './bloodPressure.ts'
import type { Pictures } from './draw.ts'
import { help } from './help.ts'
import { marks } from './marks.ts'
import { hosted, scenes } from './scenes.ts'

/** By path below public/static. */
export const shipped: Pictures = { ...marks, ...scenes, ...help }
/** By path on the picture host. */
export const remote: Pictures = { ...hosted, ...bloodPressure }
