/*
 * Answers the requests of the shop's start page: banners, floors, classes, the products of a
 * class, the gift pack for new users and the reminder of coupons about to end. The tables at the
 * top hold titles and ids; product details come from the catalogue, and coupons from the world's
 * coupon list, when a request arrives. The handlers only read this data and put it under the field
 * names of the API.
 */
import { type GiftPack, type ProductCell, type ShopAd, shopMain } from '@/api/shopHome'
import type { LocalServers } from '../core/localServers'
import { bannerAddress } from '../core/pictures'
import { startNewsOf } from '../home/data'
import { classes, type ClassId } from '../product/assortment'
import { findProduct, shopOf } from '../product/catalogue'
import type { Product } from '../product/products'
import { coverOf, hasRange, rangeOf } from '../product/records'
import { couponsOf } from '../shopCoupon/data'

const banners: readonly [title: string, kind: string, id: number | ''][] = [
  ['限时抢购血糖试条 50片只要39.90元', 'rush', 4201],
  ['三人拼单燕麦片 每袋22.80元', 'group', 3101],
  ['联网血糖仪 测完自动记录，家人都看得到', 'normal', 104],
  ['禾点换好礼 签到就能攒', 'scoreList', ''],
  ['新人大礼包 登录即可领取', 'packGift', ''],
]

const floors: readonly [title: string, productIds: readonly number[]][] = [
  ['测糖必备', [74, 104, 151, 153, 154, 41]],
  ['放心吃', [301, 302, 303, 304, 306, 305]],
  ['呵护双脚', [401, 402, 403]],
  ['家人健康', [190, 201, 203, 501]],
]

/** The first page of the shop, its classes, and what it gives to new users. */
export default function shopHome({ shop, shopFiles, world }: LocalServers) {
  // Reads the catalogue anew on each call and drops what is not on sale, so the test passed in
  // need not look at that.
  const listed = (isWanted: (product: Product) => boolean) =>
    shopOf(world).products.filter((product) => product.isOnSale && isWanted(product))

  shop.anyone.on(shopMain.GetAdList, () => ({
    adList: banners.map(([title, UrlType, id]): ShopAd => ({
      ImgPath: bannerAddress(title, 750, 320),
      UrlType,
      APPUrl: String(id),
    })),
    notice: '满199元减20元，满399元减50元；每天16点前付款，当天发货。',
  }))
  shopFiles.anyone.onGet(shopMain.indexJson, () =>
    floors.map(([title, ids]) => ({
      title,
      proList: ids.flatMap((id) => {
        // An id that the catalogue lacks gives [], which `flatMap` drops: the floor gets shorter
        // instead of showing an empty cell.
        const product = findProduct(world, id)
        return product ? cellOf(product) : []
      }),
    })),
  )
  shop.anyone.on(shopMain.GetProClass, () => [
    ...Object.entries(classes).map(([ID, Title]) => ({ ID, Title })),
    { ID: '99', Title: '内购' },
  ])
  shop.anyone.on(shopMain.GetFloorProList, ({ categoryId }) => {
    // 99 is the extra class added by hand above. It goes by `isInternal` alone, so even a hidden
    // product appears there. An id that is no number becomes NaN, equals no class and gives an
    // empty list.
    const products = listed(({ entry }) =>
      String(categoryId) === '99'
        ? !!entry.isInternal
        : !entry.isHidden && entry.classId === (Number(categoryId) as ClassId),
    )
    // A price of 39.9 reads "39.90", or "39.90起" when `hasRange` holds; `HasSKU` follows the same
    // test.
    return products.map((product) => ({
      ID: product.id,
      ProBigImg: coverOf(product),
      ProMidImg: coverOf(product),
      Title: product.title,
      DiscountTitle: product.discount?.TitleName ?? '',
      Cash: `${rangeOf(product).price.toFixed(2)}${hasRange(product) ? '起' : ''}`,
      InternalPrice: product.internalPrice,
      ScoreCost: product.points,
      HasSKU: hasRange(product) ? 1 : 0,
      buttonText: '',
      PromoLanguage: product.entry.slogan,
    }))
  })

  // Coupons are picked by name, so renaming one in the coupon data drops it here. They keep the
  // order of that data: 5202 comes first and "expires today", 5208 second and "in 7 days". 5202 is
  // bound to products and links to the first of them with type 2; 5208 fits everything and gets
  // type 1 and product 0.
  shop.onGet(shopMain.GetRegisterCouponsList, (): GiftPack => ({
    productList: [
      { id: 74, tips: '新人价 ¥39.90', note: '限购1件' },
      { id: 301, tips: '新人价 ¥19.90', note: '限购2件' },
    ].flatMap(({ id, tips, note }) => {
      const product = findProduct(world, id)
      return product ? { ProID: id, ProImg: coverOf(product), Title: product.title, Tips: tips, Note: note } : []
    }),
    couponList: couponsOf(world)
      .filter(({ name }) => ['新人专享券', '血糖试条专享券'].includes(name))
      .map((coupon, index) => ({
        CouponId: coupon.id,
        CouponName: coupon.name,
        CounponType: coupon.productIds.length ? '指定商品可用' : '全场通用',
        Price: coupon.price,
        Tips: `满${coupon.from}元可用`,
        Note: index ? '7天后过期' : '今天过期',
        JumpLinkType: coupon.productIds.length ? 2 : 1,
        JumpLinkProductId: coupon.productIds[0] ?? 0,
      })),
  }))
  shop.onGet(shopMain.GetCouponsRemind, () => {
    // A count of 0 gives an empty title, not a sentence about 0 coupons.
    const { endingCoupons: Num } = startNewsOf(world)
    return { Num, Title: Num ? `您有${Num}张优惠券即将过期` : '' }
  })
}

/**
 * Unlike `Cash` in a class list, this price carries its own "￥" and never "起".
 */
const cellOf = (product: Product): ProductCell => ({
  id: product.id,
  img: coverOf(product),
  name: product.title,
  price: `￥${rangeOf(product).price.toFixed(2)}`,
  tip: product.entry.slogan,
  DiscountTitle: product.discount?.TitleName ?? '',
  buttonText: '',
  classType: '',
  originalPrice: '',
})
