import { addressFromOutside } from '@/platform/navigation'
import type { ScreenHandle } from '@/platform/screenHandle'

/** Opens an address from a server: a page of the web, or a page of the app, also one relative to the present one. */
export function openServerAddress(screen: ScreenHandle, address: string): void {
  try {
    if (/^https?:\/\//i.test(address)) screen.open('/pages/web/zeph-share/index', { url: address })
    else if (address) screen.open(addressFromOutside(address))
  } catch (error) {
    console.log('There is no such page', address, error)
  }
}
