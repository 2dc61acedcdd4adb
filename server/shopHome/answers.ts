import { type GiftPack, shopMain } from '@/api/shopHome'
import type { LocalServers } from '../core/localServers'
import { pictureAddress } from '../core/pictures'
import { startNewsOf } from '../home/data'

const giftPack: GiftPack = {
  productList: [
    {
      ProID: 4101,
      ProImg: pictureAddress('血糖试纸', 300, 300),
      Title: '947血糖试纸 50片',
      Tips: '新人价 ¥39.9',
      Note: '限购1件',
    },
    {
      ProID: 4102,
      ProImg: pictureAddress('控糖饼干', 300, 300),
      Title: '全麦控糖饼干 10包',
      Tips: '新人价 ¥19.9',
      Note: '限购2件',
    },
  ],
  couponList: [
    {
      CouponId: 5101,
      CouponName: '新人专享券',
      CounponType: '全场通用',
      Price: 20,
      Tips: '满99元可用',
      Note: '7天后过期',
      JumpLinkType: 1,
      JumpLinkProductId: 0,
    },
    {
      CouponId: 5102,
      CouponName: '血糖仪立减券',
      CounponType: '指定商品可用',
      Price: 50,
      Tips: '满199元可用',
      Note: '今天过期',
      JumpLinkType: 2,
      JumpLinkProductId: 4103,
    },
  ],
}

/** What the shop gives to new users. */
export default function shopHome({ shop, world }: LocalServers) {
  shop.onGet(shopMain.GetRegisterCouponsList, () => giftPack)
  shop.onGet(shopMain.GetCouponsRemind, () => {
    const { endingCoupons: Num } = startNewsOf(world)
    return { Num, Title: Num ? `您有${Num}张优惠券即将过期` : '' }
  })
}
