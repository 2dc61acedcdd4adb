import { numbers, type Row, texts } from './answers'

/** How a product is sold: at its price, for 禾点 points, in a flash sale, to a group of buyers. */
export const productKinds = ['normal', 'score', 'rush', 'group'] as const
export type ProductKind = (typeof productKinds)[number]

/** A discount for several pieces, such as "three pieces at 85 %", on all of them or on every `FullNum`-th one. */
export interface FullNumDiscount {
  ID: number
  TitleName: string
  /** "yyyy-MM-dd hh:mm:ss" */
  StartDate: string
  EndDate: string
  /** Pieces that are needed; 0 for no discount. */
  FullNum: number
  /** In tenths of the price: 9 takes 10 % off. */
  Discount: number
  /** 3: only every `FullNum`-th piece is cheaper. Any other number: all pieces are. */
  PromoteType: number
}

export const readDiscount = (row: Row): FullNumDiscount => ({
  ...numbers(row, 'ID', 'FullNum', 'Discount', 'PromoteType'),
  ...texts(row, 'TitleName', 'StartDate', 'EndDate'),
})

export const noDiscount: FullNumDiscount = {
  ID: 0,
  TitleName: '',
  StartDate: '2022-10-25 08:56:10',
  EndDate: '2022-10-27 08:56:14',
  FullNum: 0,
  Discount: 0,
  PromoteType: 0,
}

/**
 * One product of an order that is being prepared, from the product's page, the cart or a combination offer. It is passed on
 * in the query of the order's page: `screen.open('/pages/shop/shop-create-order/shop-create-order', { type: 'detail',
 * products: [line] })`. Its prices are only shown to the user; the shop charges its own.
 */
export interface OrderLine {
  /** Id of the line in the cart, if the product comes from there. */
  ID?: number
  /** Id of the product; in a flash sale, id of the promotion. */
  ProId: number
  /** Id of the product in a flash sale. */
  RushProID?: number
  ProTitle: string
  /** Yuan for one piece, two decimals. */
  CurrentCash: number | string
  BuyNum: number
  ProImg: string
  /** The chosen variant: the texts of its values, each with a blank after it. Empty for a product without variants. */
  SKUInfo: string
  ProAttr?: string
  /** The variant's id; 0 without variants. */
  SKUInfoId: number
  ProAttrId?: number
  /** The ids of the variant's values, joined by ";". */
  SellAttrIds?: string
  /** 1: 禾点 points may pay a part of the price. */
  IsIntegral?: number
  /** Points for one piece. */
  ScoreCost?: number
  /** 1: it has a quantity discount. */
  IsLimitDiscount?: number
  MembGradeId?: ''
  /** The buyer's member level, its discount in tenths of the price, and how many times the usual points it earns. */
  GradeName?: string
  GradeDiscount?: number
  IntegralMultiple?: number
  /** 1: the buyer may choose the day of shipment, `Deliverytime` at the latest. */
  IsDeliveryTime?: number
  Deliverytime?: string
  /** 1: it can be picked up; 0: it must be sent. */
  IsPickUpGoods?: number
  FullNumDiscountInfo?: FullNumDiscount
  groupActivityId?: number | string
  /** The group of buyers that the user joins; "0" starts a new one. */
  groupFoundId?: number | string
  /** Gifts of a line of the cart: "1,name|2,name". */
  ProSendInfo?: string
}

declare module '@/common/events' {
  interface AppEvents {
    /** The number of pieces in the cart has changed. */
    CartNumChange: NoPayload
    /** An order was placed, so fewer of its products are left. */
    OrderCreateSuccessToPay: { productType: ProductKind }
    /** An address was saved or deleted. */
    ADDRESS_LIST_CHANGE: NoPayload
  }
}
