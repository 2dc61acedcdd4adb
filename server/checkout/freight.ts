/** Yuan for which an order is sent; from this sum on it is sent free. */
const freight = 8
const freeFrom = 99
/** Where no carrier goes for that price. */
const farFreight = 20
const farProvinces = ['新疆维吾尔自治区', '西藏自治区', '内蒙古自治区', '青海省']

/** What sending goods of this worth to a province costs. Nothing to send costs nothing. */
export function freightOf(goods: number, province: string): number {
  if (goods <= 0) return 0
  if (farProvinces.includes(province)) return farFreight
  return goods >= freeFrom ? 0 : freight
}
