/*
 * An escaped sign of an icon font gains a second declaration after its own, while ordinary or
 * empty text stays alone.
 */
import postcss from 'postcss'
import { expect, it } from 'vitest'
import { silentIcons } from './silentIcons'

it.each([
  [String.raw`content:"\e660"`, String.raw`content:"\e660";content:"\e660" / ""`],
  [`content:"*"`, `content:"*"`],
  [`content:""`, `content:""`],
])('%s', (given, expected) => {
  expect(postcss([silentIcons()]).process(`a{${given}}`, { from: undefined }).css).toBe(`a{${expected}}`)
})
