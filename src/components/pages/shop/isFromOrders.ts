import { pageStack } from '@/platform/navigation'

const orderScreens = ['pages/shop/order/detail', 'pages/shop/order/order']

/** Whether the buyer has come from their orders, and finds this one there when going back. */
export const isFromOrders = (): boolean => pageStack().some(({ route }) => orderScreens.includes(route))
