import { accountEndpoints } from '@/api/account'
import { productDetailEndpoints } from '@/api/product'
import { priceText, type Yuan } from '@/api/priceUtil'
import { assetsConfig } from '@/common/assetsConfig'
import { noValue } from '@/common/numberFormat'
import { getNew, getShop } from '@/common/request'
import { isDoctor, isLogin } from '@/common/storage'
import { cardPicture } from '@/components/common/share/cardPicture'
import type { ShareInfo } from '@/components/common/share/commonShareInfo'
import type { ShownProduct } from './productKinds'
import { drawProductPoster } from './productPoster'

const page = 'pages/shop/shop-detail/shop-detail'

interface Shared {
  product: ShownProduct
  /** What the chosen variant costs. */
  price: Yuan | undefined
  /** By this id, the invite activity counts who comes through the share. */
  inviteLaunchID: number
  /** The group that a friend is asked to join. */
  groupFoundId?: number | undefined
}

/** The mini-program's page of a product, for a friend's card and, with its short keys, for the code on a poster. */
export function miniProgramPaths({ product, inviteLaunchID, groupFoundId = 0 }: Shared) {
  const { address, proId, ware } = product
  const pathOf = (pairs: readonly (readonly [key: string, value: unknown])[]): string =>
    `${page}?${pairs.map((pair) => pair.join('=')).join('&')}`
  const isRush = ware.kind === 'rush'
  return {
    miniProgramPath: pathOf([
      ['proId', proId],
      ['productType', ware.kind],
      ...(isRush ? [['promotionId', address.promotionId] as const] : []),
      // Without its activity a friend could not open a group buy.
      ...(ware.kind === 'group'
        ? ([
            ['groupActivityId', address.groupActivityId],
            ['groupFoundId', groupFoundId],
          ] as const)
        : []),
      ['inviteLaunchID', inviteLaunchID],
    ]),
    timeLineMiniProgramPath: pathOf([
      ['proId', proId],
      ['pT', ware.kind],
      ...(isRush ? [['prId', address.promotionId] as const] : []),
      ['iv', inviteLaunchID],
    ]),
  }
}

/** What readers of the poster would pay: the sharer's group and the prices for the company's own people are not for them. */
export function posterPrice({ cash, ware }: ShownProduct, price: Yuan | undefined): string {
  if (ware.kind === 'score') return `${ware.points || noValue}禾点`
  if (ware.kind === 'rush') return `秒杀价 ${priceText(price)}`
  return priceText(ware.kind === 'group' || ware.isInternal ? cash : price)
}

export async function productShare(shared: Shared): Promise<ShareInfo> {
  const { product, price } = shared
  const [sharer, picture] = await Promise.all([readSharer(), cardPicture(product.cover)])
  const { miniProgramPath, timeLineMiniProgramPath } = miniProgramPaths(shared)
  const title = `沃岚商城这款产品非常好，推荐给你~${product.Title}`

  return {
    type: 'mini',
    title,
    content: product.Note,
    picture,
    thumb: picture,
    miniProgramPath,
    async drawPoster() {
      const [path = '', scene = ''] = timeLineMiniProgramPath.split('?')
      const code = await getShop(productDetailEndpoints.GetProductQRCode, {
        path,
        scene,
        imgTitle: String(product.proId),
      })
      return drawProductPoster({
        logo: assetsConfig.icon,
        slogan: '沃岚糖小帆',
        ...sharer,
        thumb: product.cover,
        title,
        price: posterPrice(product, price),
        integralDeduction: product.PromoLanguage,
        code,
      })
    },
  }
}

/** If the user's name cannot be loaded, the poster names the app. */
async function readSharer(): Promise<{ headImage: string; userName: string }> {
  const nobody = { headImage: '', userName: '来自沃岚糖小帆的分享' }
  if (!isLogin()) return nobody
  try {
    const user = await getNew(isDoctor() ? accountEndpoints.getConsultantAccountInfo : accountEndpoints.getUserInfo)
    return user ? { headImage: user.headimg, userName: `来自${user.name}的分享` } : nobody
  } catch (error) {
    console.log('sharer', error)
    return nobody
  }
}
