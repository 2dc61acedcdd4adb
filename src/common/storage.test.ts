/*
 * Signs tokens with the server's own `signToken`, hands them to `setToken` and reads the user back
 * through the getters and yes-or-no tests of the storage module. The token is thus the source of
 * the user record, and a later token decides what of the former user stays. Other tests replace
 * `localStorage` to see how the module lives with one that throws.
 */
import { expect, it, vi } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { testNow } from '../../testing/setup'
import * as storage from './storage'

/**
 * Numbers and texts are mixed on purpose of the test: the getters must give text for both.
 */
const patient: object = {
  userid: 88,
  hosid: 7,
  docid: 12,
  shopusername: '小帆',
  phone: '13812345678',
  bbsuserid: 1001,
  shopuserid: '55',
  roleid: 3,
  Sso_id: 'a1',
}

it('keeps the claims of a token as the user record', () => {
  storage.setToken(signToken(patient, testNow))

  expect([
    storage.getUserId(),
    storage.getHosid(),
    storage.getDocid(),
    storage.getShopUserName(),
    storage.getFormatPhone(),
    storage.getbbsUserId(),
    storage.getShopUserId(),
    storage.getRole(),
    storage.getSsoId(),
    storage.getRoleName(),
  ]).toEqual(['88', '7', '12', '小帆_APP', '138****5678', '1001', '55', '3', 'a1', '患者'])
  expect([
    storage.isLogin(),
    storage.isBindPhone(),
    storage.isBindDevice(),
    storage.isBindDoctor(),
    storage.isPatient(),
  ]).not.toContain(false)
})

// The two states differ only in `isPatient`: nobody is a patient until a token has been set, and
// an empty one is enough.
it('knows nobody before the first token, and a patient without any id after the guest token', () => {
  const tests = () => [
    storage.isLogin(),
    storage.isBindPhone(),
    storage.isBindDevice(),
    storage.isBindDoctor(),
    storage.isDoctor(),
    storage.isPatient(),
  ]
  expect([storage.getToken(), ...tests()]).toEqual(['', false, false, false, false, false, false])
  storage.setToken('')
  expect([storage.getToken(), ...tests()]).toEqual(['', false, false, false, false, false, true])
})

// The missing shop name still yields a text that `checkEmpty` counts as filled, as it does
// 'undefined_APP' in the table below.
it('counts a claim that the token lacks as empty, but not the shop name made from one', () => {
  storage.setToken(signToken({ bbsuserid: '5', roleid: '2' }, testNow))
  expect([storage.isLogin(), storage.isBindDoctor(), storage.checkEmpty(storage.getShopUserName())]).toEqual([
    true,
    false,
    false,
  ])
  // Role 2 is neither doctor nor patient by the tests, yet its name is the patient's.
  expect([storage.isDoctor(), storage.isPatient(), storage.getRoleName()]).toEqual([false, false, '患者'])
})

it.each([
  [true, ['0', '00', '0.0', ' ', '', 'null', 'undefined', 0, false, null, undefined]],
  [false, ['abc', '1', 'undefined_APP', 1, true, Number.NaN]],
])('checkEmpty is %s for %j', (isEmpty, values) => {
  // Collects the values that disagree, so a failure names them. `NaN` counts as filled although it
  // is falsy.
  expect(values.filter((value) => storage.checkEmpty(value) !== isEmpty)).toEqual([])
})

it('reads claims whose base64url needs every padding and both special characters', () => {
  // The first three phones lengthen the payload by one byte each, so all remainders of a division
  // by 3 occur, and with them each length of padding. The last one needs more than one byte per
  // character.
  for (const phone of ['', '1', '12', '?>?>~~~', '血糖帆🌊']) {
    expect(storage.getTokenInfo(signToken({ phone }, testNow)).phone).toBe(phone)
  }
})

// The last two payloads decode well, but one is no JSON and the other is JSON without a record. A
// parser's own message could quote the phone number, so the log must carry a fixed error text.
it.each(['no-token', 'a.b.c', `a.${btoa('secret 13812345678')}.c`, `a.${btoa('null')}.c`])(
  'keeps %s although it cannot be read, leaves the record and quotes nothing of it',
  (unreadable) => {
    const log = vi.spyOn(console, 'error').mockReturnValue()
    storage.setToken(signToken(patient, testNow))
    storage.setToken(unreadable)

    // The new token is kept while the id still comes from the patient's earlier one.
    expect([storage.getToken(), storage.getbbsUserId()]).toEqual([unreadable, '1001'])
    expect(log).toHaveBeenCalledWith('设置Token数据错误:', new Error('The token cannot be read'))
  },
)

