import { beforeEach, expect, it, vi } from 'vitest'
import { homeEndpoints } from '@/api/home'
import { hospitalData } from '@/api/hospitalData'
import { patientInfo } from '@/api/patientInfo'
import { events } from '@/common/events'
import { provideServerActionRoads, runServerAction } from '@/common/serverAction'
import { pages } from '@/pages'
import { notices } from '@/platform/dialogs'
import { goBack, openPage, restoreStack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { pageStack, setUpScreens } from '@/platform/screens'
import { useLocalServers } from '../../testing/localServers'

const servers = useLocalServers()
/** What stands over the home tab. */
const shown = () =>
  pageStack()
    .slice(1)
    .map(({ route, query }) => [route.split('/').at(-1), query])
const run = (action: object) => runServerAction(JSON.stringify(action))
const answer = (endpoint: { path: string }, data: unknown) =>
  servers.faults.next(endpoint, { body: JSON.stringify({ code: 200, data }) })
const answered = ({ path }: { path: string }) =>
  vi.waitFor(() => expect(servers.requests.find((call) => call.path === path)?.status).toBeDefined())

function start(): void {
  setUpScreens(pages, () => undefined)
  restoreStack([])
}

beforeEach(() => {
  start()
  provideServerActionRoads(() => import('./serverActionRoads'))
  servers.signIn('patient')
})

it.each([
  [{ kind: 'toChatMessage' }, 'chat-detail', { SenderType: '1' }],
  [{ kind: 'openConfigNetworkPage' }, 'common-config-net', { deviceNumber: 'ZQ947100000' }],
  [{ kind: 'openLiveRoom', liveId: 8101 }, 'live-info', { ID: '8101' }],
])('%j opens its screen', async (action, route, query) => {
  run(action)
  await vi.waitFor(() => expect(shown()).toEqual([[route, expect.objectContaining(query)]]))
})

it('opens nothing without a patient record, nor a live room that the server refuses', async () => {
  answer(homeEndpoints.Info, [])
  run({ kind: 'openConfigNetworkPage' })
  await answered(homeEndpoints.Info)
  run({ kind: 'openLiveRoom', liveId: 1 })
  await vi.waitFor(() => expect(notices.toast).toBe('直播间不存在'))
  expect([shown(), notices.loading]).toEqual([[], undefined])
})

it('asks for the identity card only where the ward needs it and none is stored', async () => {
  answer(hospitalData.GetInHospitalSettingInfo, { RelationWay: 0 })
  run({ kind: 'openWardGlucose' })
  await vi.waitFor(() => expect(shown()).toEqual([['glucose-hospital-detail', {}]]))
  expect(servers.sentTo(patientInfo.getIDCard)).toEqual([])

  start()
  answer(patientInfo.getIDCard, '440106196104120011')
  run({ kind: 'openWardGlucose' })
  await vi.waitFor(() => expect(shown()).toEqual([['glucose-hospital-detail', {}]]))

  start()
  run({ kind: 'openWardGlucose' })
  await vi.waitFor(() => expect(shown()).toEqual([['user-IDCard-setting', {}]]))
  vi.useFakeTimers()
  events.emit('SetPatientIDCardSuccess', {})
  void goBack()
  vi.advanceTimersByTime(299)
  expect(shown()).toEqual([])
  vi.advanceTimersByTime(1)
  expect(shown()).toEqual([['glucose-hospital-detail', {}]])
})

it('leads to the ward once, also when the identity card is saved only later, and nobody but the patient who asked', async () => {
  const leaveWithoutCard = async () => {
    run({ kind: 'openWardGlucose' })
    await vi.waitFor(() => expect(shown()).toEqual([['user-IDCard-setting', {}]]))
    await goBack()
  }
  const saveCard = async () => {
    events.emit('SetPatientIDCardSuccess', {})
    await pause(350)
  }
  await leaveWithoutCard()
  await leaveWithoutCard()
  await saveCard()
  expect(shown()).toEqual([['glucose-hospital-detail', {}]])

  start()
  run({ kind: 'openWardGlucose' })
  await vi.waitFor(() => expect(shown()).toEqual([['user-IDCard-setting', {}]]))
  await openPage('/pages/shop/shop-cart/shop-cart') // while it is being saved
  await saveCard()
  expect(shown().at(-1)).toEqual(['shop-cart', {}])

  start()
  await leaveWithoutCard()
  servers.signIn('newUser')
  await saveCard()
  expect(shown()).toEqual([])
})
