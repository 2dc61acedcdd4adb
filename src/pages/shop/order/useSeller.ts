import { askerText, userInfo } from '@/api/userInfo'
import { postShop } from '@/common/request'
import { openService } from '@/nativeplugins/youMengWeixinPlugin'
import { useLoaded } from '@/mixin/useLoaded'

interface AskedAbout {
  ProductID: number
  Title: string
  image: string
}

/** Opens the customer service about a bought product, and tells it who asks, where the shop has said that in time. */
export function useSeller() {
  const member = useLoaded(async () => (await postShop(userInfo.memberInfo, undefined, { quiet: true }))[0] ?? null)

  return ({ ProductID, Title, image }: AskedAbout): void =>
    openService({
      productID: ProductID,
      productTitle: Title,
      productImage: image,
      customUserInfo: askerText(member.data),
    })
}
