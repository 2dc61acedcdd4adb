/*
 * Changes the user of a running app in several ways and checks which screens remain on the page
 * stack. The account changes at the server double, an event or a storage write announces it, and
 * `followAccount` reacts. `slice(1)` leaves out the index page, which stays at the bottom
 * throughout.
 */
import { expect, it, vi } from 'vitest'
import { openApp, servers } from '../../testing/app'
import { goBack, openPage, pageStack, restoreStack, setTabBadge, tabMarks } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { events } from './events'
import { loginOut } from './loginUtil'
import { clear, getAccount } from './storage'
import { tabs } from './tabs'
import { refreshToken } from './token'

const search = '/pages/shop/shop-search/shop-search'
const login = '/pages/login/login/login'
const readings = '/pages/glucose/glucose-detail/glucose-detail'
const routes = () => pageStack().map(({ route }) => `/${route}`)
/**
 * `signIn` alone tells the app nothing. The event makes `followAccount` take over the new account
 * and close the screens left by another.
 */
const logIn = (account: Parameters<typeof servers.signIn>[0]) => {
  servers.signIn(account)
  events.emit('refreshIndexPage', {})
}

it('leaves a guest who logs in on their screen, and the next user not', async () => {
  await openApp(search)
  logIn('patient')
  expect(routes().at(-1)).toBe(search)
  // Set only so that the empty badges below prove that the logout removed it.
  setTabBadge(tabs.message, '3')
  loginOut()
  expect([routes().at(-1), tabMarks.badges]).toEqual([search, {}])
  await openPage('/pages/my/setting/about-us/about-us')
  logIn('newUser')
  expect(routes()).toEqual(['/pages/index/index/index'])
})

it.each([undefined, 'patientWithoutPhone'] as const)(
  'closes them when the login page is left by %s, but not those of a guest',
  async (next) => {
    await openApp(search)
    events.emit('LoginCancel', {})
    expect(routes().at(-1)).toBe(search)
    await openApp(readings, { as: 'patient' })
    loginOut()
    expect(routes().at(-1)).toBe(readings)
    // No `refreshIndexPage` follows here, so it is `LoginCancel` alone that closes the screens.
    if (next) servers.signIn(next)
    events.emit('LoginCancel', {})
    expect(routes()).toEqual(['/pages/index/index/index'])
  },
)

it('knows after a reload whose screens they were', async () => {
  await openApp(readings, { as: 'patient' })
  // One account for each restored screen, read while the patient is still logged in.
  const users = [getAccount(), getAccount()]
  loginOut()
  restoreStack([search, readings], users)
  expect(routes().slice(1)).toEqual([search, readings])
  logIn('patient')
  expect(routes().slice(1)).toEqual([search, readings])
  servers.signIn('newUser')
  // An empty account marks the screen of a guest, which the new user keeps; the patient's is
  // closed.
  restoreStack([search, readings], ['', users[1]!])
  expect(routes().slice(1)).toEqual([search])
})

it.each([
  ['closes the screens when another tab has logged in somebody else', 'newUser', []],
  ['closes them when it has logged out', undefined, []],
  ['keeps them when it has renewed the token', 'patient', [readings]],
] as const)('%s', async (_, account, screens) => {
  await openApp(readings)
  logIn('patient')
  const heard: string[] = []
  const offs = (['LoginOut', 'refreshIndexPage'] as const).map((name) => events.on(name, () => heard.push(name)))
  if (account) servers.signIn(account)
  else clear()
  // A browser sends `storage` only to the other tabs, so the test has to dispatch it itself.
  dispatchEvent(new Event('storage'))
  // Outlasts the 50 ms for which `followAccount` waits after the last write.
  await pause(100)
  offs.forEach((off) => off())
  expect(routes().slice(1)).toEqual(screens)
  // With the account unchanged nothing may be emitted. Otherwise the logout comes before the
  // login, and without a new user there is only the logout.
  expect(heard).toEqual(screens.length ? [] : account ? ['LoginOut', 'refreshIndexPage'] : ['LoginOut'])
})

it.each([
  ['the same user finds them again', 'patient', [readings]],
  ['somebody else does not', 'newUser', []],
  ['nobody does who does not log in', undefined, []],
] as const)('after a refresh that names nobody any more %s', async (_, next, screens) => {
  const app = await openApp(readings, { as: 'patient' })
  logIn('patient')
  const { users } = servers.world
  vi.spyOn(users, 'get').mockReturnValue(undefined)
  refreshToken()
  await app.sees('账号密码登录')
  expect([getAccount(), app.toasts, routes().slice(1)]).toEqual(['', ['登录失效,请重新登录'], [readings, login]])

  // The server has to know its users again before the next one can log in.
  vi.mocked(users.get).mockRestore()
  if (next) logIn(next)
  if (routes().includes(login)) await goBack()
  expect(routes().slice(1)).toEqual(screens)
})
