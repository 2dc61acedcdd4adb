import { getItem, setItem } from '@/common/storage'
import * as android from '@/nativeplugins/permissionAndroidPlugin'
import * as ios from '@/nativeplugins/permissionIosPlugin'
import { onAppShow } from '@/platform/runtime'
import type { ScreenHandle } from '@/platform/screenHandle'
import { platformName, systemInfo } from '@/platform/system'

export type Asker = Pick<ScreenHandle, 'takeTurn' | 'showModal'>

interface Wording {
  /** True under this key once the request was shown on this phone. */
  requestedKey: string
  request: string
  /** Shown after a refusal. */
  refused: string
  /** Asks for a change of the phone's settings. */
  settings: string
}

/** The first version of Android that lets an app ask for notifications. */
const askingApiLevel = 33

/** Now and then asks a user whose phone shows no notifications of the app to allow them. */
export async function askForNotifications(screen: Asker, { requestedKey, ...words }: Wording): Promise<void> {
  if (getItem(requestedKey) && draw() >= 5) return
  const { androidApiLevel = 0 } = await systemInfo()
  if (platformName() === 'ios' || androidApiLevel < askingApiLevel) return remind()

  android.checkNotificationPermission({ fail: () => void request() })

  async function request(): Promise<void> {
    const endTurn = await screen.takeTurn()
    setItem(requestedKey, true)
    const mayAsk = await screen.showModal({
      title: '温馨提示',
      content: words.request,
      cancelText: '不可以',
      confirmText: '可以',
    })
    if (!mayAsk) return endTurn()
    const off = onAppShow(end) // a user who goes on to the settings gives no answer
    android.checkNotificationPermissionNew({
      message: words.refused,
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
          content: words.settings,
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
