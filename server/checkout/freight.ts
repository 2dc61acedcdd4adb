/** In yuan. Orders worth `freeFrom` or more are sent free. */
const freight = 8
const freeFrom = 99
/** In yuan, for provinces to which every parcel costs extra. */
const farFreight = 20
const farProvinces = ['新疆维吾尔自治区', '西藏自治区', '内蒙古自治区', '青海省']

/** What it costs to send goods of this worth to a province; 0 if there is nothing to send. */
export function freightOf(goods: number, province: string): number {
  if (goods <= 0) return 0
  if (farProvinces.includes(province)) return farFreight
  return goods >= freeFrom ? 0 : freight
}
