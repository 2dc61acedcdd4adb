import { beforeEach, expect, it, vi } from 'vitest'
import { signToken } from '../../server/tokens'
import { testNow } from '../../testing/setup'
import { notices } from '@/platform/dialogs'
import { emptyToken, getbbsUserId, setItem } from './storage'
import { getToken, isTokenExpired, refreshThrough, refreshToken, setToken } from './token'

vi.mock('@/platform/runtime', () => ({ appVersions: async () => ({ wgtVersion: '3.5.14.1' }) }))

const postToken = vi.fn<(endpoint: string, payload: { version: string }) => Promise<string>>()
const tokenOf = (bbsuserid: string) => signToken({ bbsuserid }, testNow)

beforeEach(() => {
  vi.useFakeTimers({ now: testNow })
  postToken.mockReset()
  refreshThrough(postToken)
})

it.each([
  ['', emptyToken],
  ['tokenabc', 'abc'],
  ['abctoken', 'abctoken'],
])('sends for the stored text "%s" the right token', (stored, sent) => {
  setItem('Token', stored)
  expect(getToken()).toBe(sent)
})

it.each([
  [{ accessExpire: '2024-03-05 10:00:01' }, false],
  [{ accessExpire: '2024-03-05 10:00:00' }, false],
  [{ accessExpire: '2024-03-05T09:59:59', ExpireTime: 9_999_999_999 }, true],
  [{ accessExpire: 'soon' }, false],
  [{ accessExpire: '', ExpireTime: testNow.getTime() / 1000 }, false],
  [{ ExpireTime: String(testNow.getTime() / 1000 - 1) }, true],
  [{ accessExpire: '', ExpireTime: 0 }, true],
])('tests the end in %j', (claims, isExpired) => {
  expect(isTokenExpired(signToken(claims, testNow))).toBe(isExpired)
})

it('counts the guest token as expired and refuses one that cannot be read', () => {
  expect(isTokenExpired('')).toBe(true)
  expect(() => isTokenExpired('unreadable')).toThrow()
})

it('tries again 500 ms after each failure and keeps the first answer', async () => {
  const [success, fail] = [vi.fn(), vi.fn()]
  postToken
    .mockRejectedValueOnce('offline')
    .mockResolvedValueOnce('')
    .mockResolvedValueOnce('unreadable')
    .mockResolvedValueOnce(tokenOf('7'))
  refreshToken({ success, fail })

  const calls = []
  for (const ms of [499, 1, 500, 500, 500]) {
    await vi.advanceTimersByTimeAsync(ms)
    calls.push(postToken.mock.calls.length)
  }
  expect(calls).toEqual([0, 1, 2, 3, 4])
  expect(postToken).toHaveBeenLastCalledWith('/Login/RefreshTk/2.9.3/', { version: '3.5.14.1' })
  expect([getbbsUserId(), success.mock.calls.length, notices.toast]).toEqual(['7', 1, undefined])
  expect(fail).not.toHaveBeenCalled()
})

it('gives up after four tries and leaves the login as it was', async () => {
  setToken(tokenOf('7'))
  const fail = vi.fn()
  postToken.mockRejectedValue('offline')
  refreshToken({ fail })
  await vi.advanceTimersByTimeAsync(2_000)
  expect([postToken.mock.calls.length, notices.toast, fail.mock.calls.length]).toEqual([4, '验证失败,请重新打开APP', 0])
  await vi.advanceTimersByTimeAsync(500)
  expect([fail.mock.calls.length, getToken()]).toEqual([1, tokenOf('7')])
  await vi.runAllTimersAsync()
  expect(postToken).toHaveBeenCalledTimes(4)
})

it.each([
  ['a logout', '7', '', 2],
  ['a login', '', '8', 2],
  ['another login', '7', '8', 2],
  ['another refresh of the same user', '7', '7', 1],
])('ends with a fresh token of the present user when %s came first', async (_, before, present, times) => {
  const freshTokenOf = (bbsuserid: string) => signToken({ bbsuserid, phone: '1' }, testNow)
  setToken(tokenOf(before))
  postToken
    .mockImplementationOnce(async () => {
      setToken(tokenOf(present))
      return freshTokenOf(before)
    })
    .mockImplementation(async () => freshTokenOf(getbbsUserId()))
  await new Promise<void>((success) => {
    refreshToken({ success })
    void vi.runAllTimersAsync()
  })
  expect([getToken(), postToken.mock.calls.length]).toEqual([freshTokenOf(present), times])
})
