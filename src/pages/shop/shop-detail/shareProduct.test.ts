import { describe, expect, it } from 'vitest'
import type { ProductKind } from '@/api/orderLine'
import type { ProductAddress, ShownProduct } from './productKinds'
import { titleLines } from './productPoster'
import { miniProgramPaths, posterPrice } from './shareProduct'

const page = 'pages/shop/shop-detail/shop-detail'
const product = (kind: ProductKind, address: Partial<ProductAddress>) =>
  ({ proId: 74, address: { productType: kind, ...address }, ware: { kind } }) as ShownProduct

describe('the page that a friend opens', () => {
  it.each([
    ['normal', {}, 'proId=74&productType=normal&inviteLaunchID=5', 'proId=74&pT=normal&iv=5'],
    [
      'rush',
      { promotionId: 4201 },
      'proId=74&productType=rush&promotionId=4201&inviteLaunchID=5',
      'proId=74&pT=rush&prId=4201&iv=5',
    ],
    [
      'group',
      { groupActivityId: 3102 },
      'proId=74&productType=group&groupActivityId=3102&groupFoundId=9&inviteLaunchID=5',
      'proId=74&pT=group&iv=5',
    ],
  ] as const)('%s', (kind, address, card, code) => {
    expect(miniProgramPaths({ product: product(kind, address), price: 1, inviteLaunchID: 5, groupFoundId: 9 })).toEqual(
      {
        miniProgramPath: `${page}?${card}`,
        timeLineMiniProgramPath: `${page}?${code}`,
      },
    )
  })
})

it.each([
  [{ kind: 'normal' }, '¥46.55'],
  [{ kind: 'normal', isInternal: true }, '¥49.00'],
  [{ kind: 'group' }, '¥49.00'],
  [{ kind: 'rush' }, '秒杀价 ¥46.55'],
  [{ kind: 'score', points: 500 }, '500禾点'],
])('the poster of %j says %s', (ware, text) => {
  expect(posterPrice({ cash: '49', ware } as ShownProduct, 46.55)).toBe(text)
})

it.each([
  [5, ['一二三四五']],
  [14, ['一二三四五六七八九十', '甲乙丙丁']],
  [20, ['一二三四五六七八九十', '甲乙丙丁戊己庚辛壬癸']],
  [21, ['一二三四五六七八九十', '甲乙丙丁戊己庚辛...']],
])('a title of %s signs, ten in a line', (count, lines) => {
  const title = '一二三四五六七八九十甲乙丙丁戊己庚辛壬癸子'.slice(0, count)
  expect(titleLines(title, (text) => 21 * text.length)).toEqual(lines)
})
