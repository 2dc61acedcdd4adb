import type { LocalServers } from '../core/localServers'
import { ordersOf } from '../shopOrder/data'
import { timeText } from '../world/times'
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

/** A text with two buttons over the home tab. */
export function dailyNotice({ world }: LocalServers) {
  startNewsOf(world).advert = {
    ID: 62,
    DialogType: 'text',
    Source: '/local/files/app/advert/notice.json',
    Size: 'middle',
    DialogScript: '/local/files/app/advert/sign.json',
  }
}

/** A new agreement, for which the home tab asks on iPhones. */
export function newAgreement({ world }: LocalServers) {
  startNewsOf(world).agreement = { id: 7, content: '/static/html/privacy.html' }
}

export function orderOnItsWay({ world }: LocalServers) {
  const order = ordersOf(world.users.sample('patient')).find(({ parcel }) => parcel)
  if (!order?.parcel) return
  const { id, status, parcel } = order
  startNewsOf(world).express = [
    {
      OrderID: id,
      LastExpress: `${timeText(world.now())}[$]您的订单已到达广州天河营业点，快递员正在为您派送`,
      Status: status,
      PayStatus: 1,
      TransferNo: parcel.number,
      logisCompany: parcel.company,
    },
  ]
}

/** A bar on the home tab reminds the user of coupons. */
export function couponsEndSoon({ world }: LocalServers) {
  startNewsOf(world).endingCoupons = 2
}

/** The flash sale comes over the home tab. */
export function saleOnHomeTab({ world }: LocalServers) {
  startNewsOf(world).isSaleOnHomeTab = true
}
