/*
 * Keeps a user's delivery addresses and lists the regions to choose from. Create serves for new
 * and edited addresses alike; the region ids must form a valid chain before anything is stored.
 */
import { regionEndpoints, type ShopAddress } from '@/api/shopAddress'
import { userInfo } from '@/api/userInfo'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import type { User } from '../world/users'
import { addressesOf, placeOf } from './data'
import { regionsIn } from './regions'

export default function shopAddress({ shop, world }: LocalServers) {
  shop.on(userInfo.addressList, (_, user) => addressesOf(user))

  shop.on(userInfo.addressCreate, (given, user) => {
    const place = placeOf(Number(given.province), Number(given.city), Number(given.district))
    if (!place) refuse(refusalCode.refused, '所在地区不正确')
    const addresses = addressesOf(user)
    // An empty id means a new address; an id the user doesn't have is refused.
    const known = given.id === '' ? undefined : find(user, given.id)
    const address: ShopAddress = {
      ID: known?.ID ?? world.nextId(),
      ReceiveName: given.receiveName,
      Mobile: given.mobile,
      Address: given.address,
      IsDefault: given.isDefault,
      ...place,
    }
    // Must run before the address is stored: an edited address is in this list too, and gets its 1
    // back from the assignment below.
    if (address.IsDefault) for (const other of addresses) other.IsDefault = 0
    if (known) Object.assign(known, address)
    else addresses.push(address)
    return { ID: address.ID }
  })

  shop.on(userInfo.addressDelete, ({ addressId }, user) => {
    const addresses = addressesOf(user)
    // find refuses unknown ids, so indexOf can't give -1, which would make splice remove the last
    // address.
    addresses.splice(addresses.indexOf(find(user, addressId)), 1)
  })

  // Provinces lie in region 0; the other two pass the id of the region above.
  shop.anyone.on(regionEndpoints.GetProvince, () => regionsIn(0))
  shop.anyone.on(regionEndpoints.GetCity, ({ cityId }) => regionsIn(cityId))
  shop.anyone.on(regionEndpoints.GetArea, ({ cityId }) => regionsIn(cityId))
}

const find = (user: User, addressId: number): ShopAddress =>
  addressesOf(user).find(({ ID }) => ID === addressId) ?? refuse(refusalCode.refused, '收货地址不存在')
