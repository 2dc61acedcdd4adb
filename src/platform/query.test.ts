import { expect, it } from 'vitest'
import { addressFromOutside, openPage } from './navigation'
import { BadQuery, flag, id, json, number, oneOf, optional, readQuery, text } from './query'

const fields = {
  patient: id(),
  mmolL: number(),
  period: optional(oneOf('早餐前', '早餐后')),
  size: optional(oneOf(10, 50)),
  isNew: optional(flag()),
  reading: optional(json<{ xtbh: number; xtbz: string | null }>('xtbh')),
  name: optional(text()),
}
const needed = { patient: '7', mmolL: '5.6' }

it('gives back what an address was built from', () => {
  const given = {
    patient: '7',
    mmolL: -0.5,
    size: 50,
    isNew: false,
    reading: { xtbh: 3, xtbz: 'a&b=c%' },
    name: '李 +#',
  }
  const address = addressFromOutside('/pages/my/setting/about-us/about-us', {
    ...given,
    period: undefined,
    extra: null,
  })
  const query = Object.fromEntries(new URLSearchParams(address.split('?')[1]))
  expect(readQuery(fields, query)).toEqual(given)
})

it.each([
  ['nothing but what is needed', {}, { patient: '7', mmolL: 5.6 }],
  ['empty texts as left out', { period: '', name: '', reading: '' }, { patient: '7', mmolL: 5.6 }],
  ['nothing that the screen does not know', { token: 'x' }, { patient: '7', mmolL: 5.6 }],
])('takes %s', (_, more, expected) => {
  expect(readQuery(fields, { ...needed, ...more })).toEqual(expected)
})

it.each<Record<string, string>>([
  { patient: '' },
  { patient: '0' },
  { patient: 'undefined' },
  { mmolL: '' },
  { mmolL: 'NaN' },
  { mmolL: '1e3' },
  { mmolL: '5,6' },
  { period: '夜里' },
  { size: '11' },
  { isNew: 'yes' },
  { reading: '{"xtbh":' },
  { reading: 'null' },
  { reading: '{"xtbh":null}' },
  { name: 'undefined' },
])('refuses %j', (nonsense) => {
  expect(() => readQuery(fields, { ...needed, ...nonsense })).toThrow(BadQuery)
})

/** Never called: each line is a mistake that the compiler has to find, else the build fails. */
export async function mistakes(): Promise<void> {
  // @ts-expect-error -- a mistyped key
  await openPage('/pages/shop/shop-detail/shop-detail', { produktId: 7 })
  // @ts-expect-error -- a route without a query
  await openPage('/pages/my/setting/about-us/about-us', { id: 7 })
  // @ts-expect-error -- a needed query that is missing
  await openPage('/pages/shop/shop-comment/shop-comment')
  // @ts-expect-error -- an address written by hand
  await openPage('/pages/shop/shop-comment/shop-comment?pid=7')
  // @ts-expect-error -- the same, put together
  await openPage(`/pages/shop/shop-comment/shop-comment?pid=${7}`)
  // @ts-expect-error -- a mistyped route
  await openPage('/pages/shop/shop-coment/shop-comment')
}
