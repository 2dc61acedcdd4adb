import type { LocalServers } from '../core/localServers'
import { startNewsOf } from './data'

/** An advert over the home tab; a tap leads to the sign-in calendar. */
export function dailyAdvert({ world }: LocalServers) {
  startNewsOf(world).advert = {
    ID: 61,
    DialogType: 'img',
    Source: '/local/files/app/img/home/advert_sign.png',
    Size: 'middle',
    DialogScript: '/local/files/app/advert/sign.json',
  }
}

/** The same as a text with two buttons. */
export function dailyNotice({ world }: LocalServers) {
  startNewsOf(world).advert = {
    ID: 62,
    DialogType: 'text',
    Source: '/local/files/app/advert/notice.json',
    Size: 'middle',
    DialogScript: '/local/files/app/advert/sign.json',
  }
}

/** iPhones ask for the agreement on the home tab. */
export function newAgreement({ world }: LocalServers) {
  startNewsOf(world).agreement = { id: 7, content: '/static/html/privacy.html' }
}

export function orderOnItsWay({ world }: LocalServers) {
  startNewsOf(world).express = [
    {
      OrderID: 880102,
      LastExpress: '2024-03-05 08:12[$]您的订单已到达广州天河营业点，快递员正在为您派送',
      Status: 3,
      PayStatus: 1,
      TransferNo: 'SF1400200300',
      logisCompany: '顺丰速运',
    },
  ]
}

/** A bar reminds of coupons. */
export function couponsEndSoon({ world }: LocalServers) {
  startNewsOf(world).endingCoupons = 2
}

/** The flash sale comes over the home tab. */
export function saleOnHomeTab({ world }: LocalServers) {
  startNewsOf(world).isSaleOnHomeTab = true
}
