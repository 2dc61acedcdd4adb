import { numberOf } from './answers'
import type { GradeDiscount } from './growthValue'
import { noDiscount, type FullNumDiscount, type OrderLine, type ProductKind } from './orderLine'
import { formatPrice, type Yuan } from './priceUtil'
import type { ProductSku, ProductTerms, SkuRecord, SkuValue } from './product'
import { detailCampaignSettings } from './shopCampaigns'

/*
 * The rules for buying a product: which variants there are, what a piece costs and how many one buyer may have. The app uses
 * them to show prices and to fill the order; the shop calculates again with its own.
 */

/** A product in one of its ways of sale, with everything that decides about price and limits. */
export interface Ware extends ProductTerms {
  kind: ProductKind
  /** Id of the product; in a flash sale, id of the promotion. */
  id: number
  /** The price of a product without variants. It is also shown until the variants have loaded. */
  price: Yuan
  stock: number
  /** The most pieces of one order; 0 for no limit. */
  most: number
  /** In 禾点, for a points product. */
  points: number
  /** 禾点 that one piece earns, for a product without variants. */
  earned: number
  isInternal: boolean
  sku: ProductSku
}

/** What is bought: a variant, or a product without variants. */
export interface Piece {
  /** The variant's id; 0 without variants. */
  id: number
  /** The values' ids, joined by ";". */
  valueIds: string
  /** The values' texts, each with a blank after it. */
  text: string
  /** Yuan; undefined if the shop has sent no price. Then it cannot be bought. */
  price: number | undefined
  /** The price of each piece if several are bought; undefined if it is the same. */
  manyPrice: number | undefined
  stock: number
  /** The most that one buyer may have; 0 for no limit. */
  most: number
  earned: number
}

/** One value for each attribute: the one chosen before, if the shop still has it, or else the first. */
export const chooseAgain = ({ SellAttrType, SellAttr }: ProductSku, before: readonly SkuValue[] = []): SkuValue[] =>
  SellAttrType.flatMap(({ ID }) => {
    const values = SellAttr.filter(({ SellAttrTypeId }) => SellAttrTypeId === ID)
    const isChosen = ({ SellAttrValueId }: SkuValue) =>
      before.some((value) => value.SellAttrValueId === SellAttrValueId)
    return values.find(isChosen) ?? values[0] ?? []
  })

/** Replaces the chosen value of one attribute. */
export const choose = (chosen: readonly SkuValue[], value: SkuValue): SkuValue[] =>
  chosen.map((other) => (other.SellAttrTypeId === value.SellAttrTypeId ? value : other))

/** As the shop writes a variant: the texts of its values, each with a blank after it. */
export const choiceText = (chosen: readonly SkuValue[]): string =>
  chosen.map(({ SellAttrValue }) => `${SellAttrValue} `).join('')

/** Undefined for a combination of values that does not exist. */
export function pieceOf(ware: Ware, chosen: readonly SkuValue[]): Piece | undefined {
  const { sku, price, stock, most, earned, MultipleAgePrice } = ware
  /** A product for 禾点 has no price as long as the number of points is missing. */
  const priceOf = (yuan: Yuan) => (ware.kind === 'score' && !ware.points ? undefined : numberOf(yuan))
  const manyPriceOf = (yuan: Yuan) => numberOf(yuan) || undefined
  if (!sku.SellAttrType.length) {
    const one = { id: 0, valueIds: '', text: '', stock, most, earned }
    return { ...one, price: priceOf(price), manyPrice: manyPriceOf(MultipleAgePrice) }
  }
  const valueIds = chosen.map(({ SellAttrValueId }) => SellAttrValueId).join(';')
  const record = sku.ProSkuInfo.find(({ ID, SellAttrIds }) => ID > 0 && SellAttrIds === valueIds)
  return (
    record && {
      id: record.ID,
      valueIds,
      text: choiceText(chosen),
      price: priceOf(record[priceField(ware)]),
      manyPrice: manyPriceOf(record.MultipleAgePrice),
      stock: record.Num,
      most: (ware.kind === 'rush' && record.MaxSaleCount) || most,
      earned: record.GiveIntegral,
    }
  )
}

