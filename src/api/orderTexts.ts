import { formatToDay } from '@/common/dateFormat'
import { formatPrice, type Yuan } from './priceUtil'
import { orderStatus, orderType, type ShopOrder, type ShopOrderItem } from './shopOrder'

/** Whether the buyer still waits for the order, so that its day of shipment is shown. */
export const isOnItsWay = ({ Status }: Pick<ShopOrder, 'Status'>): boolean =>
  Status === orderStatus.toShip || Status === orderStatus.shipped

/** The day on which an order is to be sent; empty for at once. The shop also writes a day of 1900 for at once. */
export function shippingDay({ DeliveryTime }: Pick<ShopOrder, 'DeliveryTime'>): string {
  const day = DeliveryTime && formatToDay(DeliveryTime)
  return day.startsWith('1900') ? '' : day
}

/** What was ordered, as a list shows it. */
export const productsOf = ({ OrderList }: ShopOrderItem) =>
  OrderList.map(({ proImg: image, proName: name, proNum: count }) => ({ image, name, count }))

/** The latest news of an order's parcel; undefined if there is none. */
export function parcelNews({
  ExpressData,
  Status,
  PayStatus,
}: ShopOrderItem): { state: string; text: string } | undefined {
  if (ExpressData) {
    const [state = '', text = ''] = ExpressData.split('[$]')
    return { state, text }
  }
  return Status === orderStatus.toShip && PayStatus === 1
    ? { state: '等待发货', text: '仓库处理中，准备出库' }
    : undefined
}

interface BillRow {
  title: string
  amount: string
}

/** The rows that explain an order's amount. The full reduction has one name for buyers and another for counselors. */
export function billOf(order: ShopOrder, fullReduction: '优惠' | '满减'): BillRow[] {
  const row = (title: string, yuan: Yuan): BillRow => ({ title, amount: `¥${formatPrice(yuan)}` })
  const less = (title: string, yuan: Yuan): BillRow[] =>
    Number(yuan) > 0 ? [{ title, amount: `-¥${formatPrice(yuan)}` }] : []
  return [
    row('商品总价:', order.ProductTotalAmount),
    ...(order.OrderType === orderType.points ? [{ title: '兑换禾点', amount: `${order.TotalScore} 禾点` }] : []),
    row('运费:', order.FreightCoin),
    ...less(fullReduction, order.OrderDiscount),
    ...less('优惠金额', Math.min(Number(order.DiscountAmount), Number(order.ProductTotalAmount))),
    ...less('禾点抵扣:', order.IntegralDiscount),
    row('实付金额(含运费):', order.TotalCoin),
  ]
}
