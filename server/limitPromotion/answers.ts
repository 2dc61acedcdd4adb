import { limitPromotionEndpoints } from '@/api/limitPromotion'
import type { LocalServers } from '../core/localServers'
import { pictureAddress } from '../core/pictures'
import { startNewsOf } from '../home/data'

const rushProducts = [
  { ID: 4201, Title: '沃岚血糖试纸 50片', Cash: '39.90', OriginalPrice: '68.00' },
  { ID: 4202, Title: '低GI荞麦面 6包', Cash: '29.90', OriginalPrice: '45.00' },
  { ID: 4203, Title: '糖尿病专用护足霜', Cash: '25.00', OriginalPrice: '39.00' },
  { ID: 4204, Title: '便携控糖药盒', Cash: '9.90', OriginalPrice: '19.90' },
].map((product) => ({ ...product, ProBigImg: pictureAddress(product.Title, 400, 400) }))

export default function limitPromotion({ shop, world }: LocalServers) {
  shop.anyone.on(limitPromotionEndpoints.GetLimitPro, ({ pageName }) =>
    pageName === 'index' && !startNewsOf(world).isSaleOnHomeTab ? [] : rushProducts,
  )
}
