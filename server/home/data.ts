import type { AdvertDialog, OrderExpressTip } from '@/api/home'
import { perWorld } from '../world/collections'

/** What the servers want a user to see when he opens the app; `scenarios.ts` fills it. */
export const startNewsOf = perWorld(() => ({
  advert: null as AdvertDialog | null,
  agreement: null as { id: number; content: string } | null,
  agreedBy: new Set<string>(),
  express: [] as OrderExpressTip[],
  isSaleOnHomeTab: false,
  endingCoupons: 0,
}))

/** Whoever signs in gets 禾点 for the shop. */
export const productAdvert: AdvertDialog = {
  ID: 63,
  DialogType: 'img',
  Source: '/local/files/app/img/home/advert_sign.png',
  Size: 'small',
  DialogScript: '/local/files/app/advert/sign.json',
}
