/*
 * Pins down the helpers for phone numbers, money, bank accounts and retries by examples at their
 * edges: inputs too short to mask, rounding, and the exact number of tries.
 */
import { expect, it, vi } from 'vitest'
import { checkPhoneNumber, formatBankAccountNumber, formatMoney, formatPhoneNumber, retry } from './commonUtil'

it('knows the number ranges of mainland mobile phones', () => {
  const good = ['130', '145', '153', '155', '166', '178', '189', '193', '199'].map((start) => `${start}00001111`)
  const bad = ['120', '144', '154', '164', '168', '179', '194'].map((start) => `${start}00001111`)
  // Filtering for the wrong ones makes a failure list the numbers concerned.
  expect(good.filter((phone) => !checkPhoneNumber(phone))).toEqual([])
  // The whole input must be the eleven digits: a prefix, a space or a final line break spoils it.
  bad.push('1300000111', '130000011112', '+8613000001111', ' 13000001111', '13000001111\n')
  expect(bad.filter(checkPhoneNumber)).toEqual([])
  expect(checkPhoneNumber(13000001111)).toBe(true)
})

it.each([
  ['13812345678', '138****5678'],
  [13812345678, '138****5678'],
  ['12345', '123**'],
  ['', ''],
])('masks the phone number %s as "%s"', (phone, masked) => {
  expect(formatPhoneNumber(phone)).toBe(masked)
})

// Whole amounts have no decimals, others have two. Rounding comes first, so 999.999 becomes 1,000
// and -0.001 loses its sign. 2.675 is stored slightly below that value and gives 2.67.
it.each([
  [0, '0'],
  [300, '300'],
  [0.125, '0.13'],
  [2.675, '2.67'],
  [999.999, '1,000'],
  [12345.6, '12,345.60'],
  [1234567.89, '1,234,567.89'],
  [-123, '-123'],
  [-1234.5, '-1,234.50'],
  [-0.001, '0'],
])('writes %d yuan as %s', (yuan, text) => {
  expect(formatMoney(yuan)).toBe(text)
})

// The middle is starred in groups of four: 19 digits leave 11, so 4, 4 and 3.
it.each([
  ['12345678', '12345678'],
  ['123456789', '1234 * 6789'],
  ['123400005678', '1234 **** 5678'],
  ['1234000000005678', '1234 **** **** 5678'],
  ['1234000000000005678', '1234 **** **** *** 5678'],
  [undefined, undefined],
])('masks the account %s as %s', (account, masked) => {
  expect(formatBankAccountNumber(account)).toBe(masked)
})

it('tries again after the delay until it succeeds', async () => {
  vi.useFakeTimers()
  const operation = vi.fn().mockRejectedValueOnce('first').mockRejectedValueOnce('second').mockResolvedValue('done')
  const result = retry(operation, 2, 300)
  // The tries come at 0, 300 and 600 ms; at 599 the third is still due.
  await vi.advanceTimersByTimeAsync(599)
  expect(operation).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(1)
  await expect(result).resolves.toBe('done')
})

it('fails with the last failure once no try is left', async () => {
  const operation = vi.fn().mockRejectedValueOnce('first').mockRejectedValue('last')
  await expect(retry(operation, 1, 0)).rejects.toBe('last')
  await expect(retry(operation, 0, 0)).rejects.toBe('last')
  // One retry makes two calls, none makes one.
  expect(operation).toHaveBeenCalledTimes(3)
})
