import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { getPhone, setItem, setToken } from '@/common/storage'
import { hideToast, notices } from '@/platform/dialogs'
import { pause } from '@/platform/pause'
import { providePlugin } from '@/platform/plugins'
import { provideSimulators, simulators } from '../../simulators'
import { openLink, registration, sendPush, startedBy } from '../../simulators/plugins/push'
import { calls } from '../../simulators/simulator'
import { useLocalServers } from '../../testing/localServers'
import { uploadVideo } from './aliYunVideoPlugin'
import { scanCode } from './qrcodePlugin'
import { startLive } from './qiuniuLivePlugin'
import * as link from './youMengLinkPlugin'
import * as push from './youMengPushPlugin'
import { share, shareToWeixinFirends } from './youMengSharePlugin'
import * as verify from './youMengVerifyPlugin'
import * as weixin from './youMengWeixinPlugin'

useLocalServers()

let removeSimulators: () => void
let lines: unknown[]

beforeEach(() => {
  removeSimulators = provideSimulators()
  lines = []
  vi.spyOn(console, 'log').mockImplementation((line) => void lines.push(line))
})
afterEach(() => removeSimulators())

const onIphone = () => vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (iPhone)')

/** Calls an operation and gives its outcomes in order, once `count` of them have come. */
async function outcomes(operation: (callbacks: object) => void, count = 1) {
  const heard: unknown[][] = []
  operation({
    success: (...answer: unknown[]) => heard.push(['success', ...answer]),
    fail: (...answer: unknown[]) => heard.push(['fail', ...answer]),
    process: (...answer: unknown[]) => heard.push(['process', ...answer]),
  })
  await vi.waitFor(() => expect(heard.length).toBeGreaterThanOrEqual(count))
  return heard
}

const noShare = { shareInfo: {} }
const upload = {
  RequestId: 'r',
  VideoId: 'video-7',
  UploadAddress: 'a',
  UploadAuth: 'credential',
  VideoPath: '_doc/a.mp4',
  VideoName: 'a.mp4',
}
const room = { PushUrl: 'rtmp://push', LiveRoomName: '控糖', LiveRoomID: '3', UserId: '9', ScreenOrientation: '0' }
const login = { themeColor: '#5CB64E', privacyName: '《隐私协议》', privacyUrl: 'https://x' }

it.each<[string, (callbacks: object) => void]>([
  ['PushPlugin未定义', push.init],
  ['PushPlugin未定义', push.addAlias],
  ['PushPlugin未定义', (callbacks) => push.addTags({ tags: [], ...callbacks })],
  ['PushPlugin未定义', push.getNewPushMessage],
  ['LinkPlugin未定义', link.addLinkEventListener],
  ['VerifyPlugin未定义', verify.checkOneKeyLogin],
  ['YouMengWeiXin未定义', weixin.isWeiXinInstall],
  ['YouMengWeiXin未定义', weixin.syncSteps],
  ['SharePlugin未定义', (callbacks) => share({ ...noShare, ...callbacks })],
  ['QRcodePlugin未定义', scanCode],
  ['QnLivePlugin未定义', (callbacks) => startLive({ ...room, ...callbacks })],
  ['AliYunVideoPlugin未定义', (callbacks) => uploadVideo({ ...upload, ...callbacks })],
])('without the plug-in there is only the line %s', async (line, operation) => {
  removeSimulators()
  const callback = vi.fn()
  operation({ success: callback, fail: callback })
  await pause()
  expect(lines).toEqual([line])
  expect(callback).not.toHaveBeenCalled()
})

it('registers the user for push messages, and no phone without a user', async () => {
  setItem('quorvel_bbsuserid', 'undefined')
  for (const operation of [push.addAlias, push.setAlias, push.deleteAlias]) {
    expect(await outcomes(operation)).toEqual([['fail', 'bbsuserid不正确']])
  }
  expect(calls).toEqual([])

  setItem('quorvel_bbsuserid', '20003')
  expect(await outcomes(push.addAlias)).toEqual([['success']])
  push.addTags({ tags: ['患者'] })
  expect(registration).toEqual({ aliases: new Set(['20003']), tags: new Set(['患者']) })

  simulators.push.next.service = 'offline'
  expect(await outcomes(push.deleteAlias)).toEqual([['fail', '删除别名失败网络不可用']])
  expect(await outcomes(push.init)).toEqual([['fail', '网络不可用']])
})

