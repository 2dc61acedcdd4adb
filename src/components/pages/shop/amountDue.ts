import type { Yuan } from '@/api/priceUtil'
import { payEndpoints } from '@/api/shopPay'
import { RequestFailure } from '@/common/failure'
import { postShop } from '@/common/request'

/** The shop's numbers for an order of which nothing is to be paid any more. */
const nothingDue = [1001, 24_000]

/** What is due for an order; null once nothing is. */
export async function amountDue(orderNumber: string): Promise<Yuan | null> {
  try {
    const due = await postShop(payEndpoints.GetPayOrderInfo, { orderId: orderNumber })
    return Number(due) === 0 ? null : due
  } catch (failure) {
    if (failure instanceof RequestFailure && nothingDue.includes(failure.code ?? 0)) return null
    throw failure
  }
}
