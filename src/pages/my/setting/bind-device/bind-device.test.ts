/*
 * Drives the screen that binds a glucose meter through the whole simulated app, from the action
 * that needs a meter to what the server has stored at the end. `askForMeter` opens a plain screen
 * as a user without a meter and calls `checkBindDevice`, so each case can see both the binding and
 * what the waiting caller is told. The cases then scan or type a number, and inject server faults
 * just before the tap they should hit. Results are read from three sides: the simulated server,
 * the app's own storage and the events gathered in `heard`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { spareMeterNumbers } from '../../../../../server/world/sampleAccounts'
import { provideSimulators, simulators } from '../../../../../simulators'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { hear } from '../../../../../testing/heard'
import { meterOf } from '../../../../../server/glucoseMeter/data'
import { glucoseMeterEndpoints } from '@/api/glucoseMeter'
import { appEndpoints } from '@/common/appEndpoints'
import { checkBindDevice, checkLoginAndBindDevice } from '@/common/loginUtil'
import { isBindDevice } from '@/common/storage'
import { appVersions } from '@/platform/runtime'
import { platformName } from '@/platform/system'

// With `spy` the modules keep their real behaviour, and only the case about scanners replaces the
// platform and the version.
vi.mock('@/platform/runtime', { spy: true })
vi.mock('@/platform/system', { spy: true })

const callerRoute = 'pages/my/setting/about-us/about-us'
/**
 * The simulated camera yields the first number, so a case that types the second one can tell
 * typing from scanning.
 */
const [number, typedNumber] = spareMeterNumbers

const heard = hear('refreshMyPage', 'BindDeviceSuccess', 'BindDeviceCancel')

beforeEach(() => provideSimulators())
// Without the reset, the platform and version set by one case would reach the next ones.
afterEach(() => {
  vi.mocked(appVersions).mockReset()
  vi.mocked(platformName).mockReset()
})

/** Opens the screen as a button does that needs a meter. */
async function askForMeter() {
  const app = await openApp(`/${callerRoute}`, { as: 'newUser' })
  const caller = { success: vi.fn(), fail: vi.fn() }
  checkBindDevice(caller)
  await app.sees('扫码')
  return { app, caller }
}

const ownMeter = () => meterOf(servers.world.users.sample('newUser'))?.number
const shownNumber = () => document.querySelector<HTMLInputElement>('[placeholder=血糖仪编号]')?.value

it.each([
  ['稍后设置', callerRoute],
  ['下一步', 'pages/my/setting/user-glucose-time/user-glucose-time'],
])('binds a scanned meter; after "%s" the action that asked for it goes on', async (button, nextScreen) => {
  const { app, caller } = await askForMeter()
  await app.tap('扫码')
  expect(shownNumber()).toBe(number)
  // Two taps at once must send one request, which the single `{ number }` below proves.
  await Promise.all([app.tap('绑定'), app.tap('绑定')])
  expect(document.querySelector('[inert] [placeholder=血糖仪编号]')).not.toBeNull()
  await app.sees('去设置我的用餐时间段')
  expect([ownMeter(), isBindDevice(), servers.sentTo(glucoseMeterEndpoints.bindSugarDevice)]).toEqual([
    number,
    true,
    [{ number }],
  ])

  await app.tap(button)
  await eventually(() => expect(caller.success).toHaveBeenCalledOnce())
  expect([app.screen(), heard]).toEqual([nextScreen, ['refreshMyPage', 'BindDeviceSuccess']])
})

// A plugin scanner needs Android and a version above 3.5.0: 3.5.0 itself is not above it, and
// 3.5.14 fails on iOS by platform alone. `wgtVersion` is the same in each row, so it cannot decide
// the outcome.
it.each([
  ['android', '3.5.0', true],
  ['ios', '3.5.14', true],
  ['android', '3.5.1', false],
] as const)('on %s %s scans with the right scanner', async (platform, appVersion, isPlatformScanner) => {
  vi.mocked(platformName).mockReturnValue(platform)
  vi.mocked(appVersions).mockResolvedValue({ appid: 'app', appVersion, wgtVersion: '3.5.14.1' })
  const { app } = await askForMeter()
  await app.tap('扫描血糖仪二维码')
  if (isPlatformScanner) {
    // the test has no camera, so the number is typed
    await app.type('手动输入编号', typedNumber)
    await app.tap('确定')
  }
  await eventually(() => expect(shownNumber()).toBe(isPlatformScanner ? typedNumber : number))
})

it('binds a meter whose number was typed, since the camera cannot read every label', async () => {
  const { app } = await askForMeter()
  // The input has outer spaces, full-width letters and a gap after the fifth character, yet the
  // plain number must be stored. The replacement keeps the length, so both slices still meet at
  // the same place.
  await app.type('血糖仪编号', ` ${typedNumber.replace('ZQ', 'ＺＱ').slice(0, 5)} ${typedNumber.slice(5)}`)
  await app.tap('绑定')
  await app.sees('去设置我的用餐时间段')
  expect(ownMeter()).toBe(typedNumber)
})

it('changes nothing when the scan is given up, and asks for a number first', async () => {
  simulators.camera.next.scan = 'cancelled'
  const { app, caller } = await askForMeter()
  await app.tap('扫码')
  await app.tap('绑定')
  // A cancelled scan leaves the field empty, so the tap ends in a hint and no request.
  expect([app.toasts, servers.sentTo(glucoseMeterEndpoints.bindSugarDevice)]).toEqual([['请扫描或输入血糖仪编号'], []])
  await app.tap('返回')
  expect([heard, caller.fail.mock.calls.length]).toEqual([['BindDeviceCancel'], 1])
})

it('stays unbound after a refusal, and when the fresh token does not come', async () => {
  const { app } = await askForMeter()
  await app.tap('扫码')
  servers.faults.next(glucoseMeterEndpoints.bindSugarDevice, { code: 500, tips: '该血糖仪已被其他用户绑定' })
  await app.tap('绑定')
  await app.sees('该血糖仪已被其他用户绑定')
  expect([shownNumber(), ownMeter()]).toEqual([number, undefined])

  // The binding itself gets through this time and only the token fails. The server therefore has
  // the meter at the end, while the caller still hears of a cancel.
  servers.faults.next(appEndpoints.RefreshToken, { offline: true, times: 4 })
  await app.tap('绑定')
  await app.sees('验证失败,请重新打开APP')
  await app.tap('返回')
  expect([ownMeter(), heard]).toEqual([number, ['BindDeviceCancel']])
})

it('follows the login where both are missing', async () => {
  const app = await openApp(`/${callerRoute}`)
  // This must be set before the check below starts the login. The new user has no meter, so the
  // binding screen follows, and `success` waits for both steps.
  simulators.oneKeyLogin.next.login = 'newUser'
  const success = vi.fn()
  checkLoginAndBindDevice({ success })
  await app.tap('扫码')
  await app.tap('绑定')
  await app.tap('稍后设置')
  await eventually(() => expect(success).toHaveBeenCalledOnce())
  expect([app.screen(), ownMeter()]).toEqual([callerRoute, number])
})
