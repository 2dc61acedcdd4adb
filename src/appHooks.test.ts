import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { signToken } from '../server/core/tokens'
import { provideSimulators, simulators } from '../simulators'
import { registration, sendPush } from '../simulators/plugins/push'
import { launch, reportErrors } from './appHooks'
import { events } from './common/events'
import { bbsuserId } from './common/ids'
import { loginOut } from './common/loginUtil'
import { submitError } from './common/quorvelLog'
import { getItem, setItem, setToken, setUserItem } from './common/storage'
import { update } from './common/update'
import { logOut } from './components/pages/account/logOut'
import { afterLogin } from './mixin/afterLogin'
import { addAlias } from './nativeplugins/youMengPushPlugin'
import { type PluginResult, providePlugin } from './platform/plugins'
import { appVersions, closeSplash, onAppShow, onUncaughtError } from './platform/runtime'
import { createSound } from './platform/sound'

const config = vi.hoisted(() => ({ environment: 'production' }))
vi.mock('./common/envConfig', () => ({ envConfig: config }))
vi.mock('./common/update')
vi.mock('./common/quorvelLog')
vi.mock('./platform/runtime')
vi.mock('./platform/sound')
vi.mock('./platform/screens')

const play = vi.fn(async () => {})

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  vi.spyOn(console, 'log').mockReturnValue()
  vi.mocked(createSound).mockReturnValue({ play } as never)
  vi.mocked(onAppShow).mockReturnValue(() => {})
  vi.mocked(update).mockReturnValue(new Promise(() => {}))
})

it.each([
  ['production', 'never ends', [false, false, true]],
  ['production', 'fails', [false, true, true]],
  ['development', 'never ends', [true, true, true]],
] as const)(
  'in %s, when the update check %s, the opening picture is gone at once, soon, after 90 s: %j',
  async (environment, check, expected) => {
    config.environment = environment
    if (check === 'fails') vi.mocked(update).mockRejectedValue('offline')
    const isClosed = () => vi.mocked(closeSplash).mock.calls.length > 0
    launch()
    const closed = [isClosed()]
    await vi.dynamicImportSettled()
    for (const ms of [89_999, 1]) {
      await vi.advanceTimersByTimeAsync(ms)
      closed.push(isClosed())
    }
    expect(closed).toEqual(expected)
  },
)

it("gives a sound for every message but the assistant's and the user's own", () => {
  launch()
  play.mockClear()
  setToken(signToken({ bbsuserid: '8' }, new Date()))
  const message = { FromUserId: bbsuserId(7), CreateTime: '2024-03-05 10:00:00' }
  events.emit('receiveEvent', { ...message, Type: 1001 })
  events.emit('receiveEvent', { ...message, Type: 1, FromUserId: bbsuserId(8) })
  expect(play).not.toHaveBeenCalled()
  events.emit('receiveEvent', { ...message, Type: 1 })
  expect(play).toHaveBeenCalled()
})

it('tells the screens of new readings, also while the app stays in front', async () => {
  onTestFinished(provideSimulators())
  const heard = vi.fn()
  onTestFinished(events.on('readingsCame', heard))
  launch()
  await vi.advanceTimersByTimeAsync(1_000)
  sendPush({ push_type: 'NOTIFICATION_SCHEME' }, 'receive')
  expect(heard).not.toHaveBeenCalled()
  sendPush({ push_type: 'PATIENT_NEW_GLUCOSE', xtbh: 5 }, 'receive')
  expect(heard).toHaveBeenCalledOnce()
})

it('stops the messages of a user who has logged out without a network', async () => {
  onTestFinished(provideSimulators())
  setItem('quorvel_bbsuserid', '20003')
  addAlias()
  simulators.push.next.service = 'offline'
  logOut()
  launch()
  await vi.advanceTimersByTimeAsync(1_000)
  expect(registration.aliases).toEqual(new Set(['20003']))

  simulators.push.next.service = 'ok'
  vi.mocked(onAppShow).mock.lastCall?.[0]()
  await vi.advanceTimersByTimeAsync(0)
  expect(registration.aliases).toEqual(new Set())
})

it('stops the messages after a second logout, whatever the push service still answers to the first', async () => {
  const replies: ((result: PluginResult) => void)[] = []
  onTestFinished(providePlugin('Orvo-YouMengPush', { deleteAlias: (_, reply) => replies.push(reply) }))
  for (const _ of ['first', 'second']) {
    setItem('quorvel_bbsuserid', '20003')
    logOut()
  }
  launch()
  replies[0]?.({ code: 'success' })
  replies[1]?.({ code: 'fail', msg: '网络不可用' })
  await vi.advanceTimersByTimeAsync(1_000)
  expect(replies).toHaveLength(3)
})

