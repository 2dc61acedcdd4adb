import { detailCampaignSettings } from '@/api/shopCampaigns'
import { RequestFailure } from '@/common/failure'
import { checkLogin } from '@/common/loginUtil'
import { isLogin } from '@/common/storage'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'
import { followJump, loadProduct, type ProductAddress, type ShownProduct } from './productKinds'

/** The shop's numbers for why it does not show a flash sale. */
const refusals = { notForThisUser: 70002, loginNeeded: 70003 }

/** The product of the page. Another user may be shown another one, so it is asked for again after a login. */
export function useProduct(address: ProductAddress, { mayJump }: { mayJump: boolean }) {
  const screen = useScreen()
  const toShop = () => screen.open('/pages/shop/shop-main/shop-main')

  async function load(): Promise<ShownProduct | undefined> {
    try {
      const asked = loadProduct(address)
      asked.catch(() => {}) // what is no longer sold may have a successor
      const next = mayJump ? await followJump(address) : address
      return await (next === address ? asked : loadProduct(next))
    } catch (failure) {
      const { code } = failure instanceof RequestFailure ? failure : {}
      if (code === refusals.notForThisUser) {
        void screen.showModal({ content: '不能购买该商品', showCancel: false }).then(toShop)
      } else if (code === refusals.loginNeeded && !isLogin()) {
        // After the login, the product is asked for once more. If the shop refuses it again, the user reads why.
        await new Promise<void>((resolve) =>
          checkLogin({
            success: resolve,
            fail() {
              toShop()
              resolve()
            },
          }),
        )
      }
      throw failure
    }
  }
  return useLoaded(load, { renewed: true })
}

/** The test strips that fit a meter. */
export const stripsFor = ({ proId }: ShownProduct): number | undefined => detailCampaignSettings.stripsOf.get(proId)
