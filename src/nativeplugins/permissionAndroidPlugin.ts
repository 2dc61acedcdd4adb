import { getItem, setItem } from '@/common/storage'
import { showModal } from '@/platform/dialogs'
import { topScreen } from '@/platform/screens'
import { platformName, systemInfo } from '@/platform/system'
import { type Callbacks, createBridge, passOn, passOnOutcome } from './bridge'
import { hidePermissionRemark, showPermissionRemark } from './permissionRemark'

export { hidePermissionRemark, showPermissionRemark }

/** What a feature needs, and what the user reads about it. */
interface Check {
  /** Android's names, without "android.permission.". */
  permissions: readonly string[]
  /** Shown while Android asks for the permission: what the app needs it for. */
  remark?: { title: string; text: string }
  /** The question after a refusal; yes leads to the app's permission settings. */
  prompt: string
  logLine?: string
  failureLine?: string
  /**
   * Android versions above this API level refuse these permissions without a question. The feature works without them
   * there.
   */
  lastApiLevel?: number
}

const picturePurpose = '您的照片/图片/视频/绑定血糖仪及用于更换头像、发布评论/分享/注册等场景'

const checks = {
  microphone: {
    permissions: ['RECORD_AUDIO'],
    remark: { title: '权限说明', text: '便于您使用该功能发送语音消息' },
    prompt: '您好,发送语音需要使用手机的录音权限,请您到APP应用详情的权限管理中手动开启',
    failureLine: '申请失败准备弹窗',
  },
  camera: {
    permissions: ['CAMERA'],
    remark: { title: '权限说明', text: `便于您使用该功能上传${picturePurpose}` },
    prompt: '您好,使用该功能需要手机的照相权限,请您到APP应用详情的权限管理中手动开启',
    logLine: '检查相机权限',
  },
  storage: {
    permissions: ['WRITE_EXTERNAL_STORAGE', 'READ_EXTERNAL_STORAGE'],
    remark: { title: '权限说明', text: `便于您使用该功能选择${picturePurpose}` },
    prompt: '您好,保存相片需要手机的存储权限,请您到APP应用详情的权限管理中手动开启',
    logLine: '检查存储权限',
    lastApiLevel: 32,
  },
  location: {
    permissions: ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION', 'READ_PHONE_STATE', 'ACCESS_WIFI_STATE'],
    remark: { title: '设备状态/定位权限说明', text: '便于您使用该功能发现绑定血糖仪/胰岛素泵等设备' },
    prompt: '您好,使用该功能需要手机的定位和状态权限,请您到APP应用详情的权限管理中手动开启',
    logLine: '检查手机的定位权限',
  },
  live: {
    permissions: ['CAMERA', 'RECORD_AUDIO'],
    prompt: '您好,直播时时需要手机的录音和相机权限,请您到APP应用详情的权限管理中手动开启',
  },
  bluetooth: {
    permissions: ['BLUETOOTH_SCAN', 'BLUETOOTH_ADVERTISE', 'BLUETOOTH_CONNECT'],
    remark: { title: '权限说明', text: '便于您使用该功能绑定血糖仪/胰岛素泵等设备' },
    prompt: '您好,使用该功能需要手机的蓝牙权限,请您到APP应用详情的权限管理中手动开启',
    logLine: '检查手机的蓝牙权限',
  },
  phoneCall: {
    permissions: ['CALL_PHONE'],
    prompt: '您好,使用该电话需要手机的电话权限,请您到APP应用详情的权限管理中手动开启',
  },
  notification: {
    permissions: ['POST_NOTIFICATIONS'],
    prompt: '您好,该功能需要用到APP的通知权限,请您到APP应用详情的权限管理中手动开启',
  },
} satisfies Record<string, Check>

interface CheckOptions extends Callbacks {
  /** The question after a refusal, in the place of the usual one. */
  message?: string
}

const missing = 'PermissionPlugin未定义'
const permission = createBridge('Orvo-Permission', missing, 'android')

export function checkRecordaudioPermission(callbacks: Callbacks = {}) {
  check(checks.microphone, callbacks)
}

export function checkCameraPermission(callbacks: Callbacks = {}) {
  check(checks.camera, callbacks)
}

export function checkStoragePermission({ message, ...callbacks }: CheckOptions = {}) {
  check({ ...checks.storage, prompt: message || checks.storage.prompt }, callbacks, mayPromptForStorage)
}

