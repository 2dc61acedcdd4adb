/*
 * Runs the Android and iOS permission checks against simulated plug-ins and compares both the
 * answer to the caller and the sequence of plug-in calls. A test sets `permission.next` to choose
 * how the simulated system answers, and the mocked `showModal` stands for the user's yes or no to
 * opening the settings. `outcome` turns the callbacks of a check into one string that can be
 * compared. `calls` grows during a test, so later expectations count on from the earlier steps,
 * and the order of the steps matters.
 */
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { showModal } from '@/platform/dialogs'
import { pause } from '@/platform/pause'
import { providePlugin } from '@/platform/plugins'
import * as system from '@/platform/system'
import { provideSimulators, simulators } from '../../simulators'
import { calls } from '../../simulators/simulator'
import * as android from './permissionAndroidPlugin'
import * as ios from './permissionIosPlugin'

vi.mock('@/platform/dialogs', () => ({ showModal: vi.fn() }))

const { permission } = simulators
let removeSimulators: () => void

beforeEach(() => {
  removeSimulators = provideSimulators()
  vi.spyOn(console, 'log').mockImplementation(() => {})
  // The default answer is no, so that a refusal ends in `fail`. The reset also clears the call
  // counts that the tests compare exactly.
  vi.mocked(showModal).mockReset().mockResolvedValue(false)
})
afterEach(() => {
  // Takes away a remark left on the page, and also stops one that is still waiting for
  // `systemInfo` from appearing in the next test.
  android.hidePermissionRemark()
  // Two tests have already called this themselves, so it must bear a second call.
  removeSimulators()
})

const onIphone = () => vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (iPhone)')
const methods = () => calls.map(({ method }) => method)

type Check = (callbacks: { success: () => void; fail: (message: string) => void }) => void

/** How a check ends, "unanswered" when the user went to the settings. */
async function outcome(check: Check) {
  let answer = 'unanswered'
  check({ success: () => (answer = 'granted'), fail: (message) => (answer = message) })
  // The checks return nothing to wait for. An answer that came after this pause would be read as
  // "unanswered".
  await pause(20)
  return answer
}

// Each row holds a check, the permissions it must request in this order, and a piece of the
// question that tells it from the others.
it.each<[Check, string[], string]>([
  [android.checkRecordaudioPermission, ['RECORD_AUDIO'], '录音权限'],
  [android.checkCameraPermission, ['CAMERA'], '照相权限'],
  [android.checkStoragePermission, ['WRITE_EXTERNAL_STORAGE', 'READ_EXTERNAL_STORAGE'], '存储权限'],
  [
    android.checkLocationPermission,
    ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION', 'READ_PHONE_STATE', 'ACCESS_WIFI_STATE'],
    '定位和状态权限',
  ],
  [android.checkCameraAndRecordaudioPermission, ['CAMERA', 'RECORD_AUDIO'], '录音和相机权限'],
  [android.checkBluetoothpermission, ['BLUETOOTH_SCAN', 'BLUETOOTH_ADVERTISE', 'BLUETOOTH_CONNECT'], '蓝牙权限'],
  [android.checkCallPhonePermission, ['CALL_PHONE'], '电话权限'],
  [android.checkNotificationPermissionNew, ['POST_NOTIFICATIONS'], '通知权限'],
])('%o asks for what it needs, and after a refusal offers the settings', async (check, names, prompt) => {
  const permissions = names.map((name) => `android.permission.${name}`)
  expect(await outcome(check)).toBe('granted')
  expect(calls.map(({ method, argumentRecord }) => [method, argumentRecord])).toEqual([
    ['checkPermission', { permissions }],
    ['applyPermission', { permissions }],
  ])
  // Now granted, the permissions need only `checkPermission`: two calls before and one more make
  // three.
  expect(await outcome(check)).toBe('granted')
  expect(methods()).toHaveLength(3)

  for (const name of Object.keys(permission.next) as (keyof typeof permission.next)[]) permission.next[name] = 'denied'
  expect(await outcome(check)).toBe('requestPermissionFail')
  // The second argument is the screen that `topScreen` gave when the check began, which is
  // undefined here.
  expect(showModal).toHaveBeenCalledExactlyOnceWith(
    { title: '提示', content: expect.stringContaining(prompt) },
    undefined,
  )

  // For storage this is the second and last question that the stored count allows; a third refusal
  // in this test would end in `fail` without one.
  vi.mocked(showModal).mockResolvedValue(true)
  expect(await outcome(check)).toBe('unanswered')
  expect(methods().at(-1)).toBe('toPermissionSetting')
})

