import { groupActivityEndpoints } from '@/api/groupActivity'
import type { Yuan } from '@/api/priceUtil'
import { promotionEndpoints } from '@/api/promotion'
import type { ProductKind } from '@/api/orderLine'
import {
  orderCheckEndpoints,
  productDetailEndpoints,
  type ProductPhoto,
  type ProductText,
  type ShopProduct,
} from '@/api/product'
import type { Ware } from '@/api/productRules'
import { getShop, postShop } from '@/common/request'
import { isLogin } from '@/common/storage'

/** Which product, and how it is sold. Flash sales and group buys have ids of their own. */
export interface ProductAddress {
  productType: ProductKind
  proId?: number | undefined
  promotionId?: number | undefined
  groupActivityId?: number | undefined
  isInternalBuy?: 0 | 1 | undefined
}

/** What the page shows of a product, whichever way it is sold. */
export interface ShownProduct extends ProductText {
  address: ProductAddress
  /** The number of the product itself, also in a flash sale or a group buy. */
  proId: number
  ware: Ware
  cover: string
  /** The picture where a variant is chosen; without it, the cover is shown there. */
  ProMidtwoImg?: string
  sold: number
  /** What everybody pays for one piece alone. */
  cash: Yuan
  isCartable: boolean
  /** Date texts between which a flash sale runs. */
  sale?: { StartDate: string; EndDate: string }
}

/** The id by which the shop knows the product in this kind of sale. Undefined if the address has none. */
export const idOf = ({ productType, proId, promotionId, groupActivityId }: ProductAddress): number | undefined =>
  ({ normal: proId, score: proId, rush: promotionId, group: groupActivityId })[productType] || undefined

/** Gives undefined if the shop does not have the product any more. */
export async function loadProduct(address: ProductAddress): Promise<ShownProduct | undefined> {
  const { productType, proId: pid = 0, isInternalBuy = 0 } = address
  if (productType === 'rush') return loadSale(address)
  if (productType === 'group') return loadGroupBuy(address)

  const [record, sku] = await Promise.all([
    postShop(productDetailEndpoints.GetProDetail, { pid, isInternalBuy }),
    postShop(productDetailEndpoints.GetProSKU, { pid, isInternalBuy }),
  ])
  const { Cash, InternalPrice, StockNum, BuyNum, ScoreCost, GivePoint, Thumb, BuyCount, IsAddCart } = record
  const kind = kindOf(record, productType)
  const isInternal = isInternalBuy === 1
  return {
    ...record,
    address,
    proId: record.ID || pid,
    cover: Thumb,
    sold: BuyCount,
    cash: Cash,
    isCartable: IsAddCart === 0 && !isInternal && kind === 'normal',
    ware: {
      ...record,
      kind,
      id: record.ID || pid,
      price: isInternal ? InternalPrice : Cash,
      stock: StockNum,
      most: BuyNum,
      points: ScoreCost,
      earned: GivePoint,
      isInternal,
      sku,
    },
  }
}

/** An old order or a search may name a product in another way than the one in which it is sold by now. */
function kindOf({ Cash, ScoreCost }: ShopProduct, named: ProductKind): ProductKind {
  const [costsMoney, costsPoints] = [Number(Cash) > 0, ScoreCost > 0]
  if (costsMoney === costsPoints) return named
  return costsMoney ? 'normal' : 'score'
}

async function loadSale(address: ProductAddress): Promise<ShownProduct | undefined> {
  const { promotionId = 0 } = address
  const [[record], sku] = await Promise.all([
    postShop(promotionEndpoints.GetRushProDetail, { promotionId, getFrom: 'APP' }),
    postShop(promotionEndpoints.GetRushProSKU, { promotionId }),
  ])
  if (!record) return undefined
  const { TitleName, Note, ProductName, Cash, Stock, MaxSaleCount, StartDate, EndDate } = record
  return {
    ...record,
    address,
    Title: TitleName,
    Note: Note || ProductName,
    proId: record.PID,
    cover: record.ProBigImg,
    sold: record.SaleCount,
    cash: Cash,
    isCartable: false,
    sale: { StartDate, EndDate },
    ware: {
      ...record,
      kind: 'rush',
      id: record.ID || promotionId,
      price: Cash,
      stock: Stock,
      most: MaxSaleCount,
      points: 0,
      earned: 0,
      isInternal: false,
      sku,
    },
  }
}

async function loadGroupBuy(address: ProductAddress): Promise<ShownProduct | undefined> {
  const { groupActivityId = 0 } = address
  const [[record], sku] = await Promise.all([
    postShop(groupActivityEndpoints.GetGroupActivity, { groupActivityId }),
    postShop(groupActivityEndpoints.GetGroupSKU, { groupActivityId }),
  ])
  if (!record) return undefined
  const { GroupTitle, ProductName, Cash, GroupPrice, StockNum, BuyNum } = record
  return {
    ...record,
    address,
    Title: GroupTitle,
    Note: ProductName,
    proId: record.ProId,
    cover: record.ProBigImg,
    sold: record.BuyCount,
    cash: Cash,
    isCartable: false,
    ware: {
      ...record,
      kind: 'group',
      id: record.ProId,
      price: GroupPrice,
      stock: StockNum,
      most: BuyNum,
      points: 0,
      earned: 0,
      isInternal: false,
      sku,
    },
  }
}

export const loadPhotos = ({ address, proId: pid }: ShownProduct): Promise<ProductPhoto[]> =>
  address.productType === 'rush'
    ? postShop(promotionEndpoints.GetRushProPhoto, { promotionId: address.promotionId ?? 0 }, { quiet: true })
    : postShop(productDetailEndpoints.GetProPhoto, { pid }, { quiet: true })

/** The shop may want another product to be shown to a user than the one that they have opened. */
export async function followJump(address: ProductAddress): Promise<ProductAddress> {
  if (!isLogin()) return address
  const { productType, proId, promotionId } = address
  try {
    if (productType === 'rush' && promotionId) {
      const next = await getShop(orderCheckEndpoints.IsJumpPromotionProduct, { promotionId }, { quiet: true })
      return next > 0 && next !== promotionId ? { ...address, proId: next, promotionId: next } : address
    }
    const next = proId ? await getShop(orderCheckEndpoints.IsJumpProduct, { proId }, { quiet: true }) : 0
    return next > 0 && next !== proId ? { ...address, proId: next } : address
  } catch (error) {
    console.log('jump check', error)
    return address
  }
}
