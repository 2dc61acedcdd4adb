import { endpoint } from '@/common/endpoint'
import { numbers, rowsOf, texts } from './answers'
import type { Yuan } from './priceUtil'

/** A product that was found. */
export interface FoundProduct {
  ID: number
  Title: string
  ProBigImg: string
  /** The picture in middle size. */
  ProMidImg: string
  PromoLanguage: string
  Cash: Yuan
  /** The price for the company's own people. */
  InternalPrice: Yuan
  /** The price in 禾点, for a points product. */
  ScoreCost: number
  /** 1: the variants have different prices, and the lowest one is given. */
  HasSKU: number
}

const readFound = (answer: unknown): FoundProduct[] =>
  rowsOf(answer).map((row) => ({
    ...numbers(row, 'ID', 'ScoreCost', 'HasSKU'),
    ...texts(row, 'Title', 'ProBigImg', 'ProMidImg', 'PromoLanguage', 'Cash', 'InternalPrice'),
  }))

/** "99" lists what the company's own people can buy, 2 what is sold for 禾点. */
type SearchKind = '' | '99' | 2

export const productSearchEndpoints = {
  /** What is shown before anything was searched. */
  GetFloorProList: endpoint.postShop<{ categoryId: number | string; keyWord: string }, FoundProduct[]>(
    '/APIProduct/GetFloorProList',
    readFound,
  ),
  /** Ten products a page; `page` counts from 1. `coupon` is the id of a coupon, to find the products it is good for. */
  SearchProList: endpoint.postShop<
    { keyWord?: string; coupon?: number | string; page: number; proType: SearchKind },
    FoundProduct[]
  >('/APIProduct/SearchProList', readFound),
}
