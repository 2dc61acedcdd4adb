import { endpoint } from '@/common/endpoint'
import { isYes, numbers, type Row, rowsOf, texts } from './answers'

/** Where orders are sent. */
export interface ShopAddress {
  /** 0 for an address that the shop does not know yet. */
  ID: number
  ReceiveName: string
  Mobile: string
  ProvinceId: number
  CityId: number
  DistrictId: number
  Province: string
  City: string
  District: string
  /** Street, estate, building, unit. */
  Address: string
  /** 1 for the address that an order gets unless the user chooses another. */
  IsDefault: 0 | 1
  /** The names of province, city and district, joined by "-". */
  RegionFullName: string
}

/** An address as it is saved, with the ids of its province, city and district. */
export interface SavedAddress {
  /** Empty for a new address. */
  id: number | ''
  receiveName: string
  mobile: string
  address: string
  province: number
  city: number
  district: number
  isDefault: 0 | 1
  regionFullName: string
}

/** A province, a city or a district. */
export interface RegionItem {
  ID: number
  CName: string
}

export const readAddress = (row: Row): ShopAddress => ({
  ...texts(row, 'ReceiveName', 'Mobile', 'Province', 'City', 'District', 'Address', 'RegionFullName'),
  ...numbers(row, 'ID', 'ProvinceId', 'CityId', 'DistrictId'),
  IsDefault: isYes(row.IsDefault) ? 1 : 0,
})

/** Leaves out addresses without an id, since no order can be sent there. */
export const readAddresses = (answer: unknown): ShopAddress[] =>
  rowsOf(answer)
    .map(readAddress)
    .filter(({ ID }) => ID)

const readRegions = (answer: unknown): RegionItem[] =>
  rowsOf(answer).map((row) => ({ ...numbers(row, 'ID'), ...texts(row, 'CName') }))

/** The regions of an address. Both the cities of a province and the districts of a city are asked for by `cityId`. */
export const regionEndpoints = {
  GetProvince: endpoint.postShop<void, RegionItem[]>('/APIAddress/GetProvince', readRegions),
  GetCity: endpoint.postShop<{ cityId: number }, RegionItem[]>('/APIAddress/GetCity', readRegions),
  GetArea: endpoint.postShop<{ cityId: number }, RegionItem[]>('/APIAddress/GetArea', readRegions),
}

declare module '@/common/events' {
  interface AppEvents {
    /** An address was chosen for the order that is being prepared. */
    SelectAddress: ShopAddress
    DeleteAddress: Pick<ShopAddress, 'ID'>
    /** An address was saved and not chosen for an order. */
    AddAddress: NoPayload
  }
}
