import { computed, type Ref, shallowRef, watch } from 'vue'
import { checkoutEndpoints, type PickUpPoint } from '@/api/checkout'
import { formatPrice } from '@/api/priceUtil'
import type { ShopAddress } from '@/api/shopAddress'
import { onEvent } from '@/common/events'
import { postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'
import { type Basket, shopProductId } from './basket'
import type { AddOns } from './useAddOns'

/** `deliverType` of an order. */
export const deliverTypes = { express: 0, pickUp: 1 } as const
export type DeliverType = (typeof deliverTypes)[keyof typeof deliverTypes]

const pickUpQuestion = {
  title: '温馨提示',
  content: '您选择了自提按钮，表示您将在现场领取商品，商城将不再安排发货。确定自提？',
}

/** How the order reaches the buyer, and what that costs. */
export function useDelivery(
  basket: Basket,
  dispatchMethodValue: Ref<DeliverType>,
  addOns: AddOns,
  totalPrice: Readonly<Ref<number>>,
) {
  const screen = useScreen()
  const { lines, kind, isShopCart } = basket
  const address = shallowRef<ShopAddress>()

  const pickUpPoints = useLoaded(
    () =>
      postShop(
        checkoutEndpoints.GetDeliveryScopeListV2,
        lines.map((line) => ({
          proIds: shopProductId(basket, line),
          skuId: (isShopCart ? line.ProAttrId : line.SellAttrIds) ?? '',
        })),
      ),
    { auto: false },
  )
  /** Picking up is offered where the first point is the shop's own choice. */
  const pickUpHospital = computed((): PickUpPoint | undefined => {
    const [first] = pickUpPoints.data ?? []
    return first?.IsDefault ? first : undefined
  })
  const isPickedUp = computed(() => dispatchMethodValue.value === deliverTypes.pickUp)
  const hasExpressProduct = lines.some(({ IsPickUpGoods }) => IsPickUpGoods === 0)
  const isAddressNeeded = computed(() => hasExpressProduct || !isPickedUp.value)

  const addresses = useLoaded(
    async () => {
      const known = await postShop(checkoutEndpoints.LoadAddress)
      address.value ??= known.find(({ IsDefault }) => IsDefault) ?? known[0]
      return known
    },
    { auto: false },
  )
  async function loadAddresses(): Promise<void> {
    if (!isAddressNeeded.value || address.value || !(await addresses.reload()) || address.value) return
    const endTurn = await screen.takeTurn()
    const wantsOne = await screen.showModal({ title: '提示', content: '您还没有设置地址,请设置您的收货地址' })
    endTurn()
    if (wantsOne) screen.open('/pages/shop/user/address/manage', { type: 'add', from: 'shop-create-order' })
  }

  const freight = useLoaded(
    async () => {
      const sent = isPickedUp.value ? lines.filter(({ IsPickUpGoods }) => IsPickUpGoods === 0) : lines
      const ids = sent.map((line) => shopProductId(basket, line)).join()
      const addOnIds = addOns.ticked.value.map(({ ProductId }) => ProductId).join()
      const amount = await postShop(checkoutEndpoints.GetFareTempAmount, {
        pIdsAndPrice:
          kind === 'rush'
            ? ''
            : sent
                .map(
                  ({ ProId, CurrentCash, BuyNum }) => `${ProId},${Number(formatPrice(Number(CurrentCash) * BuyNum))};`,
                )
                .join(''),
        cityId: address.value?.CityId ?? 0,
        totalCash: totalPrice.value,
        pId: addOns.shown.value.length ? `${ids},${addOnIds}` : ids,
        isInternalBuy: basket.isInternalBuy,
      })
      return Number(amount)
    },
    { auto: false },
  )
  // At once, so that nobody takes the former freight for the one of the new choice.
  watch(
    [address, dispatchMethodValue, addOns.proCollIds],
    () => {
      if (address.value || isPickedUp.value) void freight.reload()
    },
    { flush: 'sync' },
  )

  /** The shop's own choice stands while the buyer is asked whether he agrees. */
  async function load(): Promise<void> {
    await pickUpPoints.reload()
    if (!pickUpHospital.value) return
    dispatchMethodValue.value = deliverTypes.pickUp
    void askForPickUp()
  }
  async function askForPickUp(): Promise<void> {
    const endTurn = await screen.takeTurn()
    const isWanted = await screen.showModal(pickUpQuestion)
    endTurn()
    dispatchMethodValue.value = isWanted ? deliverTypes.pickUp : deliverTypes.express
    if (!isWanted) await loadAddresses()
  }
  async function radioChange(chosen: DeliverType): Promise<void> {
    if (chosen === deliverTypes.pickUp) return askForPickUp()
    dispatchMethodValue.value = chosen
    await loadAddresses()
  }

  onEvent('SelectAddress', (chosen) => {
    if (screen.hasOpenedTop('pages/shop/user/address/')) address.value = chosen
  })
  // It may have been corrected, which can change the freight, or deleted.
  onEvent('ADDRESS_LIST_CHANGE', async () => {
    if (await addresses.reload()) address.value = addresses.data?.find(({ ID }) => ID === address.value?.ID)
  })

  return {
    address,
    addresses,
    freight,
    pickUpPoints,
    pickUpHospital,
    isPickedUp,
    hasExpressProduct,
    isAddressNeeded,
    load,
    loadAddresses,
    radioChange,
  }
}
