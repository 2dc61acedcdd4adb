import type { PayoutAccountKind } from '@/api/withdrawal'

interface AccountKind {
  /** The value of `code` in the address of the form. */
  code: 'bank' | 'alipay' | 'wechat'
  name: string
  number: string
  /** Stored in place of a bank's branch. By it the store recognises the kind. */
  bankName: string
  addTitle: string
}

/** What the screens say of each kind of payout account. */
export const accountKinds: Readonly<Record<PayoutAccountKind, AccountKind>> = {
  1: { code: 'bank', name: '银行卡', number: '银行卡号', bankName: '', addTitle: '添加银行卡账号' },
  2: { code: 'alipay', name: '支付宝', number: '支付宝账号', bankName: '支付宝', addTitle: '添加支付宝账号' },
  3: { code: 'wechat', name: '微信', number: '微信号', bankName: '微信', addTitle: '添加微信账号' },
}

/** **** 1234 */
export const maskedNumber = (number: string): string => `**** ${number.slice(-4)}`

/** 王** */
export function maskedName(name: string): string {
  const [first = '', ...others] = [...name]
  return first + '*'.repeat(others.length)
}
