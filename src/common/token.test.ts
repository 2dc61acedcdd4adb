/*
 * Tests which token requests carry, when a token counts as expired, and which token stays when
 * refreshes, logins and logouts overlap. `postToken` stands in for the server: the cases script
 * its answers and move the fake clock by hand. The latest token and the told failure in `token.ts`
 * outlast a case, so several cases begin with `setToken`, which sets both anew.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { testNow } from '../../testing/setup'
import { notices } from '@/platform/dialogs'
import { appEndpoints } from './appEndpoints'
import { RequestFailure } from './failure'
import { clear, emptyToken, getbbsUserId, getItem, setItem, setToken as storeToken, setUserItem } from './storage'
import { getToken, isTokenExpired, refreshThrough, refreshToken, renewToken, setToken } from './token'

vi.mock('@/platform/runtime', () => ({ appVersions: async () => ({ wgtVersion: '3.5.14.1' }) }))

const postToken = vi.fn<(endpoint: { path: string }, payload: { version: string }) => Promise<string>>()
/**
 * Signed for a fixed time, so that equal ids give equal texts to compare.
 */
const tokenOf = (bbsuserid: string) => signToken({ bbsuserid }, testNow)

beforeEach(() => {
  vi.useFakeTimers({ now: testNow })
  postToken.mockReset()
  refreshThrough(postToken)
})

// The prefix `token` is cut only at the start, so `abctoken` stays whole.
it.each([
  ['', emptyToken],
  ['tokenabc', 'abc'],
  ['abctoken', 'abctoken'],
])('sends for the stored text "%s" the right token', (stored, sent) => {
  setItem('Token', stored)
  expect(getToken()).toBe(sent)
})

// A filled `accessExpire` decides alone, so the third case has expired in spite of its late
// `ExpireTime`. The very second of the end is still valid, `soon` does not compare as past, and an
// `ExpireTime` of 0 counts as absent, hence expired.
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

it('counts the guest token as expired, and one that cannot be read', () => {
  expect([isTokenExpired(''), isTokenExpired('unreadable')]).toEqual([true, true])
})

it('tests the end by the servers’ clock, wherever the phone is', () => {
  // 10:00 at +08:00 is 21:00 of the day before in New York. Read as local time, both ends would
  // lie some 13 hours ahead and neither would count as expired.
  vi.stubEnv('TZ', 'America/New_York')
  vi.setSystemTime('2024-03-05T10:00:00+08:00')
  const ends = ['2024-03-05 09:59:59', '2024-03-05 10:00:01']
  expect(ends.map((accessExpire) => isTokenExpired(signToken({ accessExpire }, testNow)))).toEqual([true, false])
  vi.unstubAllEnvs()
})

// None of these has a payload after a dot. The empty text needs its own check in `setToken`, since
// `getTokenInfo` would read the guest's claims for it.
it.each(['', 'unreadable', '{"code":1}'])('takes "%s" for no login and keeps the present one', (answer) => {
  setToken(tokenOf('7'))
  expect(() => setToken(answer)).toThrow(expect.objectContaining({ text: '登录失败，请重试' }))
  expect(getToken()).toBe(tokenOf('7'))
})

it.each([
  ['7', 'pump'],
  ['8', ''],
])('after a login of user 7 that the server has ended, user %s finds "%s"', (bbsuserid, kept) => {
  setToken(tokenOf('7'))
  setUserItem('device', 'pump')
  clear()
  // Without a `bbsuserid`, this leaves 7 as the noted owner, so the next login can still be
  // compared: 7 keeps the pump, 8 removes it.
  storeToken(tokenOf('')) // the guest's, also after the app has started anew
  setToken(tokenOf(bbsuserid))
  expect(getItem('device')).toBe(kept)
})

it('fetches the guest’s token where the stored one cannot be read', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  setItem('Token', 'unreadable')
  const sent: string[] = []
  postToken.mockImplementation(async () => {
    sent.push(getToken())
    return tokenOf('')
  })
  refreshToken()
  await vi.runAllTimersAsync()
  expect([sent, getToken()]).toEqual([[emptyToken], tokenOf('')])
})

it('tries again 500 ms after each failure and keeps the first answer', async () => {
  const [success, fail] = [vi.fn(), vi.fn()]
  postToken
    .mockRejectedValueOnce('offline')
    .mockResolvedValueOnce('')
    .mockResolvedValueOnce('unreadable')
    .mockResolvedValueOnce(tokenOf('7'))
  refreshToken({ success, fail })

  // The first try also follows a pause of 500 ms, so nothing is sent at 499 and the fourth try
  // comes at 2,000. An empty or unreadable answer counts as a failure like the rejection.
  const calls = []
  for (const ms of [499, 1, 500, 500, 500]) {
    await vi.advanceTimersByTimeAsync(ms)
    calls.push(postToken.mock.calls.length)
  }
  expect(calls).toEqual([0, 1, 2, 3, 4])
  expect(postToken).toHaveBeenLastCalledWith(appEndpoints.RefreshToken, { version: '3.5.14.1' }, { quiet: false })
  expect([getbbsUserId(), success.mock.calls.length, notices.toast]).toEqual(['7', 1, undefined])
  expect(fail).not.toHaveBeenCalled()
})