/** Whether nothing is left: in a flash sale of the chosen variant, otherwise of all variants. */
export const isSoldOut = ({ kind, stock, sku }: Ware, piece: Piece | undefined): boolean =>
  kind === 'rush' || !sku.SellAttrType.length
    ? (piece?.stock ?? stock) === 0
    : sku.ProSkuInfo.every(({ Num }) => Num === 0)

function priceField({ kind, isInternal }: Ware): keyof SkuRecord {
  if (kind === 'group') return 'GroupPrice'
  return isInternal ? 'InternalPrice' : 'SalePrice'
}

/**
 * The price of each piece from `MultipleNum` pieces on; undefined if it does not change. Group buys and purchases by the
 * company's own people have one price for any number of pieces. A member's price replaces all others.
 */
export const priceOfMany = (
  { kind, IsMultiple, MultipleNum, isInternal }: Ware,
  piece: Piece | undefined,
  member?: GradeDiscount,
): number | undefined =>
  IsMultiple === 1 && MultipleNum > 0 && (kind === 'rush' || (kind === 'normal' && !isInternal && !member?.Discount))
    ? piece?.manyPrice
    : undefined

/** The price of one piece if `count` are bought. */
export function unitPrice(
  ware: Ware,
  piece: Piece | undefined,
  count: number,
  member?: GradeDiscount,
): number | undefined {
  if (piece?.price === undefined) return undefined
  if (ware.kind === 'rush') {
    const pair = detailCampaignSettings.pairPrices.get(ware.id)
    if (pair && count >= 2) return piece.valueIds === detailCampaignSettings.firstPairVariant ? pair.first : pair.other
  }
  if (ware.kind === 'normal' && member?.Discount) return numberOf(member.DiscountPrice) || piece.price
  return (count >= ware.MultipleNum ? priceOfMany(ware, piece) : undefined) ?? piece.price
}

export function countLabel({ most }: Pick<Piece, 'most'>): string {
  return most ? `数量（每人限购${most}件）` : '数量'
}

/** A count that may be bought, as near as possible to the wanted one. */
export const allowedCount = (wanted: number, { QuotaDown }: ProductTerms, piece: Piece | undefined): number =>
  Math.max(QuotaDown, piece?.most ? Math.min(wanted, piece.most) : wanted)

/**
 * The 禾点 that a member earns. Without rounding, 100 points times 1.15 would give 114 and not 115, since binary fractions are
 * inexact.
 */
export const earnedPoints = (points: number, multiple: number): number =>
  Math.floor(Number((points * multiple).toFixed(6)))

/** What the order's page needs to know about a product besides its price. */
interface LineAbout {
  title: string
  picture: string
  /** The product's own id in a flash sale, where `Ware.id` is that of the promotion. */
  productId: number | undefined
  discount: FullNumDiscount | undefined
  groupActivityId?: number
  groupFoundId?: number
}

/** Undefined if the piece cannot be bought. */
export function orderLine(
  ware: Ware,
  piece: Piece | undefined,
  count: number,
  { title, picture, productId, discount, ...group }: LineAbout,
  member?: GradeDiscount,
): OrderLine | undefined {
  const price = unitPrice(ware, piece, count, member)
  if (!piece || price === undefined) return undefined
  const grade = ware.kind === 'normal' ? member : undefined
  return {
    ProId: ware.id,
    RushProID: productId,
    ProTitle: title,
    CurrentCash: formatPrice(price),
    BuyNum: count,
    ProImg: picture,
    SKUInfo: piece.text,
    ProAttr: piece.text,
    SKUInfoId: piece.id,
    ProAttrId: piece.id,
    SellAttrIds: piece.valueIds,
    IsIntegral: ware.IsIntegral,
    ScoreCost: ware.points,
    IsLimitDiscount: discount ? 1 : 0,
    MembGradeId: '',
    GradeName: grade?.GradeName ?? '',
    GradeDiscount: grade?.Discount ?? 0,
    IntegralMultiple: grade?.IntegralMultiple ?? 0,
    IsDeliveryTime: ware.IsDeliveryTime,
    Deliverytime: ware.Deliverytime,
    IsPickUpGoods: ware.IsPickUpGoods,
    FullNumDiscountInfo: discount ?? noDiscount,
    ...group,
  }
}
