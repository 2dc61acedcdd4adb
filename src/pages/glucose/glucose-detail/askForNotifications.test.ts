/*
 * Tests when the page asks for notifications and which dialogs it shows, with simulated
 * permissions and a mocked showModal in place of a phone. The open helper sets up the Android
 * level or an iPhone and the random draws, runs askForNotifications and returns one short text per
 * dialog. Permission answers, stored flags and dialog replies have to be prepared before that
 * call. endTurn tells when the page lets other dialogs follow.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { provideSimulators, simulators } from '../../../../simulators'
import { calls } from '../../../../simulators/simulator'
import { getItem, setItem } from '@/common/storage'
import { showModal } from '@/platform/dialogs'
import { pause } from '@/platform/pause'
import * as system from '@/platform/system'
import { askForNotifications } from './askForNotifications'

vi.mock('@/platform/dialogs', () => ({ showModal: vi.fn() }))

const requestedKey = 'isPatientNotifyRequestPermissonShow'
const { permission } = simulators
const endTurn = vi.fn()

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.mocked(showModal).mockReset().mockResolvedValue(false)
  endTurn.mockReset()
  return provideSimulators()
})

/** Opens the page on a phone without the permission; `draws` are the random numbers from 0 to 9. */
async function open({
  api,
  iphone = false,
  draws = [],
  isOpen = true,
}: {
  api?: number
  iphone?: boolean
  draws?: number[]
  isOpen?: boolean
}) {
  const info = await system.systemInfo()
  vi.spyOn(system, 'systemInfo').mockResolvedValue({ ...info, ...(api && { androidApiLevel: api }) })
  if (iphone) vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (iPhone)')
  const random = vi.spyOn(Math, 'random')
  // Aims at the middle of each tenth, so a draw of 5 becomes 0.55 and rounding cannot push it into
  // a neighbouring one.
  for (const draw of draws) random.mockReturnValueOnce((draw + 0.5) / 10)
  await askForNotifications({
    showModal,
    // A page that was left never gets its turn. The call above still has to return, so it must not
    // wait for the turn; the pause below gives the dialogs time to appear.
    takeTurn: () => (isOpen ? Promise.resolve(endTurn) : new Promise(() => {})),
  })
  await pause(20)
  // A dialog without its own confirm text is known by the first seven characters of its content,
  // such as "您好,开启AP".
  return vi.mocked(showModal).mock.calls.map(([{ confirmText, content = '' }]) => confirmText ?? content.slice(0, 7))
}

it.each<[string, Parameters<typeof open>[0], string[]]>([
  ['Android 13 asks for the permission', { api: 33 }, ['可以']],
  ['an older Android names the settings', { api: 32, draws: [5] }, ['去设置']],
  ['but not every time', { api: 32, draws: [6] }, []],
  ['an iPhone names the settings', { iphone: true, draws: [0] }, ['去设置']],
  ['a page that was left asks nothing', { api: 33, isOpen: false }, []],
])('%s', async (_, phone, dialogs) => {
  expect(await open(phone)).toEqual(dialogs)
  // The flag is stored only when the permission itself was requested. An unset key reads as an
  // empty string.
  expect(getItem(requestedKey)).toBe(dialogs[0] === '可以' ? true : '')
})

it.each([
  [4, 1],
  [5, 0],
])('asks again on half of the visits: a draw of %i gives %i request', async (draw, requests) => {
  setItem(requestedKey, true)
  expect(await open({ api: 33, draws: [draw] })).toHaveLength(requests)
})

it('asks nothing where notifications are allowed', async () => {
  permission.next.notification = 'granted'
  expect(await open({ api: 33 })).toEqual([])
  expect(await open({ api: 30, draws: [0] })).toEqual([])
})

it('goes on from a refusal to the settings', async () => {
  permission.next.notification = 'denied'
  // The replies in order: yes to the request, which the system then denies, no to the hint about
  // the refusal, and yes to the settings dialog.
  vi.mocked(showModal).mockResolvedValueOnce(true).mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  expect(await open({ api: 34, draws: [0] })).toEqual(['可以', '您好,开启AP', '去设置'])
  expect(calls.at(-1)?.method).toBe('toPermissionSetting')
  expect(endTurn).toHaveBeenCalledTimes(2)
})

it('lets other dialogs follow when the user comes back from the settings', async () => {
  permission.next.notification = 'denied'
  vi.mocked(showModal).mockResolvedValue(true)
  expect(await open({ api: 34 })).toEqual(['可以', '您好,开启AP'])
  expect(endTurn).not.toHaveBeenCalled()
  // Plays the way to the settings and back. The turn is kept while the user is away and ends only
  // after the page has been hidden and is visible again.
  for (const state of ['hidden', 'visible'] as const) {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  expect(endTurn).toHaveBeenCalled()
})