it('hands push events and links over as records, whether they come as such or as text', async () => {
  const message = { push_type: 'PATIENT_NEW_GLUCOSE', xtbh: 5 }
  const heard = vi.fn()
  push.addPushEventListener({ success: heard })
  sendPush(message)
  sendPush(message, 'receive')
  expect(heard.mock.calls).toEqual([
    [{ event_type: 'click', extra: message }],
    [{ event_type: 'receive', extra: message }],
  ])
  expect(await outcomes(push.getNewPushMessage)).toEqual([['success', undefined]])

  onIphone()
  startedBy.push = message
  expect(await outcomes(push.getNewPushMessage)).toEqual([['success', { event_type: 'click', ...message }]])

  const deepLink = { linkData: { param: { link_type: 'SHOPINFO', id: 111 } } }
  link.addLinkEventListener({ success: heard })
  openLink(deepLink)
  expect(heard).toHaveBeenLastCalledWith(deepLink)
})

it('reports a push message that cannot be read as a failure', async () => {
  removeSimulators()
  onTestFinished(
    providePlugin('Orvo-YouMengPush', {
      getNewPushMessage: (_, answer) => answer({ code: 'success', data: '{' }),
    }),
  )
  expect(await outcomes(push.getNewPushMessage)).toEqual([['fail', '消息格式不正确']])
})

it('tells the install channel on every phone', async () => {
  simulators.push.next.channel = 'huawei'
  expect(await outcomes(push.getAppChannel)).toEqual([['success', 'huawei']])
  removeSimulators()
  expect(await outcomes(push.getAppChannel)).toEqual([['success', '']])
  onTestFinished(providePlugin('Orvo-YouMengPush', {}))
  expect(await outcomes(push.getAppChannel)).toEqual([['success', '']])
  onIphone()
  expect(await outcomes(push.getAppChannel)).toEqual([['success', 'App Store']])
})

it('logs in through the mini-program once the user comes back, and never logs the token', async () => {
  simulators.weixin.next.login = 'patient'
  const login = (callbacks: object) => weixin.login({ version: '3.5.14.1', ...callbacks })
  const [[outcome, token] = []] = await outcomes(login)
  expect(outcome).toBe('success')
  setToken(token as string)
  expect(getPhone()).toBe('13800000002')
  expect(calls.at(-1)?.argumentRecord).toEqual({
    id: 'gh_sample',
    type: 0,
    path: 'pages/regist/regist?version=3.5.14.1',
  })
  expect(lines).toEqual(['打开微信成功'])

  removeSimulators()
  onTestFinished(
    providePlugin('Orvo-YouMengWeiXin', {
      launchMiniProgram: (_, answer) => answer({ code: 'success', msg: '', extraData: '' }),
    }),
  )
  expect(await outcomes(login)).toEqual([['fail', '微信登录未完成']])
})

it.each<[string, (callbacks: object) => void]>([
  ['pages/index/index', weixin.syncSteps],
  ['pages/shop/shop-main/shop-main', weixin.openPage],
  ['/pages/web/a?url=https://x', (callbacks) => weixin.openPage({ path: '/pages/web/a?url=https://x', ...callbacks })],
  [
    'pages/service/wxService?productID=7&productTitle=试纸 50片&productImage=&customUserInfo=[a]陈',
    (callbacks) =>
      weixin.openService({
        productID: 7,
        productTitle: '试纸 50片',
        productImage: '',
        customUserInfo: '[a]陈',
        ...callbacks,
      }),
  ],
])('opens the mini-program at %s and answers twice', async (path, operation) => {
  expect(await outcomes(operation, 2)).toEqual([
    ['success', undefined],
    ['success', {}],
  ])
  expect(calls.at(-1)?.argumentRecord).toMatchObject({ path })

  simulators.weixin.next.launch = 'failed'
  expect(await outcomes(operation)).toEqual([['fail', '打开小程序失败']])
  operation({})
  await vi.waitFor(() => expect(notices.toast).toBe('打开小程序失败'))
  hideToast()
})

