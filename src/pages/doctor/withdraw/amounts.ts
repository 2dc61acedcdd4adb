import { amountText, formatPrice, type Yuan } from '@/api/priceUtil'
import type { TaxDeductionQuote, WithdrawalSettings } from '@/api/withdrawal'
import { formatNumber } from '@/common/numberFormat'

/** What workload is worth, in yuan. It is exact to the cent, so that no machine's fraction lifts it over a limit. */
export const expectedAmount = (workload: string, yuanPerUnit: number): string =>
  formatNumber(Number(workload) * yuanPerUnit, 2)

type Limits = Pick<WithdrawalSettings, 'MinWithdrawal' | 'MaxWithdrawal'>

/** Which limit of one withdrawal an amount passes; one of "0" does not limit it. */
export function passedLimit(amount: string, { MinWithdrawal, MaxWithdrawal }: Limits): 'least' | 'most' | undefined {
  if (Number(MaxWithdrawal) && Number(amount) > Number(MaxWithdrawal)) return 'most'
  return Number(MinWithdrawal) && Number(amount) < Number(MinWithdrawal) ? 'least' : undefined
}

/** How the tax comes about; up to 4,000 yuan a month that fits into one line. */
export function taxExplanation({ currTaxDeduction, applyTotal }: TaxDeductionQuote): string {
  if (currTaxDeduction <= 0 || applyTotal === undefined) return ''
  return applyTotal > 4000
    ? '本月累计提取已超4000元，税费计算方法请参右上说明'
    : `（本月累计提取${applyTotal}元 - 800免税额）x 20%个税点 = ${currTaxDeduction} 元`
}

/** What is left once the tax is withheld. */
export const realAmount = (amount: string, { currTaxDeduction }: TaxDeductionQuote): string =>
  formatPrice(Number(amount) - currTaxDeduction)

/** What a withdrawal has paid; the lists write a sign before it. */
export const paidText = (yuan: Yuan): string => amountText(String(yuan).replace(/^[+-]/, ''))
