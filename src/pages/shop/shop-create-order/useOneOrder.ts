import type { ShopOrderItem } from '@/api/shopOrder'
import { events } from '@/common/events'
import { isNotDone, RequestFailure } from '@/common/failure'
import { isTokenDue, renewToken } from '@/common/token'
import { type Basket, productIds } from '@/components/pages/shop/basket'
import {
  checkBasket,
  type Choices,
  latestOrders,
  newOrderOf,
  type OrderBody,
  orderBodyOf,
  orderNumberOf,
} from '@/components/pages/shop/newOrder'
import { orderDoubtOf } from '@/components/pages/shop/orderDoubt'
import { orderAnswered, sendOrder } from '@/components/pages/shop/ordersUnderWay'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { askEarly } from './askEarly'

export interface MadeOrder {
  orderNumber: string
  /** An earlier try has made it, and it cannot be cancelled. So it lacks what the buyer has changed since. */
  isOutdated: boolean
}

/**
 * Makes one order of a basket, also where an answer is lost, or the buyer leaves, restarts the app and orders again. The
 * phone remembers an order from when it goes out until its buyer knows of it, and looks for it before it makes another one.
 */
export function useOneOrder(basket: Basket) {
  const { kind, isShopCart } = basket
  /** Kept on the phone. Its `doubt` is there as long as the shop may have an order of which the buyer does not know. */
  const kept = orderDoubtOf(basket)
  const changes = useRecordChanges(tellOthers, kept)
  const products = productIds(basket)
  /** Another page may still wait for the answer to an order of the same products. */
  const lastAnswered = orderAnswered(products)
  const earlierIds = askEarly(async () => {
    await lastAnswered
    return (await latestOrders()).map(({ OrderID }) => OrderID)
  })
  const record = { ...newOrderOf(basket), earlier: earlierIds }
  /** The shop has refused the latest try, so there is no order: earlier ones were looked for before. */
  let wasRefused = false

  function tellOthers(): void {
    if (isShopCart) events.emit('OrderCreateSuccess', {})
    events.emit('OrderCreateSuccessToPay', { productType: kind })
    events.emit('OrderStateChange', {})
  }

  /** `isWanted` is asked last of all, just before the order goes out. If it is not, nothing is made, and nobody is told. */
  async function makeOrder(choices: Choices, isWanted: () => boolean): Promise<MadeOrder> {
    let doubtWhenSent = kept.doubt
    let isOutdated = false
    const made = changes.enter(orderBodyOf(basket, choices), {
      ...record,
      async send(order) {
        // All that takes time comes before the last question, or the buyer might leave meanwhile.
        if (isTokenDue()) await renewToken()
        await checkBasket(basket)
        if (!isWanted()) throw new RequestFailure('unsent', 'The buyer wants to leave', { isTold: true })
        doubtWhenSent = kept.doubt
        return send(order)
      },
      /** `enter` asks this only of an order from an earlier try that lacks the latest choices. */
      isFinal(earlier) {
        isOutdated = record.isFinal(earlier)
        return isOutdated
      },
    })
    const orderNumber = orderNumberOf(await sendOrder(products, made))
    // With the shop's answer, `enter` has removed the doubt. But the buyer has not seen the order yet: if the app ended now, they
    // would make another one. So the doubt stays until `forget`. From the cart, which is empty now, nobody orders twice.
    if (!isShopCart) kept.doubt = doubtWhenSent
    tellOthers()
    return { orderNumber, isOutdated }
  }

  async function send(order: OrderBody): Promise<unknown> {
    wasRefused = false
    try {
      return await record.send(order)
    } catch (failure) {
      wasRefused = isNotDone(failure)
      throw failure
    }
  }

  /** Finds, once, an order that went out before this page was opened, and of which the buyer has never heard. */
  async function findUnheard(): Promise<ShopOrderItem | undefined> {
    let unheard: ShopOrderItem | undefined
    await lastAnswered
    await changes.findEarlier(record, (order) => (unheard = order))
    return unheard
  }

  return {
    makeOrder,
    findUnheard,
    /** Whether the shop may have an order of which the buyer does not know. It holds their coupon and their 禾点. */
    mayExistAlready: (): boolean => kept.doubt !== undefined && !wasRefused,
    /** To be called once the buyer knows of the order, and before the page closes: else the others would be told twice. */
    forget: (): void => kept.forget(),
  }
}
export type OneOrder = ReturnType<typeof useOneOrder>
