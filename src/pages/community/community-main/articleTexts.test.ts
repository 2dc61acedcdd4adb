/*
 * Checks how long texts are cut and how high covers stand, at and around their limits.
 */
import { expect, it } from 'vitest'
import { coverHeight, shortened } from './articleTexts'

// The emoji takes two units, so a cut after six would leave half of it; that half is dropped.
it.each([
  ['一二三四五六', '一二三四五六'],
  ['一二三四五六七', '一二三四五六...'],
  ['一二三四五😀七', '一二三四五...'],
])('%s is shown as %s', (text, shown) => expect(shortened(text, 6)).toBe(shown))

it.each([
  [800, 500],
  [320, 320],
  [0, 360],
])('a cover of %s stands %s high', (imgHeight, shown) => expect(coverHeight({ imgHeight })).toBe(shown))
