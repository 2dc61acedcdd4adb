import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { GroupFound } from '@/api/groupActivity'
import { promotionEndpoints } from '@/api/promotion'
import type { OrderLine } from '@/api/orderLine'
import { memberBuyPowerEndpoints } from '@/api/product'
import { choiceText, orderLine } from '@/api/productRules'
import { payEndpoints } from '@/api/shopPay'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { onEvent } from '@/common/events'
import { checkLogin } from '@/common/loginUtil'
import { postShop } from '@/common/request'
import { getAccount, isLogin } from '@/common/storage'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'
import { loadProduct, type ShownProduct } from './productKinds'
import { useCartAddition } from './useCartAddition'
import { useChoice } from './useChoice'
import { useJoinedGroup } from './useJoinedGroup'
import type { Offers } from './useOffers'

/** What the sheet for the variant is opened for. With "choose", the buyer decides by its two buttons. */
type Purpose = 'choose' | 'cart' | 'buy' | 'score' | 'rush' | 'group'

interface Given {
  product: () => ShownProduct | undefined
  offers: Offers
  /** The group that an opener wants joined; 0 for none. */
  groupFoundId: number
  source: string
  ReportID: string
}

/** From the choice of a variant to the cart or to the order's page. */
export function usePurchase({ product, offers, groupFoundId, source, ReportID }: Given) {
  const screen = useScreen()
  /** Undefined while the sheet is closed. */
  const purpose = ref<Purpose>()
  /** How often the sheet was opened, by now and when the user last confirmed. */
  let openings = 0
  let confirmedOpening = 0
  /** Whether the sheet is still open as the user has confirmed it, neither closed nor opened for something else. */
  const isWanted = () => !!purpose.value && confirmedOpening === openings
  const { group, waiting, startGroup, leaveIfGone } = useJoinedGroup(groupFoundId)
  /** The flash sale is running. */
  const isRushEnable = ref(false)

  const main = useChoice(() => product()?.ware)
  /** A product of a group buy, bought alone: it is sold like any other, with the variants of its own. */
  const isAlone = computed(() => product()?.ware.kind === 'group' && purpose.value === 'buy')
  const ordinary = useLoaded((proId) => loadProduct({ productType: 'normal', proId }), {
    of: () => (isAlone.value ? product()?.proId : undefined),
  })
  const alone = useChoice(() => ordinary.data?.ware)
  const choice = computed(() => (isAlone.value ? alone : main))

  const score = useLoaded(() => postShop(payEndpoints.GetUserAllScore), {
    of: () => (product()?.ware.kind === 'score' && isLogin() ? getAccount() : undefined),
    renewed: true,
  })
  /** True until the user's 禾点 are known. */
  const isScoreEnough = computed(() => score.data === undefined || score.data >= (main.ware?.points ?? 0))

  onEvent('OrderCreateSuccessToPay', () => void score.reload()) // the order may have spent some

  const addToCart = useCartAddition(ReportID)

  function open(wanted: Purpose): void {
    purpose.value = wanted
    openings++
  }
  function close(): void {
    purpose.value = undefined
  }
  /** After a login the page loads again for its new user, who then sees their own prices. */
  function openForUser(wanted: Purpose): void {
    if (isLogin()) open(wanted)
    else checkLogin({})
  }

  /** Gives undefined if the product cannot be bought now, which the user is told, or if they have closed the sheet. */
  async function buildLine(): Promise<OrderLine | undefined> {
    const { ware, member } = choice.value
    const isOrdinary = ware?.kind === 'normal' && !ware.isInternal
    if (isOrdinary && isLogin() && !member.data) await member.reload()
    const discount = isOrdinary ? await offers.discountOf(ware.id) : undefined

    const shown = isAlone.value ? ordinary.data : product()
    const { piece, count } = choice.value
    if (!isWanted() || !shown || !ware) return undefined
    if (!piece || piece.price === undefined) return tell('SKU获取失败')
    if (!isCountAllowed()) return undefined
    const { address, proId, Title: title, cover: picture } = shown
    const about = { title, picture, discount, productId: ware.kind === 'rush' ? proId : undefined }
    const { groupActivityId } = address
    const joined = ware.kind === 'group' && { groupActivityId, groupFoundId: group.value.GroupFoundId }
    return orderLine(ware, piece, count, { ...about, ...joined }, member.data)
  }

  function isCountAllowed(): boolean {
    const { ware, piece, count } = choice.value
    const least = ware?.QuotaDown ?? 1
    if (!Number.isInteger(count) || count < least) toast.show(`该商品${least}件起购`)
    else if (piece?.most && count > piece.most) toast.show(`每人限购${piece.most}件`)
    else if (piece && count > piece.stock) toast.show('库存不足')
    else return true
    return false
  }

  async function putInCart(): Promise<void> {
    const shown = product()
    const { piece, count } = main
    if (!shown || !isCountAllowed()) return
    if (!piece || piece.price === undefined) return tell('SKU获取失败')
    await addToCart({ proId: shown.proId, piece, count })
    if (isWanted()) close()
  }

  async function order(): Promise<void> {
    await postShop(memberBuyPowerEndpoints.MemberBuyPower, { pid: product()?.proId ?? 0 })
    toOrder(await buildLine())
  }

  async function orderForPoints(): Promise<void> {
    if (score.data === undefined && !(await score.reload())) return tell(score.refusal || '禾点获取失败，请重试')
    if ((score.data ?? 0) < main.count * (main.ware?.points ?? 0)) return tell('禾点不足')
    toOrder(await buildLine())
  }

  async function orderInSale(): Promise<void> {
    const line = await buildLine()
    if (!line) return
    const { ProId: promotionId, SellAttrIds: sellAttrIds = '', BuyNum: buyAmount } = line
    const isLimitReached = await postShop(promotionEndpoints.CheckMaxSaleCount, {
      promotionId,
      sellAttrIds,
      buyAmount,
    }).catch(() => false) // the shop checks it once more with the order
    if (!isLimitReached) return toOrder(line)
    toast.show('您已达到限购数量')
    close()
  }

  function toOrder(line: OrderLine | undefined): void {
    const { ware } = choice.value
    if (!line || !ware || !isWanted()) return
    screen.open('/pages/shop/shop-create-order/shop-create-order', {
      type: 'detail',
      productType: ware.kind,
      products: [line],
      isInternalBuy: ware.isInternal ? 1 : undefined,
      source,
      ReportID: ReportID || undefined,
    })
    close()
  }

  const roads = {
    cart: putInCart,
    async buy() {
      await order()
      trigger(umaAppShopEvent.event_shop_product_detail_bottom_buy_immediately)
    },
    score: orderForPoints,
    rush: orderInSale,
    group: order,
  }
  const [confirm, isBusy] = useAction((road: keyof typeof roads) => {
    confirmedOpening = openings
    return roads[road]()
  })

  /** The variant that would be bought; undefined while it loads. */
  function wish(): string | undefined {
    const { ware, chosen } = choice.value
    return ware && `${ware.id} ${choiceText(chosen)}`
  }
  /** What a guest has confirmed before they log in. After that, the product loads again at their own prices. */
  const confirmed = shallowRef<{ road: keyof typeof roads; wish: string | undefined }>()
  watch(
    [confirmed, wish],
    ([asked, loaded]) => {
      if (!asked || !loaded) return
      confirmed.value = undefined
      if (loaded === asked.wish) return void confirm(asked.road)
      close() // the shop shows them another product, or has sold the last piece of this one
      toast.show('商品有变化，请重新选择')
    },
    { flush: 'post' },
  )

  return reactive({
    purpose,
    main,
    choice,
    ordinary,
    isAlone,
    group,
    waiting,
    isRushEnable,
    isScoreEnough,
    isBusy,
    close,

    addCart() {
      openForUser('cart')
      if (isLogin()) trigger(umaAppShopEvent.event_shop_product_detail_bottom_cart_add)
    },
    /** A group buy is open to guests until they confirm. */
    buyOnce: () => (product()?.ware.kind === 'group' ? open('buy') : openForUser('buy')),
    scoreExchange() {
      if (isScoreEnough.value) openForUser('score')
      else toast.show('禾点不足')
    },
    rushPurchase() {
      if (isRushEnable.value) openForUser('rush')
    },
    groupBuyAlone() {
      leaveIfGone()
      open('group')
    },
    startGroup,
    groupBuy(joined: GroupFound) {
      group.value = joined
      open('group')
    },
    /** For a tap on the line that shows the chosen variant. */
    showSkuPop() {
      const kind = product()?.ware.kind
      open(kind === 'rush' || kind === 'score' ? kind : 'choose')
    },
    confirm(road: keyof typeof roads) {
      const asked = { road, wish: wish() }
      if (isLogin()) void confirm(road)
      else checkLogin({ success: () => (confirmed.value = asked) })
    },
  })
}

export type Purchase = ReturnType<typeof usePurchase>

function tell(text: string): undefined {
  toast.show(text)
}
