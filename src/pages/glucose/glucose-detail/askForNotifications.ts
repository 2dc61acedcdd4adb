import { getItem, setItem } from '@/common/storage'
import * as android from '@/nativeplugins/permissionAndroidPlugin'
import * as ios from '@/nativeplugins/permissionIosPlugin'
import { onAppShow } from '@/platform/runtime'
import type { ScreenHandle } from '@/platform/screenHandle'
import { platformName, systemInfo } from '@/platform/system'

/** True once the request was shown on this phone. */
const requestedKey = 'isPatientNotifyRequestPermissonShow'

/** The first version of Android that lets an app ask for notifications. */
const askingApiLevel = 33

/** Now and then asks a patient whose phone shows no notifications of the app to allow them. */
export async function askForNotifications(screen: Pick<ScreenHandle, 'takeTurn' | 'showModal'>): Promise<void> {
  if (getItem(requestedKey) && draw() >= 5) return
  const { androidApiLevel = 0 } = await systemInfo()
  if (platformName() === 'ios' || androidApiLevel < askingApiLevel) return remind()

  android.checkNotificationPermission({ fail: () => void request() })

  async function request(): Promise<void> {
    const endTurn = await screen.takeTurn()
    setItem(requestedKey, true)
    const mayAsk = await screen.showModal({
      title: '温馨提示',
      content: '允许沃岚糖小帆通知；您的测血糖的提醒，血糖数据信息，我们将第一时间通知您。',
      cancelText: '不可以',
      confirmText: '可以',
    })
    if (!mayAsk) return endTurn()
    const off = onAppShow(end) // a user who goes on to the settings gives no answer
    android.checkNotificationPermissionNew({
      message: '您好,开启APP通知权限,可以及时收到您血糖数据通知,请您到APP应用详情的权限管理中手动开启',
      success: end,
      fail() {
        end()
        remind()
      },
    })

    function end(): void {
      off()
      endTurn()
    }
  }

  function remind(): void {
    if (draw() > 5) return
    const { checkNotificationPermission, toPermissionSetting } = platformName() === 'ios' ? ios : android
    checkNotificationPermission({
      async fail() {
        const endTurn = await screen.takeTurn()
        const toSettings = await screen.showModal({
          title: '温馨提示',
          content:
            '请打开手机中的通知设置，允许沃岚糖小帆通知；您专属咨询师的留言或测血糖的提醒，我们将第一时间通知您。',
          cancelText: '暂不设置',
          confirmText: '去设置',
        })
        endTurn()
        if (toSettings) toPermissionSetting()
      },
    })
  }
}

/** From 0 to 9. */
const draw = (): number => Math.floor(10 * Math.random())