it('offers the logins that the phone has', async () => {
  expect(await outcomes(weixin.isWeiXinInstall)).toEqual([['success']])
  expect(await outcomes(verify.checkOneKeyLogin)).toEqual([['success']])
  simulators.weixin.next.installed = 'no'
  simulators.oneKeyLogin.next.available = 'no'
  expect(await outcomes(weixin.isWeiXinInstall)).toEqual([['fail', '没有安装微信']])
  expect(await outcomes(verify.checkOneKeyLogin)).toEqual([['fail', '当前网络不支持一键登录']])

  simulators.oneKeyLogin.next.login = 'counselor'
  expect(await outcomes((callbacks) => verify.oneKeyLogin({ ...login, ...callbacks }))).toEqual([
    ['success', '13800000004'],
  ])
  expect(calls.at(-1)?.argumentRecord).toMatchObject(login)
  simulators.oneKeyLogin.next.login = 'cancelled'
  expect(await outcomes((callbacks) => verify.oneKeyLogin({ ...login, ...callbacks }))).toEqual([
    ['fail', '用户取消登录'],
  ])
})

it('shares a card with its link marked and nothing missing', async () => {
  const shareInfo = { type: 'web' as const, title: '血糖', picture: 'p.png', href: 'https://x/a', dataId: 4 }
  expect(await outcomes((callbacks) => shareToWeixinFirends({ shareInfo, ...callbacks }))).toEqual([['success']])
  expect(calls.at(-1)?.argumentRecord).toEqual({
    platformType: 'SHARE_MEDIA.WEIXIN',
    type: 'web',
    title: '血糖',
    content: '',
    picture: 'p.png',
    href: 'https://x/a?f=app',
    thumb: 'p.png',
    miniProgramPath: '',
  })
  expect(shareInfo).toHaveProperty('platformType', 'SHARE_MEDIA.WEIXIN')

  share({ shareInfo: { href: 'https://x/a?b=1' } })
  expect(calls.at(-1)?.argumentRecord).toHaveProperty('href', 'https://x/a?b=1&f=app')
  share(noShare)
  expect(calls.at(-1)?.argumentRecord).toHaveProperty('href', '?f=app')

  simulators.weixin.next.share = 'cancelled'
  expect(await outcomes((callbacks) => share({ ...noShare, ...callbacks }))).toEqual([['fail', '用户取消分享']])
  expect(notices.toast).toBeUndefined()
  simulators.weixin.next.installed = 'no'
  share(noShare)
  await vi.waitFor(() => expect(notices.toast).toBe('没有安装微信'))
  hideToast()
})

it('scans a QR code on Android alone', async () => {
  simulators.camera.next.scan = 'ZQ947000001'
  expect(await outcomes(scanCode)).toEqual([['success', 'ZQ947000001']])
  simulators.camera.next.scan = 'cancelled'
  expect(await outcomes(scanCode)).toEqual([['fail', '用户取消扫码']])
  onIphone()
  scanCode()
  expect(lines).toEqual(['QRcodePlugin未定义'])
})

it('starts a broadcast with the fields of the room and no others', async () => {
  expect(await outcomes((callbacks) => startLive({ ...room, ...callbacks }))).toEqual([['success']])
  expect(calls.at(-1)?.argumentRecord).toEqual(room)
  simulators.camera.next.live = 'failed'
  expect(await outcomes((callbacks) => startLive({ ...room, ...callbacks }))).toEqual([['fail', '打开直播失败']])
})

it('reports the progress of an upload and then one end, and keeps the credential out of the log', async () => {
  const start = (callbacks: object) => uploadVideo({ ...upload, ...callbacks })
  const steps = (...percentages: number[]) => percentages.map((percentage) => ['process', percentage])
  expect(await outcomes(start, 7)).toEqual([...steps(0, 20, 40, 60, 80, 100), ['success', 'video-7']])
  expect(calls.at(-1)?.argumentRecord).toEqual(upload)
  simulators.camera.next.upload = 'lost'
  expect(await outcomes(start, 4)).toEqual([...steps(0, 20, 40), ['fail', '网络连接已断开']])
  expect(JSON.stringify(lines)).not.toContain('credential')
})