export function checkLocationPermission(callbacks: Callbacks = {}) {
  check(checks.location, callbacks)
}

export function checkCameraAndRecordaudioPermission(callbacks: Callbacks = {}) {
  check(checks.live, callbacks)
}

export function checkBluetoothpermission(callbacks: Callbacks = {}) {
  check(checks.bluetooth, callbacks)
}

export function checkCallPhonePermission(callbacks: Callbacks = {}) {
  check(checks.phoneCall, callbacks)
}

export function checkNotificationPermissionNew({ message, ...callbacks }: CheckOptions = {}) {
  check({ ...checks.notification, prompt: message || checks.notification.prompt }, callbacks)
}

/** `success` means that the app may show notifications. */
export function checkNotificationPermission({ success, fail }: Callbacks<unknown> = {}) {
  permission.call('checkNotificationPermission', {}, passOn({ success, fail }))
}

export function toPermissionSetting({ success, fail }: Callbacks = {}) {
  permission.call(
    'toPermissionSetting',
    {},
    passOnOutcome({
      success() {
        console.log('打开权限设置界面成功')
        success?.()
      },
      fail(message) {
        console.log('打开权限设置界面失败')
        fail?.(message)
      },
    }),
  )
}

function check(...given: Parameters<typeof ensure>) {
  void ensure(...given)
}

/**
 * Tests the permissions, and asks Android for them. After a refusal it offers the settings; if the user goes there,
 * neither callback is called.
 */
async function ensure(
  { permissions, remark, prompt, logLine, failureLine, lastApiLevel }: Check,
  { success, fail }: Callbacks,
  mayPrompt = () => true,
) {
  const screen = topScreen()
  if (logLine) console.log(logLine)
  if (platformName() === 'ios') return success?.()
  if (!permission.plugin()) return fail?.(missing)
  if (lastApiLevel && ((await systemInfo()).androidApiLevel ?? 0) > lastApiLevel) return success?.()

  const names = permissions.map((name) => `android.permission.${name}`)
  const lacking = await findLacking(names)
  if (lacking === undefined) return success?.()
  if (lacking !== 'checkPermissionFail') return fail?.(lacking)

  if (remark) void showPermissionRemark(remark.title, remark.text)
  const refused = await request(names)
  if (refused === undefined) return success?.()
  if (failureLine) console.log(failureLine)
  if (refused === 'requestPermissionFail' && mayPrompt()) {
    const toSettings = await showModal({ title: '提示', content: prompt }, screen)
    if (toSettings) return toPermissionSetting()
  }
  fail?.(refused)
}

/** After a refusal, the user is asked to open the settings at most twice per installation. */
function mayPromptForStorage() {
  const timesPrompted = Number(getItem('STORAGE_PERMISSION_REFUSE_TIME')) || 0
  if (timesPrompted >= 2) return false
  setItem('STORAGE_PERMISSION_REFUSE_TIME', timesPrompted + 1)
  return true
}

/** The plug-in's answers: records of a permission's name and whether it is granted. */
function flagsOf(data: unknown): Record<string, unknown>[] {
  return Array.isArray(data) ? data : []
}

/** Gives the failure text, or nothing when every permission is granted. */
function findLacking(permissions: string[]): Promise<string | undefined> {
  return new Promise((resolve) => {
    permission.call('checkPermission', { permissions }, (answer) => {
      console.log(JSON.stringify(answer))
      if (answer.code !== 'success') return resolve(answer.msg ?? '')
      const flags = flagsOf(answer.data)
      const granted = permissions.every((name) => flags.find((record) => name in record)?.[name] === true)
      console.log(`权限检查结果:${granted}`)
      resolve(granted ? undefined : 'checkPermissionFail')
    })
  })
}

/** As `findLacking`, after Android has asked the user. */
function request(permissions: string[]): Promise<string | undefined> {
  return new Promise((resolve) => {
    permission.call('applyPermission', { permissions }, (answer) => {
      hidePermissionRemark()
      console.log(JSON.stringify(answer))
      if (answer.code !== 'success') return resolve(answer.msg ?? '')
      const granted = flagsOf(answer.data).every((record) => Object.values(record).every((flag) => flag === true))
      console.log(`权限申请结果:${granted}`)
      resolve(granted ? undefined : 'requestPermissionFail')
    })
  })
}
