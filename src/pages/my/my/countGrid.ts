import type { IconState, ShopIconState } from '@/api/myCounts'
import { countCells } from './countCells'

/** The cells with the counts of both servers, as far as known. `newChats` came after the server counted the chats. */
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
      /** The counter's id, 0 while unknown. */
      id: icon?.id ?? 0,
      count: Number(shopIcon?.count ?? icon?.count ?? 0) + added,
      /** False until the servers have told the count. */
      isCounted: !!icon || !!shopIcon || (!!icons && !!shopIcons),
      /** Whether the cell has a red dot. */
      read: added > 0 || (shopIcon ? String(shopIcon.read) === 'true' : !!icon?.remind),
      show: icon?.show ?? cell.show,
    }
  })
}
