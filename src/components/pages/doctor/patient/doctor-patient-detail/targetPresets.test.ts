/*
 * Checks how a stored target becomes a form: which number it gets and what its lowest fasting
 * bound is.
 */
import { expect, it } from 'vitest'
import type { GlucoseTarget } from '@/api/sugarPlan'
import { targetForm } from './targetPresets'

/**
 * No preset has 7.0 as its cqgxt, so these values never match one.
 */
const own = { cqdxt: '4.4', cqgxt: '7.0', chdxt: '4.4', chgxt: '10.0' }
const strict = { cqdxt: '3.9', cqgxt: '6.1', chdxt: 3.9, chgxt: 7.8 }

// Each row holds a name, the stored target, the expected refer and the expected cqdxt. 3.9 also
// appears where nothing is stored, because the form then starts with the strict values; a single
// missing bound stays undefined.
it.each([
  ['no target', {}, undefined, 3.9],
  ['0 to 0', { cqdxt: 0, cqgxt: 0, chdxt: 0, chgxt: 0, refer: 0 }, undefined, 3.9],
  ['own values', { ...own, refer: 0 }, 0, 4.4],
  ['own values, their number an empty text', { ...own, refer: '' }, 0, 4.4],
  ['own values without their lowest', { ...own, cqdxt: null, refer: 0 }, 0, undefined],
  ['a preset', { ...strict, refer: '3' }, 3, 3.9],
  ['a preset without its values', { refer: 3 }, 3, 3.9],
  ['other values under the number of a preset', { ...own, refer: 3 }, 0, 4.4],
  ['values without a number', { ...own, refer: null }, undefined, 4.4],
])('%s', (_, stored, refer, lowest) => {
  expect(targetForm(stored as Partial<GlucoseTarget>)).toMatchObject({ refer, cqdxt: lowest })
})
