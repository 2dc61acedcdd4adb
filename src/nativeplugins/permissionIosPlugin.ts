import { showModal } from '@/platform/dialogs'
import { topScreen } from '@/platform/screens'
import { platformName } from '@/platform/system'
import { type Callbacks, createBridge, passOn } from './bridge'

const neverAsked = 'ECLBSAuthorizationStatusNotDetermined'
const denied = 'ECLBSAuthorizationStatusDenied'
const location = 'ECPrivacyCheckLocationServices'

const missing = 'PermissionPlugin未定义'
const permission = createBridge('Orvo-Permission', missing, 'ios')

/**
 * A user who was never asked gets the system's question. One who has refused is offered the settings; if they go there,
 * neither callback is called. `fail` receives the state of the permission or the plug-in's message.
 */
export function checkLocationPermission(callbacks: Callbacks = {}) {
  void ensureLocation(callbacks)
}

async function ensureLocation({ success, fail }: Callbacks) {
  const screen = topScreen()
  console.log('检查手机的定位权限')
  if (platformName() === 'android') return success?.()

  let refusal = permission.plugin() ? await ask('checkPermission') : missing
  if (refusal === neverAsked) {
    refusal = await ask('applyPermission')
    if (refusal !== undefined) {
      console.log(`IOS申请权限失败回调${refusal}`)
      if (refusal !== denied) return fail?.(refusal)
    }
  }
  if (refusal === undefined) return success?.()

  const content = '您好,使用该功能需要手机的定位和状态权限,请您到APP应用详情的权限管理中手动开启'
  const toSettings = await showModal({ title: '提示', content }, screen)
  if (toSettings) toPermissionSetting()
  else fail?.(refusal)
}

/** `success` (true) means that the app may show notifications. */
export function checkNotificationPermission({ success, fail }: Callbacks<true> = {}) {
  // The plug-in hands over the kinds of notification that iOS reports as allowed: 0 for none.
  permission.call(
    'checkNotificationPermission',
    {},
    passOn<number>({
      success: (types) => (types ? success?.(true) : fail?.('未打开通知权限')),
      fail: (message) => console.log(message),
    }),
  )
}

/** Never calls back: the user has left the app. */
export function toPermissionSetting() {
  if (!permission.plugin()) return
  permission.call('toPermissionSetting', {}, ({ code }) => {
    console.log(code === 'success' ? '打开权限设置界面成功' : '打开权限设置界面失败')
  })
}

/** Gives the failure text, or nothing when location is granted. */
function ask(method: 'checkPermission' | 'applyPermission'): Promise<string | undefined> {
  return new Promise((resolve) => {
    permission.call(method, { permissions: location }, (answer) => {
      console.log(`${method === 'applyPermission' ? 'IOS权限申请结果:' : ''}${JSON.stringify(answer)}`)
      resolve(answer.code === 'success' ? undefined : (answer.msg ?? ''))
    })
  })
}
