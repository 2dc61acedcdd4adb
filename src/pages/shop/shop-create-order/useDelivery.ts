import { computed, type Ref, shallowRef, watch } from 'vue'
import { checkoutEndpoints, type PickUpPoint } from '@/api/checkout'
import { formatPrice } from '@/api/priceUtil'
import type { ShopAddress } from '@/api/shopAddress'
import { onEvent } from '@/common/events'
import { postShop } from '@/common/request'
import { type Basket, shopProductId } from '@/components/pages/shop/basket'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'
import type { AddOns } from './useAddOns'
import type { Ask } from './useQuestions'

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
  ask: Ask,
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
  /** Picking up is offered only if the shop has made the first point its default. */
  const pickUpHospital = computed((): PickUpPoint | undefined => {
    const [first] = pickUpPoints.data ?? []
    return first?.IsDefault ? first : undefined
  })
  const isPickedUp = computed(() => dispatchMethodValue.value === deliverTypes.pickUp)
  const hasExpressProduct = lines.some(({ IsPickUpGoods }) => IsPickUpGoods === 0)
  const isAddressNeeded = computed(() => hasExpressProduct || !isPickedUp.value)

  const addresses = useLoaded(() => postShop(checkoutEndpoints.LoadAddress), { auto: false, renewed: true })
  function takeDefault(): void {
    address.value ??= addresses.data?.find(({ IsDefault }) => IsDefault) ?? addresses.data?.[0]
  }
  // The buyer may have corrected or deleted the chosen address, here or on another phone. A corrected one can change
  // the freight. After a deletion, the buyer says where the order goes instead.
  watch(
    () => addresses.data,
    (known, before) => {
      if (!known) return // the login has lapsed
      if (address.value) address.value = known.find(({ ID }) => ID === address.value?.ID)
      else if (!before) takeDefault()
    },
    { flush: 'sync' },
  )
  async function loadAddresses(): Promise<void> {
    if (!isAddressNeeded.value || address.value || !(await addresses.reload()) || addresses.data?.length) return
    if (await ask({ title: '提示', content: '您还没有设置地址,请设置您的收货地址' }, () => !address.value))
      screen.open('/pages/shop/user/address/manage', { type: 'add', from: 'shop-create-order' })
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

  /** Where picking up is the shop's default, it counts already while the buyer is asked whether they agree. */
  async function load(): Promise<void> {
    await pickUpPoints.reload()
    if (!pickUpHospital.value) return
    dispatchMethodValue.value = deliverTypes.pickUp
    void askForPickUp()
  }
  async function askForPickUp(): Promise<void> {
    if (await ask(pickUpQuestion)) dispatchMethodValue.value = deliverTypes.pickUp
    else await chooseExpress()
  }
  async function chooseExpress(): Promise<void> {
    dispatchMethodValue.value = deliverTypes.express
    await loadAddresses()
    if (addresses.isCurrent) takeDefault()
  }
  const radioChange = (chosen: DeliverType) => (chosen === deliverTypes.pickUp ? askForPickUp() : chooseExpress())

  onEvent('SelectAddress', (chosen) => {
    if (screen.hasOpenedTop('pages/shop/user/address/')) address.value = chosen
  })
  onEvent('ADDRESS_LIST_CHANGE', addresses.reload)
  onEvent('DeleteAddress', ({ ID }) => {
    if (address.value?.ID === ID) address.value = undefined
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
