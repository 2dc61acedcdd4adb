import { pageStack } from '@/platform/navigation'

const orderScreens = ['pages/shop/order/detail', 'pages/shop/order/order']

/** Whether the buyer has come from his orders, and finds this one there when he goes back. */
export const isFromOrders = (): boolean => pageStack().some(({ route }) => orderScreens.includes(route))
