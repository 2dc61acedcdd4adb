/*
 * Looks in a user's orders for one that suits a page and returns the query parameters to open that
 * page with. The shop pages get undefined when there is no user or no fitting order; the entries
 * wrapped in `counselorSees` work on a patient and a counselor instead.
 */
import { orderStatus } from '@/api/shopOrder'
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import { adminUserIdOf } from '../world/users'
import { ordersOf } from './data'
import { paidText } from './records'

const { shipped, received } = orderStatus
/**
 * Takes the first match in the sequence of `ordersOf`. A missing user comes through as undefined,
 * so callers need a single check.
 */
const orderIn = (status: number, user: User | undefined) =>
  user && ordersOf(user).find((order) => order.status === status)

const queries: SampleQueries = {
  '/pages/shop/order/detail': (user) => {
    const order = orderIn(shipped, user)
    return order && { orderid: order.id }
  },
  '/pages/shop/shipping/shipping': (user) => {
    const order = orderIn(shipped, user)
    return order && { orderId: order.id }
  },
  '/pages/shop/shop-comment/shop-add-comment': (user) => {
    const order = orderIn(received, user)
    const line = order?.lines[0]
    if (!order || !line) return undefined
    // The page has its own key names and wants the price as text: 12.5 becomes '12.50'.
    const { productId: ProductID, title: Title, image: ProSmatwoImg, price, count: Num } = line
    return { orderID: order.id, productInfo: { ProductID, Title, ProSmatwoImg, CurrentCoin: paidText(price), Num } }
  },
  '/pages/doctor/patient/doctor-patient-order-list/doctor-patient-order-list': counselorSees((patient, counselor) => ({
    ssoUserId: patient.ssoId,
    adminUserId: adminUserIdOf(counselor),
    patientName: patient.name,
  })),
  '/pages/doctor/patient/doctor-patient-order-detail/doctor-patient-order-detail': counselorSees((patient) => ({
    orderid: orderIn(shipped, patient)?.id ?? '',
  })),
}
export default queries
