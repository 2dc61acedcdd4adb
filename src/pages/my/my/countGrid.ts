import type { IconState, ShopIconState } from '@/api/myCounts'
import { countCells } from './countCells'

/** The counts with what the two servers have told so far; `newChats` have come since the count of the chats. */
export function countGrid(
  role: keyof typeof countCells,
  icons: readonly IconState[] | undefined,
  shopIcons: readonly ShopIconState[] | undefined,
  newChats: number,
) {
  return countCells[role].map((cell) => {
    const icon = icons?.find(({ key }) => key === cell.key)
    const shopIcon = shopIcons?.find(({ key }) => key === cell.key)
    const added = cell.key === 'notreadchat' ? newChats : 0
    return {
      ...cell,
      /** 0 while it is not known. */
      id: icon?.id ?? 0,
      count: Number(shopIcon?.count ?? icon?.count ?? 0) + added,
      /** False until the servers have told the count. */
      isCounted: !!icon || !!shopIcon || (!!icons && !!shopIcons),
      /** A red dot. */
      read: added > 0 || (shopIcon ? String(shopIcon.read) === 'true' : !!icon?.remind),
      show: icon?.show ?? cell.show,
    }
  })
}
