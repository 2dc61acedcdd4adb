/*
 * Keeps the payout accounts of each counselor and decides whether money can reach them. Adding and
 * changing both check the details first, derive the remaining fields from the bank name, and then
 * make the account the default of its kind. Callers share the list that accountsOf returns and
 * change it in place, so an Account taken from it is live. Whoever needs the details of a given
 * moment has to copy them.
 */
import type { PayoutAccount, PayoutAccountKind } from '@/api/withdrawal'
import { refusalCode, refuse } from '../core/refuse'
import { perOwner } from '../world/collections'
import { type Counselor, isNew, worldOf } from '../world/users'

/**
 * Required makes every remaining field present, so records can copy them without checking for
 * gaps.
 */
export interface Account extends Required<Omit<PayoutAccount, 'withdrawalId'>> {
  ID: number
  kind: PayoutAccountKind
}

/**
 * What a counselor types in; accountFrom works out the rest.
 */
type Told = Pick<Account, 'BankAccountNumber' | 'BankName' | 'Name' | 'IDCard' | 'Mobile'>

/** A refusal whose text the app shows in a dialog of its own. */
export const toBeRead = 1004

export const accountsOf = perOwner((counselor: Counselor, world): Account[] => {
  if (isNew(counselor)) return []
  const told = { Name: counselor.name, IDCard: '110101198206180029', Mobile: counselor.phone }
  const accounts = [
    { ...told, BankAccountNumber: '6222021234567890128', BankName: '榕江银行广州天河支行' },
    { ...told, BankAccountNumber: '6217001234567890122', BankName: '样本银行广州越秀支行' },
    { ...told, BankAccountNumber: counselor.phone, BankName: '支付宝' },
  ].map((account) => accountFrom(account, world.nextId()))
  // Index 0 is the default card and index 2 the default of kind 2, so only the second card gets 0.
  for (const [index, account] of accounts.entries()) account.IsDefault = index === 1 ? 0 : 1
  return accounts
})

/**
 * Only these two exact names count as something other than a bank; any other text gives kind 1.
 */
const kindOf = (bankName: string): PayoutAccountKind => (bankName === '支付宝' ? 2 : bankName === '微信' ? 3 : 1)

function accountFrom(told: Told, ID: number): Account {
  const kind = kindOf(told.BankName)
  // A card's BankAccountName keeps the text up to the first 银行, so 榕江银行广州天河支行 becomes 榕江银行.
  // IsDefault starts at 0 and is left to the caller.
  return {
    ...told,
    ID,
    kind,
    BankAccountName: kind === 1 ? `${told.BankName.split('银行')[0] ?? ''}银行` : told.BankName,
    BankLogo: kind === 2 ? '/static/shop/shop_ali_pay.png' : '/local/files/app/img/bank/card.png',
    IsDefault: 0,
    Remark: '',
  }
}

/** Whether money can arrive there. The last digit of a card number has to fit the others. */
export function isReachable({ kind, BankAccountNumber }: Account): boolean {
  // Only card numbers carry a check digit; the other kinds always count as reachable.
  if (kind !== 1) return true
  // Counting starts from the last digit, so that one is place 0 and is never doubled, whatever the
  // length of the number.
  const sum = [...BankAccountNumber].reverse().reduce((total, digit, place) => {
    const value = Number(digit) * (place % 2 ? 2 : 1)
    // Taking 9 off a doubled value adds its two digits: 8 gives 16, which counts as 7. The sample
    // card ending in 0128 adds up to 80 and fits; ending in 0123 it gives 75 and does not.
    return total + (value > 9 ? value - 9 : value)
  }, 0)
  return sum % 10 === 0
}

/**
 * Nothing is stored until both the details and the check for a duplicate number have passed.
 */
export function addAccount(counselor: Counselor, told: Told): Account {
  check(told)
  const accounts = accountsOf(counselor)
  if (accounts.some(({ BankAccountNumber }) => BankAccountNumber === told.BankAccountNumber))
    refuse(refusalCode.refused, '该账号已存在')
  const account = accountFrom(told, worldOf(counselor).nextId())
  accounts.push(account)
  makeDefault(counselor, account)
  return account
}

export function changeAccount(counselor: Counselor, id: number | string, told: Told): Account {
  check(told)
  const account = findAccount(counselor, id)
  // Assigning into the same object keeps its ID and its place in the list. It also resets
  // IsDefault to 0, which is why makeDefault has to follow.
  Object.assign(account, accountFrom(told, account.ID))
  makeDefault(counselor, account)
  return account
}

export function removeAccount(counselor: Counselor, id: number | string): void {
  const accounts = accountsOf(counselor)
  // findAccount refuses an unknown id before splice runs; an index of -1 would take out the last
  // account instead.
  const [removed] = accounts.splice(accounts.indexOf(findAccount(counselor, id)), 1)
  // The first account left of the same kind inherits the default; without one, that kind has no
  // default.
  const next = accounts.find(({ kind }) => kind === removed?.kind)
  if (removed?.IsDefault && next) next.IsDefault = 1
}

/**
 * Both sides are compared as text because an id may arrive as a number or a string.
 */
export const findAccount = (counselor: Counselor, id: number | string): Account =>
  accountsOf(counselor).find((account) => String(account.ID) === String(id))
  ?? refuse(refusalCode.refused, '账号不存在')

/** Each kind of account has a default of its own. */
function makeDefault(counselor: Counselor, chosen: Account): void {
  // The chosen account is recognized by identity, so it must already be in the list. Accounts of
  // other kinds keep their setting.
  for (const account of accountsOf(counselor))
    if (account.kind === chosen.kind) account.IsDefault = account === chosen ? 1 : 0
}

function check({ BankAccountNumber, BankName, Name, IDCard, Mobile }: Told): void {
  if (!BankAccountNumber || !BankName || !Name || !Mobile) refuse(refusalCode.refused, '账号信息不完整')
  // Only the form is tested: 17 digits, then a digit or an X in either case. The toBeRead code
  // makes the app show the text in its own dialog.
  if (!/^\d{17}[\dXx]$/.test(IDCard)) refuse(toBeRead, '身份证号与姓名不一致，请核对后重新提交')
}
