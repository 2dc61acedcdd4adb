import type { AdvertDialog, OrderExpressTip } from '@/api/home'
import { perWorld } from '../world/collections'

/** What users see first when they open the app, such as an advert. `scenarios.ts` fills it. */
export const startNewsOf = perWorld(() => ({
  advert: null as AdvertDialog | null,
  agreement: null as { id: number; content: string } | null,
  agreedBy: new Set<string>(),
  express: [] as OrderExpressTip[],
  isSaleOnHomeTab: false,
  endingCoupons: 0,
}))

/** An advert for the daily sign-in, which brings 禾点. */
export const productAdvert: AdvertDialog = {
  ID: 63,
  DialogType: 'img',
  Source: '/local/files/app/img/home/advert_sign.png',
  Size: 'small',
  DialogScript: '/local/files/app/advert/sign.json',
}