it('knows a user again by any id that has stayed, and nobody by the same number of another kind', () => {
  const accountOf = (claims: object) => {
    storage.setToken(signToken(claims, testNow))
    return storage.getAccount()
  }
  const first = accountOf({ userid: 88 })
  expect(first).not.toBe('')
  // The ids form a chain: 88 links the first two tokens and 1001 the last two, so the third has
  // the first account without sharing an id with the first token.
  expect([accountOf({ userid: 88, bbsuserid: 1001 }), accountOf({ bbsuserid: 1001, Sso_id: '0' })]).toEqual([
    first,
    first,
  ])
  expect(accountOf({})).toBe('')
  expect(accountOf({ bbsuserid: 88 })).not.toBe(first)
  // The same `userid` does not join two users whose `bbsuserid` differ.
  const [one, other] = [1001, 1002].map((bbsuserid) => accountOf({ bbsuserid, userid: 88 })) // they share a meter
  expect(other).not.toBe(one)
})

it('forgets the login at once and then stands as a patient', async () => {
  storage.setToken(signToken(patient, testNow))
  storage.setItem('main_glucose', '[]')
  storage.setItem('doc_admin_userid', '9')
  storage.setItem('quorvel_search_list', ['血糖仪'])

  await new Promise<void>((success) => {
    storage.clear({ success })
    // Read before `success` is called: the role is gone at once, but the state of a guest patient
    // comes only with the end of `clear`.
    expect([storage.getRole(), storage.isPatient()]).toEqual(['', false])
  })
  expect([storage.isPatient(), storage.isLogin(), storage.getToken(), storage.getPhone()]).toEqual([
    true,
    false,
    '',
    '',
  ])
  // Data of the user goes with the login, while the search list stays on the device.
  expect([storage.getItem('main_glucose'), storage.getItem('doc_admin_userid')]).toEqual(['', ''])
  expect(storage.getItem('quorvel_search_list')).toEqual(['血糖仪'])
})

it('works until the app ends with a full storage, and reads nothing from a broken one', () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const broken = () => {
    throw new Error('quota')
  }
  // `getItem` gives null here, so the 1 read back below cannot come from `localStorage`.
  vi.stubGlobal('localStorage', { getItem: () => null, setItem: broken, clear() {} })
  storage.setItem('key', 1)
  expect([storage.getItem('key'), storage.getItem('never stored')]).toEqual([1, ''])
  // `setToken` reports the failed write with false, yet the login holds for the running app.
  expect([storage.setToken(signToken(patient, testNow)), storage.isLogin()]).toEqual([false, true])
  storage.clear()
  expect(storage.isLogin()).toBe(false)

  vi.stubGlobal('localStorage', { getItem: broken, clear() {} })
  expect(storage.getItem('never stored')).toBe('')
  vi.unstubAllGlobals()
  expect(log).toHaveBeenCalledWith('设置缓存数据错误:', new Error('quota'))
  expect(log).toHaveBeenCalledWith('获取缓存数据错误:', new Error('quota'))
})

// A change of `bbsuserid`, `roleid` or `docid` drops the stored `doc_admin_userid`; a token that
// differs only in `accessExpire` keeps the 9.
it.each([
  ['another user', { bbsuserid: 1002 }, ''],
  ['the patient as a counselor', { roleid: 1 }, ''],
  ['another counselor', { docid: 13 }, ''],
  ['the same user', { accessExpire: '2030-01-01 00:00:00' }, '9'],
])('a token of %s decides whose store account is used', (_, change, kept) => {
  storage.setToken(signToken(patient, testNow))
  // Stored after the first token, so that only the second one can remove it.
  storage.setItem('doc_admin_userid', '9')
  storage.setToken(signToken({ ...patient, ...change }, testNow))
  expect(storage.getItem('doc_admin_userid')).toBe(kept)
})
