/*
 * Checks how the refusal popup is left: by quitting the app with the back key, by going on to the
 * registration, or by an event that closes it.
 */
import { expect, it, vi } from 'vitest'
import { openApp } from '../../../../testing/app'
import { events } from '@/common/events'
import { pressBack } from '@/platform/navigation'
import { quitApp } from '@/platform/runtime'

vi.mock('@/platform/runtime', async (original) => ({
  ...(await original<object>()),
  leavesByBackKey: () => true,
  quitApp: vi.fn(),
}))

const popup = '/pages/activity/counselor-free-order/counselor-free-refused-popup'

it('quits the app with a second back press soon after the first, and not before', async () => {
  // Only `performance` is faked, so timeouts and `Date` stay real while the test moves the clock
  // between presses.
  vi.useFakeTimers({ toFake: ['performance'] })
  const app = await openApp(popup, { as: 'refusedCounselor' })
  await app.sees('您的咨询师信息复审未通过，请您重新提交信息')
  pressBack()
  vi.advanceTimersByTime(3_000)
  pressBack()
  expect(app.toasts).toContain('再按一次退出应用')
  expect(quitApp).not.toHaveBeenCalled()
  // The second press came 3 seconds after the first and counts as a new first one, so a third
  // press 1 second later quits.
  vi.advanceTimersByTime(1_000)
  pressBack()
  expect(quitApp).toHaveBeenCalledTimes(1)
  expect(app.screen()).toBe(popup.slice(1))
})

it('gives way to the registration, or closes when that has led home', async () => {
  let app = await openApp(popup, { as: 'refusedCounselor' })
  await app.tap('去修改')
  expect(app.screen()).toContain('login-regist-counselor')
  pressBack()
  expect(app.screen()).toBe('pages/index/index/index')

  app = await openApp(popup, { as: 'refusedCounselor' })
  await app.sees('去修改')
  events.emit('CounselorFreeRefusedPopupClose', {})
  expect(app.screen()).toBe('pages/index/index/index')
})
