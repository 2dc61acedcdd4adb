import type { Purchase } from '../product/catalogue'
import { perOwner } from '../world/collections'
import { isNew, type User } from '../world/users'

/** One line of somebody's cart; its price is looked up when it is asked for. */
export interface CartLine {
  id: number
  productId: number
  /** The variant; 0 without variants. */
  skuId: number
  count: number
}

export const cartOf = perOwner((user: User): CartLine[] => {
  if (isNew(user)) return []
  const lines = [
    { productId: 306, skuId: 0, count: 2 },
    { productId: 307, skuId: 0, count: 1 },
    { productId: 74, skuId: 74_000, count: 1 },
  ]
  return lines.map((line, index) => ({ id: user.id * 10 + index, ...line }))
})

export const purchaseOf = ({ productId, skuId, count }: CartLine): Purchase => ({
  kind: 'normal',
  id: productId,
  skuId,
  count,
})

/** The lines with these ids, which the request joins by ",". */
export function cartLines(user: User, cartIds: string): CartLine[] {
  const ids = String(cartIds).split(',').map(Number)
  return cartOf(user).filter(({ id }) => ids.includes(id))
}
