/*
 * Builds each user's first addresses and turns region ids into a full place with names. The
 * samples go from names to ids and through placeOf, the check that submitted addresses pass as
 * well.
 */
import type { ShopAddress } from '@/api/shopAddress'
import { perOwner } from '../world/collections'
import { isNew, type User } from '../world/users'
import { regionIds, regionNames } from './regions'

/** The addresses of a user, the latest last. */
export const addressesOf = perOwner((user: User): ShopAddress[] => {
  // New users and users without a phone start with an empty list.
  if (isNew(user) || !user.phone) return []
  const homes = [
    { province: user.province, city: user.city, Address: '中山路 128 号 3 栋 1202 室', IsDefault: 1 as const },
    { province: '广东省', city: '深圳市', Address: '深南大道 5002 号 A 座 1806', IsDefault: 0 as const },
  ]
  // A home whose region is unknown is dropped. The index counts homes before that, so user 12 has
  // ids 120 and 121, and 121 stays the same if the first is dropped.
  return homes.flatMap(({ province, city, ...home }, index) => {
    const ids = regionIds(province, city)
    if (!ids) return []
    const place = placeOf(...ids)
    return place ? [{ ID: user.id * 10 + index, ReceiveName: user.name, Mobile: user.phone, ...place, ...home }] : []
  })
})

type Place = Pick<
  ShopAddress,
  'ProvinceId' | 'CityId' | 'DistrictId' | 'Province' | 'City' | 'District' | 'RegionFullName'
>

/** Undefined when the district does not lie in the city, or the city not in the province. */
export function placeOf(ProvinceId: number, CityId: number, DistrictId: number): Place | undefined {
  const names = regionNames(ProvinceId, CityId, DistrictId)
  if (!names) return undefined
  const [Province, City, District] = names
  return { ProvinceId, CityId, DistrictId, Province, City, District, RegionFullName: names.join('-') }
}
