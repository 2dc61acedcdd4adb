/*
 * Runs single declarations through the plugin and compares the whole rule, so parts that must stay
 * as they are count too: `2px` in a margin, or the digits in `a24rpx.png`, which follow a letter.
 */
import postcss from 'postcss'
import { expect, it } from 'vitest'
import { rpx } from './rpx'

it.each([
  ['width:24rpx', 'width:calc(24 * var(--rpx))'],
  ['margin:-8rpx 0rpx .5rpx 2px', 'margin:calc(-8 * var(--rpx)) 0px calc(.5 * var(--rpx)) 2px'],
  ['width:calc(100% - 20rpx)', 'width:calc(100% - calc(20 * var(--rpx)))'],
  ['background:url(a24rpx.png)', 'background:url(a24rpx.png)'],
  ['font-size:24rpx', 'font-size:calc(24 * var(--rpx) * var(--text-scale))'],
  ['--text-md:24rpx', '--text-md:calc(24 * var(--rpx) * var(--text-scale))'],
  ['--kit-title-line-height:18px', '--kit-title-line-height:calc(18px * var(--text-scale))'],
  ['line-height:1.5', 'line-height:1.5'],
])('%s', (given, expected) => {
  expect(postcss([rpx()]).process(`a{${given}}`, { from: undefined }).css).toBe(`a{${expected}}`)
})
