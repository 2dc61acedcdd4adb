/*
 * Checks that a count on the patient's own page and the list behind it still agree after someone
 * is unfollowed. One step back must show the list without that name, the next a count lower by
 * one.
 */
import { expect, it } from 'vitest'
import { eventually, openApp } from '../../../../testing/app'
import { pressBack } from '@/platform/navigation'

it('counts and lists the same people after one of them is followed no more', async () => {
  const app = await openApp('/pages/my/my/my', { as: 'patient' })
  // Gives NaN until the label is there, which fails every comparison and so keeps the wait going.
  const count = () => Number(/获关注\((\d+)\)/.exec(app.text())?.[1])
  await eventually(() => expect(count()).toBeGreaterThan(0))
  const before = count()
  await app.tap(`获关注(${before})`)
  const first = () => document.querySelector('.screen:not(.screen--tab) .van-cell__title')?.textContent ?? ''
  await eventually(() => expect(first()).not.toBe(''))
  const name = first()
  await app.tap(name)
  await app.tap('取消关注')
  await app.sees('+关注')
  pressBack()
  await eventually(() => expect(app.text()).not.toContain(name))
  pressBack()
  await eventually(() => expect(count()).toBe(before - 1))
})
