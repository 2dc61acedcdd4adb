/*
 * Keeps a state for each group of permissions and answers the app's checks and requests from it. A
 * check never asks; a request goes through `request`, which stores the answer where later checks
 * read it. The form of `permissions` decides the reply: a text gets the iOS state of the location,
 * a list gets one flag for each name.
 */
import { ask, failure, isIos, Simulator, stage, success } from '../simulator'

const options = { ...ask, granted: '允许', denied: '拒绝' }

export const permission = new Simulator('权限', {
  camera: { title: '相机', options },
  microphone: { title: '麦克风', options },
  storage: { title: '照片和文件', options },
  location: { title: '位置信息', options },
  bluetooth: { title: '附近的设备', options },
  phoneCall: { title: '拨打电话', options },
  notification: { title: '通知', options },
})

permission.plugin('Orvo-Permission', {
  checkPermission({ permissions }: { permissions: string | string[] }, answer) {
    if (typeof permissions === 'string') return answer(iosState(permission.next.location))
    // `ask` counts as not granted: `['android.permission.CAMERA']` gives `[{
    // 'android.permission.CAMERA': false }]` until the user allows it.
    answer(success(permissions.map((name) => ({ [name]: permission.next[group(name)] === 'granted' }))))
  },
  async applyPermission({ permissions }: { permissions: string | string[] }, answer) {
    if (typeof permissions === 'string') return answer(iosState(await request('location')))
    const flags = []
    // One after another, because two names can share a group. The second then finds the stored
    // answer and does not ask again.
    for (const name of permissions) flags.push({ [name]: (await request(group(name))) === 'granted' })
    answer(success(flags))
  },
  checkNotificationPermission(_, answer) {
    const isAllowed = permission.next.notification === 'granted'
    if (isIos()) answer(success(isAllowed ? 7 : 0))
    else answer(isAllowed ? success() : failure('未打开通知权限'))
  },
  toPermissionSetting(_, answer) {
    stage.openSettings(permission)
    answer(success())
  },
})

type Group = keyof typeof permission.next

const groups: readonly [RegExp, Group][] = [
  [/CAMERA/, 'camera'],
  [/RECORD_AUDIO/, 'microphone'],
  [/EXTERNAL_STORAGE/, 'storage'],
  [/BLUETOOTH/, 'bluetooth'],
  [/CALL_PHONE/, 'phoneCall'],
  [/NOTIFICATIONS/, 'notification'],
]

function group(name: string): Group {
  // The first matching pattern wins, and a name that matches none counts as location.
  return groups.find(([names]) => names.test(name))?.[1] ?? 'location'
}

/** The system asks only once. After that the answer holds until the user changes it in the settings. */
async function request(name: Group) {
  const answer = await permission.decide(name, ['“沃岚糖小帆”想使用此权限'])
  permission.next[name] = answer
  return answer
}

function iosState(state: 'ask' | 'granted' | 'denied') {
  if (state === 'granted') return success()
  return failure(state === 'ask' ? 'ECLBSAuthorizationStatusNotDetermined' : 'ECLBSAuthorizationStatusDenied')
}
