import { formatPrice, sentAmount, type Yuan } from '@/api/priceUtil'
import type { TaxDeductionQuote, WithdrawalSettings } from '@/api/withdrawal'
import { formatNumber } from '@/common/numberFormat'

/**
 * What workload is worth, in yuan. It is rounded to the cent, or a rounding error of the phone might lift it over a
 * limit.
 */
export const expectedAmount = (workload: string, yuanPerUnit: number): string =>
  formatNumber(Number(workload) * yuanPerUnit, 2)

type Limits = Pick<WithdrawalSettings, 'MinWithdrawal' | 'MaxWithdrawal'>

/** Which limit of a single withdrawal the amount breaks. A limit of "0" stands for none. */
export function passedLimit(amount: string, { MinWithdrawal, MaxWithdrawal }: Limits): 'least' | 'most' | undefined {
  if (Number(MaxWithdrawal) && Number(amount) > Number(MaxWithdrawal)) return 'most'
  return Number(MinWithdrawal) && Number(amount) < Number(MinWithdrawal) ? 'least' : undefined
}

/** Explains the tax in one line, as far as that is possible. */
export function taxExplanation({ currTaxDeduction: tax, applyTotal: total }: TaxDeductionQuote): string {
  if (tax <= 0 || total === undefined) return ''
  const elsewhere = '税费计算方法请参右上说明'
  if (total > 4000) return `本月累计提取已超4000元，${elsewhere}`
  // For a later withdrawal in the same month less is withheld, since the earlier ones were taxed already. So the
  // formula below would not add up.
  if (Math.abs((total - 800) * 0.2 - tax) > 0.01) return `本月累计提取${total}元，${elsewhere}`
  return `（本月累计提取${total}元 - 800免税额）x 20%个税点 = ${tax} 元`
}

/** What is left once the tax is withheld. */
export const realAmount = (amount: string, { currTaxDeduction }: TaxDeductionQuote): string =>
  formatPrice(Number(amount) - currTaxDeduction)

/** The amount that a withdrawal has paid, without the sign that the store's lists write before it. */
export const paidText = (yuan: Yuan): string => sentAmount(String(yuan).replace(/^[+-]/, ''))
