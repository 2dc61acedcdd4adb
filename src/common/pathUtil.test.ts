import { expect, it } from 'vitest'
import { objectToQuery, objToPathStr, querytojson } from './pathUtil'

it('builds a query from the values that say something', () => {
  expect(objToPathStr({ proId: 12, from: '', count: 0, list: [], tab: 2, title: 'a b' })).toBe(
    '?proId=12&tab=2&title=a b',
  )
  expect(objToPathStr({ from: undefined, count: 0, isNew: false })).toBe('')
})

it('builds a query from every value', () => {
  expect(objectToQuery({ id: 0, name: '', type: 1 })).toBe('?id=0&name=&type=1')
  expect([objectToQuery({}), objectToQuery()]).toEqual(['', ''])
})

it.each([
  ['/pages/a/b?tabIndex=2&a=b=c&flag', { tabIndex: '2', a: 'b', flag: undefined }],
  ['a=1&a=%20+', { a: '%20+' }],
  ['', { '': undefined }],
])('reads the query of "%s"', (address, values) => {
  expect(querytojson(address)).toStrictEqual(values)
})