it('gives up after four tries and leaves the login as it was', async () => {
  setToken(tokenOf('7'))
  const fail = vi.fn()
  postToken.mockRejectedValue('offline')
  refreshToken({ fail })
  // Tries at 500, 1,000, 1,500 and 2,000 ms. The toast comes with the last one, `fail` only after
  // another 500 ms.
  await vi.advanceTimersByTimeAsync(2_000)
  expect([postToken.mock.calls.length, notices.toast, fail.mock.calls.length]).toEqual([4, '验证失败,请重新打开APP', 0])
  await vi.advanceTimersByTimeAsync(500)
  expect([fail.mock.calls.length, getToken()]).toEqual([1, tokenOf('7')])
  await vi.runAllTimersAsync()
  expect(postToken).toHaveBeenCalledTimes(4)
})

it.each([
  ['a tab alone', undefined],
  ['a tab and then a request for which the user waits', '验证失败,请重新打开APP'],
])('says that no token came only where somebody misses it: %s', async (_, told) => {
  setToken(tokenOf('7'))
  notices.toast = undefined
  postToken.mockRejectedValue('offline')
  // The token has just been stored, so this call is served without a request; the quiet renewal
  // below starts the tries.
  refreshToken({ isRoutine: true })
  const quiet = renewToken({ quiet: true }).catch((failure: unknown) => failure)
  await vi.advanceTimersByTimeAsync(1_200)
  // Two tries have failed by now. Joining makes the running refresh wanted, so its end at 2,000 ms
  // shows the toast.
  const asked = told && renewToken().catch((failure: unknown) => failure)
  await vi.advanceTimersByTimeAsync(1_000)
  expect(notices.toast).toBe(told)
  await vi.runAllTimersAsync()
  expect(await (asked || quiet)).toMatchObject({ kind: 'unsent', isTold: !!told })
})

it('says once that no token comes, until one has come', async () => {
  setToken(tokenOf('7'))
  postToken.mockRejectedValue('offline')
  const ask = async () => {
    notices.toast = undefined
    const asked = renewToken().catch((failure: unknown) => failure)
    await vi.advanceTimersByTimeAsync(2_100)
    const told = notices.toast
    await vi.runAllTimersAsync()
    return [told, ((await asked) as RequestFailure | undefined)?.isTold]
  }
  expect([await ask(), await ask()]).toEqual([
    ['验证失败,请重新打开APP', true],
    [undefined, false],
  ])
  postToken.mockResolvedValueOnce(tokenOf('7'))
  await ask()
  expect(await ask()).toEqual(['验证失败,请重新打开APP', true])
  // The tries are refused while a user is logged in, so `loginEnded` is emitted in place of the
  // toast, and that alone sets `isTold`.
  postToken.mockRejectedValue(new RequestFailure('refused', '', { code: 401 }))
  expect(await ask()).toEqual([undefined, true]) // the login has ended, which has words of its own
})

describe('the newest token wins', () => {
  /** Answers the refresh that was asked first, second … */
  let answer: ((token: string) => void)[]
  const pass = (ms = 500) => vi.advanceTimersByTimeAsync(ms)
  const bound = signToken({ bbsuserid: '7', docid: '9' }, testNow)

  beforeEach(() => {
    answer = []
    postToken.mockImplementation(() => new Promise((resolve) => answer.push(resolve)))
    setToken(tokenOf('7'))
  })

  it.each([
    ['before', [1, 0]],
    ['after', [0, 1]],
  ])('when the refresh that follows a binding is answered %s an older one', async (_, order) => {
    const success = vi.fn()
    refreshToken()
    await pass()
    // The older refresh is already asking, and its answer may lack the new `docid`, so this one
    // begins its own instead of joining.
    refreshToken({ success })
    await pass()
    for (const index of order) {
      answer[index]?.([tokenOf('7'), bound][index] ?? '')
      await pass(1)
    }
    expect([getToken(), success.mock.calls.length]).toEqual([bound, 1])
  })

  it('when a login comes during a refresh, and a logout leaves nothing of the user', async () => {
    refreshToken()
    await pass()
    setToken(tokenOf('8'))
    // The login was stored after this question, so the late answer is dropped and no further try
    // is made.
    answer[0]?.(tokenOf('7'))
    await pass()
    expect([getToken(), answer.length]).toEqual([tokenOf('8'), 1])

    refreshToken()
    await pass()
    clear()
    // The logout emptied the stored token, so this answer counts as a failure and the next try,
    // 500 ms later, asks as a guest.
    answer[1]?.(tokenOf('8'))
    await pass()
    expect(getToken()).toBe(emptyToken)
    answer[2]?.(tokenOf(''))
    await pass()
    expect(getToken()).toBe(tokenOf(''))
  })
})

it('serves all that ask before the server is asked, and tabs for a while after', async () => {
  postToken.mockImplementation(async () => tokenOf('7'))
  const success = vi.fn()
  const routine = { success, isRoutine: true }
  refreshToken({ success })
  refreshToken(routine)
  void renewToken().then(success)
  // The token was asked for at 500 ms, so at 5,000 it is 4,500 ms old and serves the tab; at
  // 10,500 its age reaches the limit of 10,000 and a new refresh begins.
  await vi.advanceTimersByTimeAsync(5_000)
  refreshToken(routine)
  await vi.advanceTimersByTimeAsync(5_000)
  expect([success.mock.calls.length, postToken.mock.calls.length]).toEqual([4, 1])
  await vi.advanceTimersByTimeAsync(500)
  refreshToken(routine)
  await vi.advanceTimersByTimeAsync(500)
  expect(postToken).toHaveBeenCalledTimes(2)
})
