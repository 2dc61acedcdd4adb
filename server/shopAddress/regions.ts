import type { RegionItem } from '@/api/shopAddress'
import { provinces } from '../world/provinces'

/** The real districts of some large cities. All other cities get the same usual names. */
const knownDistricts: Readonly<Record<string, string>> = {
  北京市: '东城区 西城区 朝阳区 海淀区 丰台区 石景山区 通州区 大兴区',
  上海市: '黄浦区 徐汇区 长宁区 静安区 普陀区 虹口区 杨浦区 浦东新区',
  广州市: '越秀区 荔湾区 海珠区 天河区 白云区 黄埔区 番禺区 花都区',
  深圳市: '福田区 罗湖区 南山区 盐田区 宝安区 龙岗区 龙华区',
  成都市: '锦江区 青羊区 金牛区 武侯区 成华区 龙泉驿区',
  杭州市: '上城区 拱墅区 西湖区 滨江区 萧山区 余杭区',
}
const usualDistricts = '城区 新城区 开发区 高新区'

interface Region extends RegionItem {
  parent: number
}

/** Provinces, cities and districts, each with the id of what it lies in. */
const regions: readonly Region[] = provinces.flatMap(({ name, cities }, provinceIndex) => {
  const province = (provinceIndex + 1) * 10_000
  return [
    { ID: province, CName: name, parent: 0 },
    ...cities.flatMap(([city], cityIndex) => {
      const ID = province + (cityIndex + 1) * 100
      const districts = (knownDistricts[city] ?? usualDistricts).split(' ')
      return [
        { ID, CName: city, parent: province },
        ...districts.map((CName, index) => ({ ID: ID + index + 1, CName, parent: ID })),
      ]
    }),
  ]
})

export const regionsIn = (parent: number): RegionItem[] =>
  regions.filter((region) => region.parent === parent).map(({ ID, CName }) => ({ ID, CName }))

/** Province, city and district of these ids, when each lies in the one before. */
export function regionNames(province: number, city: number, district: number): [string, string, string] | undefined {
  const names = [
    [province, 0],
    [city, province],
    [district, city],
  ].map(([id, parent]) => regions.find((region) => region.ID === id && region.parent === parent)?.CName)
  return names.every(Boolean) ? (names as [string, string, string]) : undefined
}

/** The ids of a place that is known by its names; the district is the first one there. */
export function regionIds(provinceName: string, cityName: string): [number, number, number] | undefined {
  const province = regions.find(({ CName, parent }) => CName === provinceName && !parent)
  const city = regions.find(({ CName, parent }) => CName === cityName && parent === province?.ID)
  const district = regions.find(({ parent }) => parent === city?.ID)
  return province && city && district && [province.ID, city.ID, district.ID]
}
