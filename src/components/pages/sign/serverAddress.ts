import { addressFromOutside } from '@/platform/navigation'
import type { ScreenHandle } from '@/platform/screenHandle'

/** Opens what a server has written: a page of the app, also one relative to the present one, or a page of the web. */
export function openServerAddress(screen: ScreenHandle, address: string): void {
  try {
    if (/^https?:\/\//i.test(address)) screen.open('/pages/web/zeph-share/index', { url: address })
    else if (address) screen.open(addressFromOutside(address))
  } catch (error) {
    console.log('There is no such page', address, error)
  }
}
