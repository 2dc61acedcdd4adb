import type { FullNumDiscount } from '@/api/orderLine'
import { daysBefore, timeText } from '../world/times'
import type { World } from '../world/world'
import { assortment, combinations, type Entry, flashSales, groupActivities, pieceDiscounts } from './assortment'

/** What is priced and kept in stock: a variant, or a product without variants. Money is yuan. */
interface Piece {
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

interface AttributeValue {
  id: number
  text: string
}

export interface Product extends Piece {
  id: number
  /** As the shopkeeper wrote it down. */
  entry: Entry
  title: string
  isOnSale: boolean
  /** What it costs in 禾点; 0 where it is sold for money. */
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
  /** The last day on which the buyer may have it sent; empty if they cannot choose a day. */
  latestDelivery: string
  discount?: FullNumDiscount
  gifts: readonly string[]
}

/** A piece in a sale, by the variant's id; 0 for a product without variants. */
export type SalePrices = Map<number, SalePiece>
interface SalePiece {
  price: number
  /** The price of each piece if somebody takes two or more. */
  pairPrice?: number
  stock: number
  /** The most that one buyer may have; 0 for no limit. */
  most: number
}

export interface FlashSale {
  id: number
  productId: number
  start: Date
  end: Date
  sold: number
  prices: SalePrices
  /** Only these users see the sale in lists and may buy in it. */
  onlyFor?: 'newcomers'
}

export interface GroupActivity {
  id: number
  productId: number
  end: Date
  /** How many buyers make a group. */
  size: number
  sold: number
  prices: SalePrices
  /** Groups of others that wait from the beginning, see groups.ts. */
  open: readonly (readonly [members: number, minutes: number])[]
}

/** Several products at one price. */
export interface Combination {
  id: number
  title: string
  price: number
  start: Date
  end: Date
  products: readonly { product: Product; count: number }[]
}

interface Shop {
  products: Product[]
  flashSales: FlashSale[]
  groupActivities: GroupActivity[]
  combinations: Combination[]
}

/** A sum of yuan without the dust of floating-point numbers. */
export const yuan = (sum: number): number => Math.round(sum * 100) / 100

export const variantName = ({ values }: Variant): string => values.map(({ text }) => text).join(' ')

export function buildShop(world: World): Shop {
  const now = world.now()
  const hoursOn = (hours: number) => new Date(now.getTime() + hours * 3_600_000)
  const products = assortment.map((entry) => buildProduct(entry, now))
  const productOf = (id: number) => products.find((product) => product.id === id) as Product

  return {
    products,
    flashSales: flashSales.map(({ hours: [from, to], prices, stock, most, ...sale }) => ({
      ...sale,
      start: hoursOn(from),
      end: hoursOn(to),
      prices: salePrices(productOf(sale.productId), prices, stock, most),
    })),
    groupActivities: groupActivities.map(({ days, prices, stock, most, ...activity }) => ({
      ...activity,
      end: hoursOn(24 * days),
      prices: salePrices(productOf(activity.productId), prices, stock, most),
    })),
    combinations: combinations.map(({ days: [from, to], products: parts, ...combination }) => ({
      ...combination,
      start: daysBefore(now, -from),
      end: daysBefore(now, -to),
      products: parts.map(([id, count]) => ({ product: productOf(id), count })),
    })),
  }
}

function buildProduct(entry: Entry, now: Date): Product {
  const { id, stock = 600, cheaperFrom: [manyFrom, share] = [0, 1], deliveryDays, options = [] } = entry
  const pieceAt = (price: number, stock: number): Piece => ({
    price,
    internalPrice: yuan(price * 0.8),
    manyPrice: yuan(price * share),
    givenPoints: Math.floor(price / 2),
    stock,
  })
  const prices = new Map<AttributeValue, number>()
  const attributes = options.map(({ name, values }, place) => ({
    id: 10 * id + place,
    name,
    values: values.map((value, index): AttributeValue => {
      const [text, price, valueId = 100 * id + 20 * place + index] = typeof value === 'string' ? [value] : value
      const made = { id: valueId, text }
      if (price !== undefined) prices.set(made, price)
      return made
    }),
  }))
  const variants = combinationsOf(attributes.map(({ values }) => values))
    .map((values, index): Variant => {
      const name = values.map(({ text }) => text).join(' ')
      const isOut = entry.soldOut?.some((words) => name.includes(words))
      const price = values.map((value) => prices.get(value)).find((given) => given !== undefined) ?? entry.price
      return { id: 1000 * id + index, values, ...pieceAt(price, isOut ? 0 : Math.ceil(stock / (index + 2))) }
    })
    .filter((variant) => !entry.never?.includes(variantName(variant)))

  const discount = pieceDiscounts.find(({ productIds }) => productIds.includes(id))
  return {
    ...pieceAt(entry.price, stock),
    id,
    entry,
    title: entry.title,
    isOnSale: true,
    points: entry.points ?? 0,
    manyFrom,
    least: entry.least ?? 1,
    most: entry.most ?? 0,
    sold: entry.sold,
    attributes,
    variants,
    takesPoints: entry.takesPoints ?? !entry.points,
    isPickUp: !!entry.isPickUp,
    latestDelivery: deliveryDays ? timeText(daysBefore(now, -deliveryDays)) : '',
    ...(discount && {
      discount: {
        ID: discount.id,
        TitleName: discount.title,
        StartDate: timeText(daysBefore(now, 20)),
        EndDate: timeText(daysBefore(now, -40)),
        FullNum: discount.pieces,
        Discount: discount.tenths,
        PromoteType: discount.single ? 3 : 1,
      },
    }),
    gifts: entry.gifts ?? [],
  }
}

/** Every combination of one value for each attribute. */
const combinationsOf = (lists: readonly (readonly AttributeValue[])[]): AttributeValue[][] =>
  lists.length
    ? lists.reduce<AttributeValue[][]>(
        (made, values) => made.flatMap((one) => values.map((value) => [...one, value])),
        [[]],
      )
    : []

function salePrices(
  { variants }: Product,
  prices: (typeof flashSales)[number]['prices'],
  stock: number,
  most: number,
): SalePrices {
  if (!variants.length) return new Map([[0, { price: prices as number, stock, most }]])
  return new Map(
    variants.flatMap((variant): [number, SalePiece][] => {
      const given = typeof prices === 'number' ? prices : prices[variantName(variant)]
      if (given === undefined) return []
      const [price, pairPrice] = typeof given === 'number' ? [given] : given
      return [[variant.id, { price, ...(pairPrice && { pairPrice }), stock: variant.stock && stock, most }]]
    }),
  )
}
