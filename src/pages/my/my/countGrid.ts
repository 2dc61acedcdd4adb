import type { IconState, ShopIconState } from '@/api/setting'

/** One cell of the counts. */
interface CountGridItem {
  /** Of the server's counter, 0 while it is not known. */
  id: number
  key: string
  name: string
  count: number
  /** False until the servers have told the count. */
  isCounted: boolean
  /** A red dot. */
  read: boolean
  show: boolean
}

/** The cells of each role; a guest sees those of a patient. A counselor's workload shows once the server counts it. */
const cells = {
  counselor: [
    { key: 'workloadCount', name: '工作量', show: false },
    { key: 'notreadchat', name: '未读留言', show: true },
    { key: 'toDoCount', name: '我的订单', show: true },
    { key: 'counponCount', name: '优惠券', show: true },
  ],
  patient: [
    { key: 'notreadsugar', name: '未读血糖', show: true },
    { key: 'notreadchat', name: '未读留言', show: true },
    { key: 'toDoCount', name: '我的订单', show: true },
    { key: 'counponCount', name: '优惠券', show: true },
    { key: 'waitShareCount', name: '我的拼团', show: true },
  ],
} as const

/** The cells with what the two servers have counted so far; `newChats` have come since the count of the chats. */
export function countGrid(
  role: keyof typeof cells,
  icons: readonly IconState[] | undefined,
  shopIcons: readonly ShopIconState[] | undefined,
  newChats: number,
): CountGridItem[] {
  return cells[role].map((cell) => {
    const icon = icons?.find(({ key }) => key === cell.key)
    const shopIcon = shopIcons?.find(({ key }) => key === cell.key)
    const added = cell.key === 'notreadchat' ? newChats : 0
    return {
      ...cell,
      id: icon?.id ?? 0,
      count: Number(shopIcon?.count ?? icon?.count ?? 0) + added,
      isCounted: !!icon || !!shopIcon || (!!icons && !!shopIcons),
      read: added > 0 || (shopIcon ? String(shopIcon.read) === 'true' : !!icon?.remind),
      show: icon ? (icon.show ?? true) : cell.show,
    }
  })
}
