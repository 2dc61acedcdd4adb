import { beforeEach, expect, it, vi } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { testNow } from '../../testing/setup'
import { createEventBus } from '@/platform/events'
import { openPage, pageStack } from '@/platform/navigation'
import { type AppEvents, events } from './events'
import { RequestFailure } from './failure'
import * as loginUtil from './loginUtil'
import { getItem, getRole, getToken, setToken, setUserItem } from './storage'
import * as token from './token'

vi.mock('@/platform/navigation')

const loginUrl = '/pages/login/login/login'
const callbacks = () => ({ success: vi.fn(), fail: vi.fn() })
const outcome = ({ success, fail }: ReturnType<typeof callbacks>) => [success.mock.calls.length, fail.mock.calls.length]

beforeEach(() => {
  vi.useFakeTimers({ now: testNow })
  vi.mocked(openPage)
    .mockReset()
    .mockImplementation(async () => ({ hooks: createEventBus() }) as never)
  vi.mocked(pageStack).mockReturnValue([])
})

it.each([
  ['checkLogin', { bbsuserid: '1' }, loginUrl, 'Login'],
  ['checkBindPhone', { Sso_id: '1' }, '/pages/my/setting/bind-phone/bind-phone', 'BindPhone'],
  ['checkBindDevice', { userid: '1' }, '/pages/my/setting/bind-device/bind-device', 'BindDevice'],
  [
    'checkBindDoctor',
    { docid: '1' },
    '/pages/patient/patient-select-consultant/patient-select-consultant',
    'BindDoctor',
  ],
] as const)('%s goes on at once, or after its page has reported success', (name, claims, url, event) => {
  const [first, second, cancelled] = [callbacks(), callbacks(), callbacks()]
  loginUtil[name](first)
  loginUtil[name](second)
  expect(vi.mocked(openPage).mock.calls).toEqual([[url], [url]])
  events.emit(`${event}Success`, {})
  events.emit(`${event}Success`, {}) // the login page reports twice
  events.emit(`${event}Cancel`, {})
  vi.advanceTimersByTime(299)
  expect(outcome(first)).toEqual([0, 0])
  vi.advanceTimersByTime(1)
  expect([outcome(first), outcome(second)]).toEqual([
    [1, 0],
    [1, 0],
  ])

  loginUtil[name](cancelled)
  loginUtil[name]({})
  events.emit(`${event}Cancel`, {})
  events.emit(`${event}Success`, {})
  vi.runAllTimers()
  expect(outcome(cancelled)).toEqual([0, 1])

  vi.mocked(openPage).mockClear()
  setToken(signToken(claims, testNow))
  const fulfilled = callbacks()
  loginUtil[name](fulfilled)
  expect(outcome(fulfilled)).toEqual([1, 0])
  expect(openPage).not.toHaveBeenCalled()
})

it('gives up when the page closes without a word', async () => {
  const hooks = createEventBus<{ unload: void }>()
  vi.mocked(openPage).mockResolvedValue({ hooks } as never)
  const caller = callbacks()
  loginUtil.checkBindPhone(caller)
  await vi.runAllTimersAsync()
  expect(outcome(caller)).toEqual([0, 0])
  hooks.emit('unload', undefined)
  vi.runAllTimers()
  expect(outcome(caller)).toEqual([0, 1])
})

it('gives up when the page has closed as soon as it was opened', async () => {
  vi.mocked(openPage).mockResolvedValue({ hooks: createEventBus(), isClosed: true } as never)
  const caller = callbacks()
  loginUtil.checkLogin(caller)
  await vi.runAllTimersAsync()
  expect(outcome(caller)).toEqual([0, 1])
})

it('gives up when the page cannot be opened', async () => {
  vi.mocked(openPage).mockRejectedValue(new Error('no such page'))
  const caller = callbacks()
  loginUtil.checkLogin(caller)
  await vi.runAllTimersAsync()
  events.emit('LoginCancel', {})
  expect(outcome(caller)).toEqual([0, 1])
})

it('waits for the page that is open already', async () => {
  const hooks = createEventBus<{ unload: void }>()
  vi.mocked(pageStack).mockReturnValue([{ route: loginUrl.slice(1), hooks }] as never)
  const [loggedIn, left] = [callbacks(), callbacks()]
  loginUtil.checkLogin(loggedIn)
  events.emit('LoginSuccess', {})
  loginUtil.checkLogin(left)
  await vi.runAllTimersAsync()
  hooks.emit('unload', undefined)
  vi.runAllTimers()
  expect([outcome(loggedIn), outcome(left)]).toEqual([
    [1, 0],
    [0, 1],
  ])
  expect(openPage).not.toHaveBeenCalled()
})

it('leaves the listeners of other screens in place', () => {
  const shopTab = vi.fn()
  const off = events.on('LoginSuccess', shopTab)
  loginUtil.checkLogin({})
  events.emit('LoginCancel', {})
  events.emit('LoginSuccess', {})
  off()
  expect(shopTab).toHaveBeenCalledOnce()
})

it('asks for the login first and then for what the login did not bring', () => {
  const [withMeter, withoutCounselor] = [callbacks(), callbacks()]
  loginUtil.checkLoginAndBindDevice(withMeter)
  loginUtil.checkLoginAndBindDoctor(withoutCounselor)
  setToken(signToken({ bbsuserid: '1', userid: '2' }, testNow))
  events.emit('LoginSuccess', {})
  vi.advanceTimersByTime(300)
  expect(outcome(withMeter)).toEqual([1, 0])
  expect(openPage).toHaveBeenLastCalledWith('/pages/patient/patient-select-consultant/patient-select-consultant')
  events.emit('BindDoctorCancel', {})
  expect(outcome(withoutCounselor)).toEqual([0, 1])
})

it('asks a counselor who logs in on the way to bind nothing', () => {
  const [plan, chat] = [callbacks(), callbacks()]
  loginUtil.checkLoginAndBindDevice(plan)
  loginUtil.checkLoginAndBindDoctor(chat)
  setToken(signToken({ bbsuserid: '1', userid: '2', roleid: '1' }, testNow))
  events.emit('LoginSuccess', {})
  vi.advanceTimersByTime(300)
  expect([outcome(plan), outcome(chat)]).toEqual([
    [0, 1],
    [0, 1],
  ])
  expect(vi.mocked(openPage).mock.calls.flat()).toEqual([loginUrl, loginUrl])
})

it('logs out before it tells the screens', async () => {
  setToken(signToken({ bbsuserid: '1', roleid: '1' }, testNow))
  setUserItem('photo', 'data:,')
  const heard: string[] = []
  const hear = (name: keyof AppEvents) => events.once(name, () => heard.push(name + getToken()))
  hear('LoginOut')
  hear('refreshMyPage')
  await new Promise<void>((success) => loginUtil.loginOut({ success }))
  expect(heard).toEqual(['refreshMyPage', 'LoginOut'])
  expect([getRole(), getItem('photo')]).toEqual(['3', ''])
})

it.each([
  ['the same user', '1', 'data:,'],
  ['somebody else', '2', ''],
])('after a login that the shop has ended, %s finds the photo as "%s"', async (_, bbsuserid, photo) => {
  setToken(signToken({ bbsuserid: '1' }, testNow))
  setUserItem('photo', 'data:,')
  const recovery = loginUtil.handleShopLoginError(new RequestFailure('refused', '', { code: 20001 }), performance.now())
  token.setToken(signToken({ bbsuserid }, testNow))
  events.emit('LoginSuccess', {})
  vi.advanceTimersByTime(300)
  await recovery
  expect(getItem('photo')).toBe(photo)
})
