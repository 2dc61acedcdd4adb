/*
 * The form adds, changes or deletes one delivery address and tells the other screens about it by
 * events. Whether `known` is given decides the way: a known address is compared with the one in
 * the shop's list before its changes are sent, while a new one has a draft and can be found again
 * after a lost answer. Both end at the same endpoint with a body from `bodyOf`. After a successful
 * save the draft goes first, then the events are sent, and the screen closes last.
 */
import type { RegionItem, SavedAddress, ShopAddress } from '@/api/shopAddress'
import { userInfo } from '@/api/userInfo'
import { checkPhoneNumber } from '@/common/commonUtil'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { postShop } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { useEditedForm } from '@/mixin/useEditedRecord'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { pageStack } from '@/platform/navigation'
import { useScreen } from '@/platform/page'

/**
 * Zero stands for "not yet": an `ID` of 0 is an unsaved address, and a region id of 0 is a level
 * that has not been chosen.
 */
const newAddress: ShopAddress = {
  ID: 0,
  ReceiveName: '',
  Mobile: '',
  ProvinceId: 0,
  CityId: 0,
  DistrictId: 0,
  Province: '',
  City: '',
  District: '',
  Address: '',
  IsDefault: 0,
  RegionFullName: '',
}

/**
 * An id of 0 is sent as an empty text. The region names are joined as in 广东省-广州市-天河区.
 */
const bodyOf = (address: ShopAddress): SavedAddress => ({
  id: address.ID || '',
  receiveName: address.ReceiveName,
  mobile: address.Mobile,
  address: address.Address,
  province: address.ProvinceId,
  city: address.CityId,
  district: address.DistrictId,
  isDefault: address.IsDefault,
  regionFullName: [address.Province, address.City, address.District].join('-'),
})

/** If the answer to a new address is lost, the next try finds the address by its content. */
const savedAddress: NewRecord<SavedAddress, Pick<ShopAddress, 'ID'>> = {
  send: (body) => postShop(userInfo.addressCreate, body),
  async find(sent) {
    // The id is left out because only the stored address has one, and the default mark does not
    // count as content. Comparing JSON texts needs the same order of fields on both sides, which
    // `bodyOf` gives.
    const textOf = (body: SavedAddress) => JSON.stringify({ ...body, id: '', isDefault: 0 })
    return (await postShop(userInfo.addressList)).filter((address) => textOf(bodyOf(address)) === textOf(sent))
  },
  idOf: ({ ID }) => ID,
  withdraw: ({ ID }) => postShop(userInfo.addressDelete, { addressId: ID }),
}

/** Fields that belong together: a street of one town does not exist in another. */
const placeFields = ['ProvinceId', 'CityId', 'DistrictId', 'Province', 'City', 'District', 'Address'] as const

/**
 * Looks through the whole stack, not only at the top screen. Routes are written here without a
 * leading slash.
 */
const isOpen = (route: string): boolean => pageStack().some((screen) => screen.route === route)

/** One address, new or known. A new one that is wanted for an order is chosen for it at once. */
export function useAddressForm(known: ShopAddress | undefined) {
  const screen = useScreen()
  // Looks the address up in the complete list by its id; the result is undefined once it has been
  // deleted.
  const find = async ({ ID }: ShopAddress) => (await postShop(userInfo.addressList)).find((one) => one.ID === ID)
  const { form, save: saveChanges } = useEditedForm<ShopAddress>({ ...newAddress, ...known }, known && find, {
    freeTexts: ['ReceiveName'],
    // If one phone changes the street and another the city, the two changes are treated as a
    // conflict and not merged.
    together: () => [placeFields],
    // The text by which the user compares both versions of the place, such as 广东省-广州市-天河区 体育西路 100
    // 号.
    wholes: ({ Province, City, District, Address }) => ({ place: `${Province}-${City}-${District} ${Address}` }),
  })
  const isForOrder = !known && isOpen('pages/shop/shop-create-order/shop-create-order')
  const listChange = () => events.emit('ADDRESS_LIST_CHANGE', {})
  // All new addresses share one draft name, so a form that was left comes back at the next start.
  // Known addresses have no draft.
  const draft = known ? undefined : useDraft('new address', form)
  const changes = useRecordChanges(() => {
    listChange()
    events.emit('AddAddress', {})
  }, draft)
  // The search by content cannot tell an identical older address from the one just sent, so the
  // ids in the list go along with it.
  const earlier = known
    ? undefined
    : useEarlierIds(async () => (await postShop(userInfo.addressList)).map(savedAddress.idOf))
  // Not awaited, so the form can be used while the shop is asked.
  if (draft) void changes.lookBack({ ...savedAddress, earlier })

  const { faults, check } = useForm({
    name: () => !form.ReceiveName && '请输入收货人',
    // An empty number gets its own text before the form of the number is checked. The region rule
    // likewise names the first level that is missing.
    phone: () => (!form.Mobile && '请输入联系电话') || (!checkPhoneNumber(form.Mobile) && '请输入正确的联系电话'),
    region: () =>
      (!form.ProvinceId && '请选择省份') || (!form.CityId && '请选择城市') || (!form.DistrictId && '请选择区县'),
    address: () =>
      (form.Address.length < 5 || form.Address.length > 50) && '地址长度不能小于5个字符或者不能超过50个字符',
  })

  // Ids and names are set in one step, because the body sends both and they must describe the same
  // place.
  function setRegion([province, city, district]: [RegionItem, RegionItem, RegionItem]): void {
    Object.assign(form, {
      ProvinceId: province.ID,
      Province: province.CName,
      CityId: city.ID,
      City: city.CName,
      DistrictId: district.ID,
      District: district.CName,
    })
  }

  const [save, isSaving] = useAction(async () => {
    if (!check()) return
    const body = bodyOf(form)
    // Sends the address that `saveChanges` hands over, which can hold changes from another phone,
    // and not simply the form.
    const change = (address: ShopAddress) => changes.change(() => postShop(userInfo.addressCreate, bodyOf(address)))
    const sending = known ? saveChanges(change, { check }) : changes.enter(body, { ...savedAddress, earlier })
    const { ID } = (await loading.show('保存中', sending)) as Pick<ShopAddress, 'ID'>
    // Reached only after success: a failed save throws above and leaves the draft for another try.
    draft?.discard()
    toast.show('成功')
    listChange()
    // The form still has an `ID` of 0 and no full region name, so both are put in after the spread
    // before the order gets the address.
    if (!isForOrder) events.emit('AddAddress', {})
    else events.emit('SelectAddress', { ...form, ID, RegionFullName: body.regionFullName })
    // The list was only on the way to the order.
    if (isForOrder && isOpen('pages/shop/user/address/address')) screen.closeRoad(2)
    else screen.close()
  })

  const [remove, isRemoving] = useAction(async () => {
    if (!known || !(await screen.showModal({ title: '提示', content: '确定要删除该地址吗?', danger: true }))) return
    const { ID } = known
    // The second function answers true as long as the address is still in the shop's list.
    await loading.show(
      '删除中',
      changes.remove(
        () => postShop(userInfo.addressDelete, { addressId: ID }),
        async () => !!(await find(known)),
      ),
    )
    listChange()
    events.emit('DeleteAddress', { ID })
    toast.show('删除成功')
    screen.close()
  })

  return { form, draft, isForOrder, faults, setRegion, save, isSaving, remove, isRemoving }
}
