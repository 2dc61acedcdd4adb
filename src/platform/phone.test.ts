/*
 * Checks the address that callPhone() hands to a spy, and that a blank number is refused.
 */
import { expect, it, vi } from 'vitest'
import { callPhone } from './phone'
import { openExternally } from './runtime'

vi.mock('./runtime', () => ({ openExternally: vi.fn() }))

// encodeURI leaves # alone, so *123# needs the extra replacement to become *123%23.
it.each([
  ['138 0000-0000', 'tel:13800000000'],
  ['+86 (10) 1234', 'tel:+86101234'],
  ['*123#', 'tel:*123%23'],
])('dials %s', async (number, url) => {
  await callPhone(number)
  expect(openExternally).toHaveBeenLastCalledWith(url)
})

it('refuses to dial nothing', async () => {
  await expect(callPhone(' ')).rejects.toThrow('no number')
})
