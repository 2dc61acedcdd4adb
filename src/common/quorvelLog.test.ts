import { beforeEach, expect, it, type MockInstance, vi } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { testNow } from '../../testing/setup'
import { sendHttp } from '@/platform/http'
import { pageStack } from '@/platform/navigation'
import { submitError, submitEvent, submitLog } from './quorvelLog'
import { setToken } from './storage'

const config = vi.hoisted(() => ({
  environment: 'production',
  errorReportUrl: 'https://report.example',
  errorReportKey: '0123456789abcdef',
  guestToken: '',
}))
vi.mock('./envConfig', () => ({ envConfig: config }))
vi.mock('@/platform/http')
vi.mock('@/platform/navigation')
vi.mock('@/platform/runtime', () => ({
  appVersions: async () => ({ appid: 'app', appVersion: '3.5.14', wgtVersion: '3.5.14.1' }),
}))

let consoleLines: MockInstance<typeof console.log>

beforeEach(() => {
  config.environment = 'production'
  consoleLines = vi.spyOn(console, 'log').mockReturnValue()
  vi.mocked(pageStack).mockReturnValue([])
  vi.mocked(sendHttp)
    .mockReset()
    .mockResolvedValue({ statusCode: 200, header: {}, data: { code: '200' } })
})

it('uploads a line with its screen, user and versions', async () => {
  setToken(signToken({ userid: '88', bbsuserid: '1001' }, testNow))
  vi.mocked(pageStack).mockReturnValue([{ route: 'pages/index/index/index' }, { route: 'pages/my/my/my' }] as never)
  await submitError(new Error('broken'), '')

  expect(sendHttp).toHaveBeenCalledExactlyOnceWith({
    url: 'https://report.example/uerror/submit',
    method: 'POST',
    header: { Appkey: '0123456789abcdef' },
    timeout: 60_000,
    data: {
      tag: 'error',
      info: 'Error: broken',
      page: 'pages/my/my/my',
      userInfo: '{"userId":"88","bbsUserId":"1001"}',
      appVersion: '3.5.14',
      wgtVersion: '3.5.14.1',
      platform: 'android',
    },
  })
  expect(consoleLines).toHaveBeenLastCalledWith('【error日志上报成功】')
})

it('leaves out a token that an error quotes', async () => {
  const token = signToken({ bbsuserid: '1001' }, testNow)
  await submitError(`WebSocket wss://hub?access_token=${token}&id=5 failed`, 'error_chat')
  const [request] = vi.mocked(sendHttp).mock.lastCall ?? []
  expect(request?.data).toMatchObject({
    tag: 'error_chat',
    info: 'WebSocket wss://hub?access_token=***&id=5 failed',
    page: '',
    userInfo: '{"userId":"","bbsUserId":""}',
  })
  expect(JSON.stringify(consoleLines.mock.calls)).not.toContain(token.split('.')[1])
})

it.each([
  ['refused', () => Promise.resolve({ statusCode: 200, header: {}, data: { code: 500, msg: '拒绝' } }), '拒绝'],
  [
    'failing',
    () => Promise.resolve({ statusCode: 502, header: {}, data: '', errMsg: 'request:fail status 502' }),
    'request:fail status 502',
  ],
  ['unreachable', () => Promise.reject('offline'), 'offline'],
])('drops the line without a word to the sender when the service is %s', async (_, answer, reason) => {
  vi.mocked(sendHttp).mockImplementation(answer)
  await submitLog('line')
  await submitEvent('line')
  expect(vi.mocked(sendHttp).mock.calls.map(([{ url }]) => url)).toEqual([
    'https://report.example/ulog/submit',
    'https://report.example/uevent/submit',
  ])
  expect(consoleLines).toHaveBeenCalledWith('【log日志上报失败】', reason)
  expect(consoleLines).toHaveBeenLastCalledWith('【event上报失败】', reason)
})

it('sends and writes nothing outside production', async () => {
  config.environment = 'development'
  await Promise.all([submitError('line'), submitLog('line'), submitEvent('line')])
  expect(sendHttp).not.toHaveBeenCalled()
  expect(consoleLines).not.toHaveBeenCalled()
})
