import type { OrderLine } from './orderLine'
import { formatPrice } from './priceUtil'

/**
 * `PromoteType` of a discount on every second or third piece alone. All other discounts are for all pieces together.
 */
const singlePiecePromotion = 3

/** One piece of a line whose second or third piece is cheaper. The screen shows each piece by itself. */
export interface SinglePiece extends OrderLine {
  isSingleDiscount: boolean
}

interface LineGroups<Line> {
  /** Their pieces are counted together for a discount such as "three pieces at 85 %". */
  numFullDiscountProducts: Line[]
  normalProducts: Line[]
  /** One group for each product with enough pieces, cut into single ones. */
  numFullDiscountSingleProducts: (Line & SinglePiece)[][]
}

/** How many pieces to add for the next cheaper one. 0 if the last piece already is cheaper, or if none can be. */
export function missingPieces(count: number, fullNum: number): number {
  const rest = fullNum > 0 ? count % fullNum : 0
  return rest && fullNum - rest
}

/** `missingPieces` for a line of an order; 0 if it has no discount on single pieces. */
export const piecesToNextDiscount = ({ BuyNum, FullNumDiscountInfo }: OrderLine): number =>
  FullNumDiscountInfo?.PromoteType === singlePiecePromotion ? missingPieces(BuyNum, FullNumDiscountInfo.FullNum) : 0

/**
 * Groups the lines of an order for the screen. The price is not calculated from these groups, but from the lines themselves.
 */
export function classifyProducts<Line extends OrderLine>(lines: readonly Line[]): LineGroups<Line> {
  const groups: LineGroups<Line> = {
    numFullDiscountProducts: [],
    normalProducts: [],
    numFullDiscountSingleProducts: [],
  }
  const byProduct = new Map<number, (Line & SinglePiece)[]>()
  for (const line of lines) {
    const { PromoteType = 0, FullNum = 0 } = line.FullNumDiscountInfo ?? {}
    if (PromoteType !== singlePiecePromotion) {
      const isTogether = Number(line.IsLimitDiscount) === 1
      groups[isTogether ? 'numFullDiscountProducts' : 'normalProducts'].push(line)
    } else if (!(FullNum > 0) || line.BuyNum < FullNum) groups.normalProducts.push(line)
    else {
      const pieces = byProduct.get(line.ProId) ?? []
      for (let place = 1; place <= line.BuyNum; place++)
        pieces.push({ ...line, BuyNum: 1, isSingleDiscount: place % FullNum === 0 })
      byProduct.set(line.ProId, pieces)
    }
  }
  groups.numFullDiscountSingleProducts = [...byProduct.values()]
  return groups
}

/** The price that is shown for one piece. The discount on a single piece is only shown in a member's price. */
export function piecePrice({
  CurrentCash,
  GradeDiscount = 0,
  FullNumDiscountInfo,
  isSingleDiscount,
}: OrderLine & Partial<SinglePiece>): string {
  if (!(GradeDiscount > 0 && isSingleDiscount)) return formatPrice(CurrentCash)
  const share = Number(formatPrice((FullNumDiscountInfo?.Discount ?? 10) / 10))
  return formatPrice(Number(CurrentCash) * share)
}

/** Names of the gifts of a cart's line, which come as "1,name|2,name". */
export const getInfoArr = (gifts = ''): string[] =>
  gifts
    .split('|')
    .map((gift) => gift.split(',')[1] ?? '')
    .filter(Boolean)
