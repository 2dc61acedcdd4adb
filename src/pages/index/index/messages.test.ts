/*
 * Hands notifications and deep links to `routePush`, `routeLink` and `followMessages` and compares
 * the screens that open. No app is drawn: the tests set up only the stack of screens, and `shown`
 * reads it. Roads that go through `later` open their screen a second after the tap. Tests of these
 * therefore wait up to two or three seconds, and tests in which nothing may open let more than a
 * second pass before they look.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { chatEndpoints } from '@/api/chat'
import { provideServerActionRoads } from '@/common/serverAction'
import type { PushMessage } from '@/nativeplugins/youMengPushPlugin'
import { pages } from '@/pages'
import { notices } from '@/platform/dialogs'
import { nativePlugin, type PluginMethod, providePlugin } from '@/platform/plugins'
import { openPage, restoreStack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { pageStack, setUpScreens } from '@/platform/screens'
import { useLocalServers } from '../../../../testing/localServers'
import { provideSimulators } from '../../../../simulators'
import { openLink, sendPush, startedBy } from '../../../../simulators/plugins/push'
import { followMessages, routeLink, routePush } from './messages'

const servers = useLocalServers()
/**
 * Leaves out the first screen and keeps the last part of each route:
 * `pages/community/wiki-info/wiki-info` becomes `wiki-info`. Numbers in a query come back as text,
 * so id 6 is expected as '6'.
 */
const shown = () =>
  pageStack()
    .slice(1)
    .map(({ route, query }) => [route.split('/').at(-1), query] as const)
const tap = (push_type: string, message: PushMessage = {}) =>
  routePush({ event_type: 'click', extra: { push_type, ...message } })

beforeEach(() => {
  setUpScreens(pages, () => undefined)
  // Clears what the test before has opened.
  restoreStack([])
  provideServerActionRoads(() => import('@/mixin/serverActionRoads'))
})

it('opens for a guest what needs no login, some of it a second later', async () => {
  tap('BBSTOPIC', { title: '早餐', id: 5 })
  tap('BBSWIKI', { id: 6 })
  tap('SCRIPT_SRC', { script_src: '{"kind":"openPage","route":"pages/common/common-util-bmi/common-util-bmi"}' })
  tap('PATIENT_NEW_GLUCOSE', { xtbh: '77' })
  const atOnce = [
    ['community-detail', { title: '早餐', id: '5' }],
    ['wiki-info', { wikiId: '6' }],
    ['common-util-bmi', {}],
    ['glucose-alter', { xtbh: '77' }],
    ['login', {}],
  ]
  // The reading opens first and the login over it, so one tap adds two screens and four taps make
  // five.
  await vi.waitFor(() => expect(shown()).toEqual(atOnce), { interval: 1 })

  tap('BBSVIDEO', { title: '运动', id: 7 })
  tap('SHOPINFO', { id: 8, productType: 'rush' })
  tap('WEBVIEWINFO', { weburl: 'https://host/a?b=1&c=2' })
  // Checked directly after the taps: these three go through `later` and must not have opened yet.
  // The wait below needs its longer limit, because the usual one of `vi.waitFor` is no longer than
  // that second.
  expect(shown()).toEqual(atOnce)
  const product = { proId: '8', productType: 'rush', promotionId: '', groupActivityId: '' }
  await vi.waitFor(
    () =>
      expect(shown().slice(5)).toEqual([
        ['community-detail', { title: '运动', id: '7' }],
        ['shop-detail', product],
        ['index', { url: 'https://host/a?b=1&c=2' }],
      ]),
    { timeout: 2_000 },
  )
})

const ofPatients = [
  ['index', { url: expect.stringMatching(/\/PReport\/list\/350$/) }],
  ['glucose-talent', {}],
  ['glucose-control-program', { bbsUserId: expect.stringMatching(/^\d+$/) }],
]

