import type { FullNumDiscount } from '@/api/orderLine'
import type { World } from '../world/world'

/** What is priced and kept in stock: a variant, or a product without variants. Money is yuan. */
export interface Piece {
  price: number
  /** For the company's own people. */
  internalPrice: number
  /** For each piece when somebody takes at least `manyFrom` of them. */
  manyPrice: number
  /** 禾点 that one piece earns. */
  givenPoints: number
  stock: number
}

export interface Variant extends Piece {
  id: number
  /** One value for each attribute, in their order. */
  values: readonly AttributeValue[]
}

export interface AttributeValue {
  id: number
  text: string
}

export interface Product extends Piece {
  id: number
  title: string
  note: string
  /** A few words that make one want it. */
  slogan: string
  classId: string
  isOnSale: boolean
  /** What it costs in 禾点, besides `price`; 0 where it is sold for money alone. */
  points: number
  /** From so many pieces on each costs `manyPrice`; 0 for never. */
  manyFrom: number
  least: number
  /** The most that one order may have; 0 for no limit. */
  most: number
  sold: number
  attributes: readonly { id: number; name: string; values: readonly AttributeValue[] }[]
  variants: Variant[]
  /** 禾点 may pay a part of it. */
  takesPoints: boolean
  /** It can be picked up at a hospital. */
  isPickUp: boolean
  /** The buyer may choose until this day when it is sent; empty where he may not. */
  latestDelivery: string
  discount?: FullNumDiscount
  gifts: readonly string[]
}

/** A piece in a sale, by the variant's id; 0 for a product without variants. */
export type SalePrices = Map<number, { price: number; stock: number; most: number; pairPrice?: number }>

export interface FlashSale {
  id: number
  productId: number
  start: Date
  end: Date
  sold: number
  prices: SalePrices
}

export interface GroupActivity {
  id: number
  productId: number
  end: Date
  /** How many buyers make a group. */
  size: number
  sold: number
  prices: SalePrices
}

export interface Shop {
  products: Product[]
  flashSales: FlashSale[]
  groupActivities: GroupActivity[]
}

export function buildProducts(_world: World): Shop {
  return { products: [], flashSales: [], groupActivities: [] }
}
