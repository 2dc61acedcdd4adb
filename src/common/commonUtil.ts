import { pause } from '@/platform/pause'
import { noValue } from './numberFormat'

const mobileNumber = /^1(3\d|4[5-9]|5[0-35-9]|6[5-7]|7[0-8]|8\d|9[0-35-9])\d{8}$/

/** Whether this is a mainland mobile number, with nothing around its 11 digits. */
export function checkPhoneNumber(phone: string | number): boolean {
  return mobileNumber.test(String(phone))
}

/** 138****5678 */
export function formatPhoneNumber(phone: string | number): string {
  return [...String(phone)].map((character, index) => (index >= 3 && index < 7 ? '*' : character)).join('')
}

/** 1,234.50, but 1,234 for a whole amount. */
export function formatMoney(yuan: number | undefined): string {
  if (yuan === undefined) return noValue
  const text = yuan
    .toFixed(2)
    .replace('.00', '')
    .replace(/\B(?=(\d{3})+(?!\d))/g, ',')
  return text === '-0' ? '0' : text
}

/** 6222 **** **** 1234; a value too short to have a middle comes back as it is. */
export function formatBankAccountNumber<Account>(account: Account): Account | string {
  if (typeof account !== 'string' || account.length <= 8) return account
  const stars = '*'.repeat(account.length - 8).match(/.{1,4}/g) ?? []
  return [account.slice(0, 4), ...stars, account.slice(-4)].join(' ')
}

/** Runs the operation until it succeeds, at most `furtherTries` times more; then rejects with the last failure. */
export async function retry<Result>(
  operation: () => Result | Promise<Result>,
  furtherTries: number,
  delayMs: number,
): Promise<Result> {
  for (let triesLeft = furtherTries; ; triesLeft--) {
    try {
      return await operation()
    } catch (failure) {
      console.log('retry', triesLeft, failure)
      if (triesLeft <= 0) throw failure
    }
    await pause(delayMs)
  }
}
