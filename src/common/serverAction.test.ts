/*
 * Feeds JSON texts to `runServerAction` and checks on the page stack, or on mocked roads, what
 * comes of them. Page and web actions end as a route and query on the stack, the others as a call
 * to a road that takes the screen. Refused texts must leave the stack as it was. The action runs
 * in the background and returns nothing to wait for, so results that come later are polled with
 * `vi.waitFor`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { pages } from '@/pages'
import { goBack, restoreStack } from '@/platform/navigation'
import { pageStack, setUpScreens } from '@/platform/screens'
import { events } from './events'
import { parseServerAction, provideServerActionRoads, runServerAction } from './serverAction'

const roads = {
  toChatMessage: vi.fn(),
  openConfigNetworkPage: vi.fn(),
  openLiveRoom: vi.fn(),
  openWardGlucose: vi.fn(),
}
const shown = () => pageStack().map(({ route, query }) => [route, query])

/**
 * Restoring an empty stack leaves one screen open, hence the length of 1 wherever an action is
 * refused.
 */
function start(): void {
  setUpScreens(pages, () => undefined)
  restoreStack([])
}

beforeEach(() => {
  start()
  provideServerActionRoads(async () => roads)
})

// Query values arrive as text: 7 becomes '7', and the object becomes its JSON. The leading slash
// is optional in an action and absent from the route on the stack.
it.each([
  [
    { kind: 'openPage', route: '/pages/common/common-util-bmi/common-util-bmi' },
    'pages/common/common-util-bmi/common-util-bmi',
    {},
  ],
  [
    { kind: 'openPage', route: 'pages/shop/shop-detail/shop-detail', query: { proId: 7, from: { a: 1 } } },
    'pages/shop/shop-detail/shop-detail',
    { proId: '7', from: '{"a":1}' },
  ],
  [
    { kind: 'openPage', route: 'pages/shop/shop-main/shop-main', query: { x: 1 } },
    'pages/shop/shop-main/shop-main',
    {},
  ],
  [
    { kind: 'openWebPage', url: 'https://host/a?b=1', color: '#F2A01A' },
    'pages/web/zeph-share/index',
    { url: 'https://host/a?b=1', color: '#F2A01A' },
  ],
])('%j opens a screen', async (action, route, query) => {
  runServerAction(JSON.stringify(action))
  await vi.waitFor(() => expect(shown().at(-1)).toEqual([route, query]))
})

// The route lies under `/pages/patient/`, which `ownRecords` matches, so `checkLogin` comes first.
// The list is expected only once the login screen is left and `LoginSuccess` is out.
it('asks a guest to log in before a screen with their own records, and goes on there', async () => {
  const route = 'pages/patient/patient-bloodpressure-list/patient-bloodpressure-list'
  runServerAction(JSON.stringify({ kind: 'openPage', route }))
  expect(shown().at(-1)?.[0]).toBe('pages/login/login/login')
  goBack()
  events.emit('LoginSuccess', {})
  await vi.waitFor(() => expect(shown().at(-1)?.[0]).toBe(route))
})

it('hands the other actions on, with the screen of the tap', async () => {
  const screen = expect.objectContaining({ open: expect.any(Function) })
  for (const action of [
    { kind: 'toChatMessage' },
    { kind: 'openConfigNetworkPage' },
    { kind: 'openWardGlucose' },
    { kind: 'openLiveRoom', liveId: 8 },
  ]) {
    runServerAction(JSON.stringify(action))
  }
  // The calls are listed in the key order of `roads`, not in that of the loop, so the live room
  // with its 8 stands third.
  await vi.waitFor(() =>
    expect(Object.values(roads).map(({ mock }) => mock.calls)).toEqual([
      [[screen]],
      [[screen]],
      [[screen, 8]],
      [[screen]],
    ]),
  )
})

// Each text fails at another point: broken JSON, a value that is no plain record, an unknown kind,
// or a field of the wrong form. The dots of `../` fall outside the characters that `isRoute`
// allows.
it.each([
  '',
  'openPage()',
  'alert(1)',
  'null',
  '[{"kind":"toChatMessage"}]',
  '{"kind":"constructor"}',
  '{"kind":"callPhone"}',
  '{"kind":"openPage"}',
  '{"kind":"openPage","route":"https://host/"}',
  '{"kind":"openPage","route":"pages/a/a","query":"x=1"}',
  '{"kind":"openPage","route":"pages/shop/../../x"}',
  '{"kind":"openWebPage","url":"javascript:alert(1)"}',
  '{"kind":"openLiveRoom","liveId":{}}',
])('%s is no action', (text) => {
  expect(parseServerAction(text)).toBeUndefined()
  expect(() => runServerAction(text)).not.toThrow()
  expect(shown()).toHaveLength(1)
})

// This route has the right form and passes the parser; it fails only on opening, and the `catch`
// in `runServerAction` turns that rejection into a log line.
it('ignores a route that the app does not have', async () => {
  const log = vi.spyOn(console, 'log').mockReturnValue()
  runServerAction('{"kind":"openPage","route":"pages/no/where"}')
  await vi.waitFor(() => expect(log).toHaveBeenCalledWith('server action', 'openPage', expect.any(Error)))
  expect(shown()).toHaveLength(1)
})
