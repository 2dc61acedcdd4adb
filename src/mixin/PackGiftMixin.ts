import { ref, shallowRef } from 'vue'
import { type GiftCoupon, type GiftPack, type GiftProduct, shopMain } from '@/api/shopHome'
import { onEvent } from '@/common/events'
import { checkLogin } from '@/common/loginUtil'
import { getShop } from '@/common/request'
import { getItem, isDoctor, isLogin, setItem } from '@/common/storage'
import { useScreen } from '@/platform/page'

/** True once the gift dialog was shown on this phone; no logout removes it. */
const shownKey = 'isNewComerPackageShow'

/** The shop's gifts on a screen: two floating pictures (for guests, for patients) and the dialog of the new-comer gift pack. */
export function usePackGift() {
  const packGiftData = shallowRef<GiftPack>({})
  const isShowGiftPack = ref(false)
  const isShowNewerGift = ref(false)
  const isShowinviteGift = ref(false)
  const screen = useScreen()
  let endTurn = () => {}

  function showFloats(): void {
    isShowNewerGift.value = !isLogin()
    isShowinviteGift.value = isLogin() && !isDoctor()
  }

  /** Shows what the present user is offered, the dialog in its turn. Ends with whether the dialog is on the screen. */
  async function getPackGiftData(): Promise<boolean> {
    showFloats()
    if (!isLogin()) return isShowGiftPack.value
    const isPatient = !isDoctor()
    if (!isPatient) closeGiftPopup()
    if (!isPatient || getItem(shownKey) === true) return false

    const [, pack] = await getPackGiftDataOnly()
    if (!pack?.productList && !pack?.couponList) return isShowGiftPack.value
    const end = await screen.takeTurn()
    if (getItem(shownKey) === true) {
      // another tab has shown it while this one waited
      end()
      return false
    }
    endTurn = end
    packGiftData.value = pack
    isShowGiftPack.value = true
    setItem(shownKey, true)
    return true
  }

  async function getPackGiftDataOnly(): Promise<[error: null, pack: GiftPack | null] | [error: '错误', pack: null]> {
    try {
      return [null, await getShop(shopMain.GetRegisterCouponsList, undefined, { quiet: true })]
    } catch (error) {
      console.log('GetRegisterCouponsList', error)
      return ['错误', null]
    }
  }

  /** A tap on a row of the dialog, which is still there when the user comes back. */
  function packGiftItemClick(_kind: 1 | 2, row: GiftProduct | GiftCoupon): void {
    if ('ProID' in row) openProduct(row.ProID)
    else if (row.JumpLinkType === 2) openProduct(row.JumpLinkProductId)
    else screen.open('/pages/shop/shop-search/shop-search', { couponId: row.CouponId })
  }

  function openProduct(proId: number): void {
    screen.open('/pages/shop/shop-detail/shop-detail', { proId, source: '商品详情页面新人大礼包弹窗' })
  }

  function closeGiftPopup(): void {
    isShowGiftPack.value = false
    endTurn()
  }

  function newerGiftClcik(): void {
    checkLogin({ success: () => void getPackGiftData() })
  }

  function inviterGiftClcik(): void {
    checkLogin({ success: () => screen.open('/pages/activity/share-invite-fission/share-invite-fission') })
  }

  showFloats()
  onEvent(['LoginOut', 'refreshIndexPage'], showFloats)
  return {
    packGiftData,
    isShowGiftPack,
    isShowNewerGift,
    isShowinviteGift,
    getPackGiftData,
    getPackGiftDataOnly,
    packGiftItemClick,
    closeGiftPopup,
    newerGiftClcik,
    inviterGiftClcik,
  }
}