it.each([
  ['fails', { code: 'fail', msg: '网络不可用' }, 1],
  ['never answers', undefined, 0],
] as const)('when the push service %s at the login, it is told of the user again', async (_, answer, times) => {
  vi.mocked(appVersions).mockResolvedValue({ appid: 'app', appVersion: '3.5.14', wgtVersion: '3.5.14.1' })
  const told: unknown[] = []
  const service = { answer: answer as PluginResult | undefined }
  onTestFinished(
    providePlugin('Orvo-YouMengPush', {
      addTags: (_, reply) => reply({ code: 'success' }),
      addAlias({ bbsUserId }: { bbsUserId?: string }, reply) {
        told.push(bbsUserId)
        if (service.answer) reply(service.answer)
      },
    }),
  )
  setToken(signToken({ bbsuserid: '20003' }, new Date()))
  await afterLogin()
  launch()
  service.answer = { code: 'success' }
  const comeBack = async () => {
    vi.mocked(onAppShow).mock.lastCall?.[0]()
    await vi.advanceTimersByTimeAsync(0)
  }
  for (let visit = 0; visit < 3; visit++) await comeBack()
  expect(told).toHaveLength(1 + times)

  setToken(signToken({ bbsuserid: '20004' }, new Date()))
  await comeBack()
  expect(told.at(-1)).toBe('20004')
})

it('tells the push service of a user who has logged in again, whatever it still answers to the earlier login', async () => {
  vi.mocked(appVersions).mockResolvedValue({ appid: 'app', appVersion: '3.5.14', wgtVersion: '3.5.14.1' })
  const replies: ((result: PluginResult) => void)[] = []
  onTestFinished(
    providePlugin('Orvo-YouMengPush', {
      addTags: (_, reply) => reply({ code: 'success' }),
      addAlias: (_, reply) => replies.push(reply),
      deleteAlias: (_, reply) => reply({ code: 'success' }),
    }),
  )
  const token = signToken({ bbsuserid: '20003' }, new Date())
  const comeBack = async () => {
    await vi.advanceTimersByTimeAsync(0)
    vi.mocked(onAppShow).mock.lastCall?.[0]()
    await vi.advanceTimersByTimeAsync(0)
  }

  for (const _ of ['first', 'second']) {
    loginOut()
    setToken(token)
    await afterLogin()
  }
  launch()
  replies[1]?.({ code: 'fail', msg: '网络不可用' })
  replies[0]?.({ code: 'success' })
  await comeBack()
  expect(replies).toHaveLength(3)

  replies[2]?.({ code: 'success' })
  await comeBack()
  expect(replies).toHaveLength(3)
  events.emit('loginEnded', {}) // withdraws the alias, too
  setToken(token) // a login of which the push service has not heard
  await comeBack()
  expect(replies).toHaveLength(4)
})

it('removes drafts that nobody gets to see again, and no others', async () => {
  setUserItem('draft bbs 1 old', { changedAt: Date.now() - 25 * 3_600_000, fields: { drug: '二甲双胍' } })
  setUserItem('draft bbs 1 new', { changedAt: Date.now() - 3_600_000, fields: { drug: '格列美脲' } })
  launch()
  await vi.advanceTimersByTimeAsync(1_000)
  await vi.dynamicImportSettled()
  expect(getItem('draft bbs 1 old')).toBe('')
  expect(getItem('draft bbs 1 new')).toMatchObject({ fields: { drug: '格列美脲' } })
})

it('reports an error with all that it says of itself', () => {
  reportErrors()
  vi.mocked(onUncaughtError).mock.lastCall?.[0](Object.assign(new TypeError('broken'), { stack: undefined }))
  expect(submitError).toHaveBeenCalledExactlyOnceWith(
    'TypeError: broken\nmessage:broken\nname:TypeError\nfileName:undefined\nlineNumber:undefined\ncolumnNumber:undefined \nstack:undefined',
  )
})

it('reports a rejection without an error readable and without its secrets', () => {
  reportErrors()
  vi.mocked(onUncaughtError).mock.lastCall?.[0]({ msg: '未安装微信', data: { token: 's3cret' } })
  expect(vi.mocked(submitError).mock.lastCall?.[0]).toMatch(/^Error: {"msg":"未安装微信","data":{}}\n/)
})
