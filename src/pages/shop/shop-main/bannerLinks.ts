/*
 * Turns a shop ad into at most one opened page. `followBanner` looks for `UrlType` among the lists
 * first, then among the things that need an id, and falls back to an ordinary product. The screen
 * is handed in, so the tables keep no state.
 */
import type { ShopAd } from '@/api/shopHome'
import { saleQuery } from '@/components/pages/shop/rushList'
import type { ScreenHandle } from '@/platform/screenHandle'

const source = '商城首页轮播图'
const productPage = '/pages/shop/shop-detail/shop-detail'

type Open = (screen: ScreenHandle, id: number) => void

/** Where a banner leads, by its `UrlType`; whatever is not named here leads to an ordinary product. */
const toThing: Record<string, Open> = {
  rush: (screen, id) => screen.open(productPage, { ...saleQuery(id), source }),
  score: (screen, id) => screen.open(productPage, { proId: id, productType: 'score', source }),
  group: (screen, id) =>
    screen.open(productPage, { productType: 'group', groupActivityId: id, groupFoundId: 0, source }),
  combination: (screen, id) => screen.open('/pages/shop/shop-combine/shop-combine', { colloId: id }),
}
const toList: Record<string, (screen: ScreenHandle) => void> = {
  rushList: (screen) => screen.open('/pages/shop/shop-rush/shop-rush'),
  scoreList: (screen) => screen.open('/pages/shop/shop-exchange/shop-exchange'),
  groupList: (screen) => screen.open('/pages/shop/shop-group-list/shop-group-list'),
  combinationList: (screen) => screen.open('/pages/shop/shop-collocation/shop-collocation'),
}

const toProduct: Open = (screen, id) => screen.open(productPage, { proId: id, source: '商城首页商品列表' })

/** A banner that should lead to one thing but names none leads nowhere. */
export function followBanner({ UrlType, APPUrl }: ShopAd, screen: ScreenHandle): void {
  // Lists come before the id is read because they need none: `rushList` with an empty `APPUrl`
  // still opens.
  const { [UrlType]: openList } = toList
  if (openList) return openList(screen)
  // An empty `APPUrl` becomes 0 and text that is no number NaN; neither is above 0, so nothing
  // opens.
  const id = Number(APPUrl)
  if (id > 0) (toThing[UrlType] ?? toProduct)(screen, id)
}
