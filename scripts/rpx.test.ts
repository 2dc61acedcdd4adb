import postcss from 'postcss'
import { expect, it } from 'vitest'
import { rpx } from './rpx'

it.each([
  ['24rpx', 'calc(24 * var(--rpx))'],
  ['-8rpx 0rpx .5rpx', 'calc(-8 * var(--rpx)) 0px calc(.5 * var(--rpx))'],
  ['calc(100% - 20rpx)', 'calc(100% - calc(20 * var(--rpx)))'],
  ['url(a24rpx.png)', 'url(a24rpx.png)'],
])('%s', (given, expected) => {
  expect(postcss([rpx()]).process(`a{width:${given}}`, { from: undefined }).css).toBe(`a{width:${expected}}`)
})