it.each([
  ['patient', [...ofPatients, ['chat-detail', { toUserName: '林佳慧', toUserId: expect.stringMatching(/^\d+$/) }]]],
  ['newUser', ofPatients], // a new user has no counselor to chat with
  [
    'counselor',
    [
      ['index', { url: expect.stringMatching(/[^P]Report\/list\/350$/) }],
      ['doctor-patient-detail', { BbsuserId: '9', SsoId: '', Workload: '0', UserRemark: '' }],
      ['doctor-patient-list', {}],
    ],
  ],
] as const)('opens for a %s what is meant for them, and nothing else', async (account, screens) => {
  servers.signIn(account)
  const kinds = ['WEEKREPORT', 'GLUCOSE_TALENT', 'NOTIFICATION_SCHEME', 'NOTIFICATION_CRISIS', 'NOTIFICATION_MESSAGE_1']
  // Every account gets all six kinds, and those meant for others must open nothing. Only
  // `BbsuserId` is given, so the counselor's screen shows the defaults of the other fields, and a
  // missing `UserId` does not appear in the query. The patient's chat comes last because its road
  // first asks the server for the counselor.
  for (const kind of [...kinds, 'NOTIFICATION_MESSAGE_2']) tap(kind, { BbsuserId: 9 })
  await vi.waitFor(() => expect(shown()).toHaveLength(screens.length), { timeout: 3_000 })
  expect(shown()).toEqual(screens)
})

it('leaves a patient in the chat of which the message speaks', async () => {
  servers.signIn('patient')
  const { id } = servers.world.users.sample('counselor')
  await openPage('/pages/chat/chat-detail/chat-detail', { toUserId: id })
  tap('NOTIFICATION_MESSAGE_1')
  // Longer than the second after which a second chat would open.
  await pause(1_200)
  expect(shown()).toHaveLength(1)
})

it('says so if what a message speaks of cannot be opened', async () => {
  servers.signIn('patient')
  servers.faults.next(chatEndpoints.getBindConsultantInfo, { code: 500, tips: '' })
  tap('NOTIFICATION_MESSAGE_1')
  await vi.waitFor(() => expect(notices.toast).toBe('操作失败，请重试'))
})

it('opens a live room that exists', async () => {
  servers.signIn('patient')
  // This room does not exist: the request for it fails before `later` is reached, so only 8101
  // opens.
  tap('BBSLIVE', { id: 1 })
  tap('BBSLIVE', { id: 8101 })
  await vi.waitFor(() => expect(shown()).toEqual([['live-info', { ID: '8101' }]]), { timeout: 2_000 })
})

it('opens what has started the app, once and however late the push service tells of it, and all that is tapped later', async () => {
  onTestFinished(provideSimulators())
  const service = nativePlugin('Orvo-YouMengPush')
  // 400 ms is more than the 300 ms that `followMessages` waits for an answer. Its `true` therefore
  // comes from the link, while the notification is still routed when it arrives.
  const slowly: PluginMethod = (given, answer) => setTimeout(() => service?.getNewPushMessage?.(given, answer), 400)
  onTestFinished(providePlugin('Orvo-YouMengPush', { ...service, getNewPushMessage: slowly }))
  const productLink = (id: number) => ({ linkData: { param: { link_type: 'SHOPINFO', id } } })
  startedBy.push = { push_type: 'BBSWIKI', id: 6 }
  startedBy.link = productLink(5)

  // The second call gives false because the module remembers that it is following. It does so
  // until the module is loaded anew, so another test in this file could not start from the
  // beginning.
  expect([await followMessages(), await followMessages()]).toEqual([true, false])
  await vi.waitFor(() => expect(shown()).toEqual([['wiki-info', { wikiId: '6' }]]))
  sendPush({ push_type: 'BBSWIKI', id: 7 })
  sendPush({ push_type: 'BBSWIKI', id: 8 }, 'receive')
  openLink(productLink(9))
  // 8 was only received, not tapped. 7 overtakes 5 because articles of this kind open at once and
  // products a second later.
  await vi.waitFor(
    () => expect(shown().map(([, { wikiId, proId }]) => wikiId ?? proId)).toEqual(['6', '7', '5', '9']),
    { timeout: 2_000 },
  )
})

it('lets pass what is no tap, is unknown or lacks its id', async () => {
  routePush({ event_type: 'receive', extra: { push_type: 'BBSWIKI', id: 6 } })
  routePush('')
  // `constructor` exists on every plain object, so a lookup without `Object.hasOwn` would find a
  // function for it. The other kinds are unknown, lack their id or script, or need a login.
  for (const kind of ['constructor', 'NEWS', 'BBSTOPIC', 'BBSWIKI', 'SHOPINFO', 'SCRIPT_SRC', 'WEEKREPORT']) tap(kind)
  routeLink({ linkData: { param: { link_type: 'BBSWIKI', id: 6 } } })
  routeLink({})
  await new Promise((resolve) => setTimeout(resolve, 1_100))
  expect(shown()).toEqual([])
})