it('asks about storage twice in an installation, also when the user went to the settings', async () => {
  permission.next.storage = 'denied'
  vi.mocked(showModal).mockResolvedValueOnce(true)
  const outcomes = [await outcome((callbacks) => android.checkStoragePermission({ message: '请允许', ...callbacks }))]
  // The count goes from 0 to 1 in the run above and to 2 in the first run here. The last run finds
  // 2 and fails without a question, hence three outcomes but two dialogs.
  for (let times = 0; times < 2; times++) outcomes.push(await outcome(android.checkStoragePermission))
  expect(outcomes).toEqual(['unanswered', 'requestPermissionFail', 'requestPermissionFail'])
  expect(showModal).toHaveBeenCalledTimes(2)
  expect(showModal).toHaveBeenNthCalledWith(1, { title: '提示', content: '请允许' }, undefined)
})

it('asks for no storage permission where Android has none', async () => {
  const info = await system.systemInfo()
  vi.spyOn(system, 'systemInfo').mockResolvedValue({ ...info, androidApiLevel: 33 })
  // A refusal is set up so that "granted" can only come from the API level: 33 is above 32, and
  // the check succeeds before it calls the plug-in.
  permission.next.storage = 'denied'
  expect(await outcome(android.checkStoragePermission)).toBe('granted')
  expect(calls).toEqual([])
})

it('passes a failure of the plug-in on, and never takes one without a text for a yes', async () => {
  removeSimulators()
  expect(await outcome(android.checkCameraPermission)).toBe('PermissionPlugin未定义')
  onTestFinished(
    providePlugin('Orvo-Permission', {
      // Success with an empty list names no permission as granted, so the check goes on to
      // `applyPermission`. The error there has no `msg` and becomes an empty string, which must
      // still count as a failure.
      checkPermission: (_, answer) => answer({ code: 'success', data: [] }),
      applyPermission: (_, answer) => answer({ code: 'error' }),
    }),
  )
  expect(await outcome(android.checkCameraPermission)).toBe('')
  expect(showModal).not.toHaveBeenCalled()
})

// Needs no pause: the platform is tested before the first `await`, so `success` runs before the
// check returns.
it('grants every Android check on an iPhone at once', () => {
  onIphone()
  const success = vi.fn()
  android.checkCameraPermission({ success })
  expect(success).toHaveBeenCalledOnce()
  expect(calls).toEqual([])
})

it('says whether notifications may be shown', async () => {
  permission.next.notification = 'granted'
  expect(await outcome(android.checkNotificationPermission)).toBe('granted')
  permission.next.notification = 'denied'
  expect(await outcome(android.checkNotificationPermission)).toBe('未打开通知权限')

  onIphone()
  // Here the text comes from the iOS function itself, when the plug-in hands over 0. A failure of
  // the plug-in would only be logged.
  expect(await outcome(ios.checkNotificationPermission)).toBe('未打开通知权限')
  permission.next.notification = 'granted'
  expect(await outcome(ios.checkNotificationPermission)).toBe('granted')
})

it('asks for the location on an iPhone: first the system, after a refusal the settings', async () => {
  onIphone()
  expect(await outcome(ios.checkLocationPermission)).toBe('granted')
  expect(methods()).toEqual(['checkPermission', 'applyPermission'])

  permission.next.location = 'denied'
  expect(await outcome(ios.checkLocationPermission)).toBe('ECLBSAuthorizationStatusDenied')
  vi.mocked(showModal).mockResolvedValue(true)
  expect(await outcome(ios.checkLocationPermission)).toBe('unanswered')
  // After a refusal the state is no longer "not determined", so neither run calls
  // `applyPermission` again.
  expect(methods().slice(2)).toEqual(['checkPermission', 'checkPermission', 'toPermissionSetting'])

  // On iOS a missing plug-in leads to the dialog too. A yes would leave the check unanswered, so
  // the user must decline for the message to arrive.
  vi.mocked(showModal).mockResolvedValue(false)
  removeSimulators()
  expect(await outcome(ios.checkLocationPermission)).toBe('PermissionPlugin未定义')
})

it('explains a request on the phones whose store demands it, until it is answered', async () => {
  const info = await system.systemInfo()
  const brand = vi.spyOn(system, 'systemInfo').mockResolvedValue({ ...info, brand: 'xiaomi' })
  const shown = () => document.getElementById('permiss')?.textContent
  await android.showPermissionRemark('权限说明', '用于发送语音')
  expect(shown()).toBeUndefined()

  brand.mockResolvedValue({ ...info, brand: 'HUAWEI' })
  await android.showPermissionRemark('', '')
  expect(shown()).toBeUndefined()
  await android.showPermissionRemark('权限说明', '用于发送语音')
  // This remark has a text and the right brand, so it reaches `showBanner` as well; the first must
  // still be the one found.
  await android.showPermissionRemark('', '另一个')
  expect(shown()).toBe('权限说明用于发送语音')
  android.hidePermissionRemark()
  expect(shown()).toBeUndefined()

  // Deliberately not awaited: the remark is hidden while `systemInfo` is pending, which changes
  // `timesHidden`, and so it must not appear afterwards.
  const late = android.showPermissionRemark('权限说明', '用于发送语音')
  android.hidePermissionRemark()
  await late
  expect(shown()).toBeUndefined()
})
