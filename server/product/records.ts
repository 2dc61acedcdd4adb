/*
 * Turns products into the records the app reads, without changing them or keeping any state.
 * Functions that take sale prices use them in place of the product's own when they are given,
 * looking them up by variant id. The text of value ids links two directions: a variant is written
 * out with it, and a choice sent back by the app is matched against it.
 */
import type { ProductSku, ProductTerms, ProductText, SkuRecord } from '@/api/product'
import { pictureAddress, productPicture } from '../core/pictures'
import { type Product, type SalePrices, type Variant } from './products'

/** How the shop writes its products down for the app. */

export const coverOf = ({ title }: Product): string => pictureAddress(title, 400, 400)

/** For the head of the product's page. */
export const photosOf = ({ title, entry }: Product): string[] => [
  productPicture(title, 'close'),
  productPicture(
    [title, entry.slogan, ...Object.entries(entry.facts).map((pair) => pair.join(' '))].join('|'),
    'facts',
  ),
]

/**
 * Content is one HTML text joined without separators: picture, slogan, story paragraphs, a table
 * of facts and a closing line.
 */
export const textOfProduct = ({ title, entry }: Product): ProductText => ({
  Title: title,
  Note: entry.note,
  PromoLanguage: entry.slogan,
  VideoID: entry.hasVideo ? `video-${entry.id}` : '',
  Content: [
    `<img src="${productPicture(title, 'front')}" alt="">`,
    `<h3>${entry.slogan}</h3>`,
    ...entry.story.map((line) => `<p>${line}</p>`),
    '<table>',
    ...Object.entries(entry.facts).map(([name, value]) => `<tr><th>${name}</th><td>${value}</td></tr>`),
    '</table>',
    '<p>沃岚商城自营，正品保障，七天无理由退货（已拆封的医疗器械与食品除外）。</p>',
  ].join(''),
})

/**
 * The 0 or 1 flags are derived from the values beside them: a `manyFrom` of 0 gives IsMultiple 0,
 * and an empty `latestDelivery` gives IsDeliveryTime 0.
 */
export const termsOf = (product: Product): ProductTerms => ({
  QuotaDown: product.least,
  IsMultiple: product.manyFrom ? 1 : 0,
  MultipleNum: product.manyFrom,
  MultipleAgePrice: product.manyPrice,
  IsIntegral: product.takesPoints ? 1 : 0,
  IsDeliveryTime: product.latestDelivery ? 1 : 0,
  Deliverytime: product.latestDelivery,
  IsPickUpGoods: product.isPickUp ? 1 : 0,
})

/**
 * Variants for the product's page. In a sale, prices, stock and limits are the sale's own, and other variants are left
 * out.
 */
export function skuOf({ attributes, variants }: Product, sale?: SalePrices): ProductSku {
  // Everything below starts from this list, so a value that no listed variant uses disappears from
  // SellAttr too. That filter compares value objects by identity, which works because
  // `buildProduct` puts the same objects into attributes and variants.
  const sold = variants.filter(({ id }) => !sale || sale.has(id))
  return {
    SellAttrType: attributes.map(({ id: ID, name: Name }) => ({ ID, Name })),
    SellAttr: attributes.flatMap(({ id: SellAttrTypeId, values }) =>
      values
        .filter((value) => sold.some((variant) => variant.values.includes(value)))
        .map(({ id, text }) => ({ ID: id, SellAttrTypeId, SellAttrValue: text, SellAttrValueId: id })),
    ),
    ProSkuInfo: sold.map((variant): SkuRecord => {
      // Undefined outside a sale. The fallbacks use `??` so that a sale stock of 0 stays 0 and is
      // not replaced by the variant's ordinary stock.
      const piece = sale?.get(variant.id)
      const price = piece?.price ?? variant.price
      return {
        ID: variant.id,
        SellAttrIds: valueIdsOf(variant),
        SalePrice: price,
        GroupPrice: price,
        InternalPrice: variant.internalPrice,
        MultipleAgePrice: variant.manyPrice,
        Num: piece?.stock ?? variant.stock,
        MaxSaleCount: piece?.most ?? 0,
        GiveIntegral: variant.givenPoints,
      }
    }),
  }
}

/**
 * Ids stand in the order of the attributes. With default ids, the first values of two attributes
 * of product 7 give "700;720".
 */
export const valueIdsOf = ({ values }: Variant): string => values.map(({ id }) => id).join(';')

/**
 * The whole text must be equal, so the ids have to come in attribute order. A product without
 * variants gives undefined.
 */
export const findByValueIds = ({ variants }: Product, sellAttrIds: string): Variant | undefined =>
  variants.find((variant) => valueIdsOf(variant) === sellAttrIds)

/** Whether its variants cost more or less. */
export const hasRange = ({ variants }: Product): boolean => new Set(variants.map(({ price }) => price)).size > 1

/** What a product shows before a variant is chosen: the lowest price, and the pieces of all variants together. */
export function rangeOf(product: Product, sale?: SalePrices): { price: number; stock: number; most: number } {
  // Sale pieces come first, then variants, then the product itself as its own single piece. Two
  // variants made from the default stock of 600 hold 300 and 200, so 500 is shown. A given sale
  // must have at least one piece, because Math.min of nothing is Infinity.
  const pieces = sale ? [...sale.values()] : product.variants.length ? product.variants : [product]
  return {
    price: Math.min(...pieces.map(({ price }) => price)),
    stock: pieces.reduce((sum, { stock }) => sum + stock, 0),
    most: sale ? Math.max(...[...sale.values()].map(({ most }) => most)) : product.most,
  }
}
