import { onScopeDispose, ref } from 'vue'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import * as toast from '@/common/toast'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { easyLinkPlugin } from '@/nativeplugins/easyLinkPlugin'
import { smartLinkPlugin } from '@/nativeplugins/smartLinkPlugin'
import { useScreen } from '@/platform/page'
import { networkType } from '@/platform/system'
import { setConfigHistory } from './knownNetworks'
import { usePhoneNetwork } from './usePhoneNetwork'

const newMeters = ['K31Q', 'K41Q', 'K41R']
const tickMs = 100
const hintDelayMs = 500

/** Joins a glucose meter to the Wi-Fi network of the phone. */
export function useMeterNetwork(deviceNumber = '') {
  const screen = useScreen()
  const link = newMeters.some((prefix) => deviceNumber.startsWith(prefix)) ? smartLinkPlugin : easyLinkPlugin
  const { wifiName, wifiPassword } = usePhoneNetwork(link)
  /** Whether the user has confirmed that the meter shows "on". They are asked again before each attempt. */
  const isShowOn = ref(false)
  /** From 10 to 100 during an attempt. */
  const configProgress = ref<number>()
  let timer: ReturnType<typeof setInterval> | undefined
  let attempts = 0

  const hint = (content: string) => void screen.showModal({ title: '提示', content, showCancel: false })

  async function checkNetWorkType(): Promise<void> {
    if (['none', 'cellular'].includes(await networkType())) hint('配网功能需要手机连接Wifi才能正常使用')
  }

  function clickConfig(): void {
    if (!wifiName.value) return hint('没有网络名字,请确认手机是否联上WIFI')
    if (!wifiPassword.value) return hint('没有网络密码,请输入WIFI密码')
    if (!isShowOn.value) return hint('请确认血糖仪是否显示"on"')
    const network = { wifiName: wifiName.value, passWord: wifiPassword.value }
    const mine = ++attempts
    link.startLink({
      ...network,
      success() {
        if (mine !== attempts) return
        stopCountdown()
        void askForBeep(network)
      },
      fail(message) {
        if (mine !== attempts || message === 'timeOut') return // the progress bar runs out by itself and tells the user
        stopCountdown()
        hint(message)
      },
    })
    startCountdown()
    trigger(umaAppIndexEvent.event_home_menu_configNetwork_begin)
  }

  function startCountdown(): void {
    clearInterval(timer)
    configProgress.value = 10
    timer = setInterval(() => {
      const progress = configProgress.value ?? 100
      if (progress >= 100) timeOutCountdown()
      else configProgress.value = Math.floor(100 * (progress + 0.15)) / 100
    }, tickMs)
  }

  function stopCountdown(): void {
    clearInterval(timer)
    configProgress.value = undefined
    isShowOn.value = false
  }
  onScopeDispose(() => clearInterval(timer))

  function timeOutCountdown(): void {
    stopCountdown()
    setTimeout(() => hint('配网失败,请您重新配网'), hintDelayMs)
    trigger(umaAppIndexEvent.event_home_menu_configNetwork_timeout)
  }

  async function askForBeep({ wifiName, passWord }: { wifiName: string; passWord: string }): Promise<void> {
    const hasBeeped = await screen.showModal({
      title: '提示',
      content: '血糖仪是否发出“滴滴”声？',
      confirmText: '是',
      cancelText: '否',
    })
    if (!hasBeeped) return hint('配网失败,请您重新联网')
    setConfigHistory(wifiName, passWord).catch(console.warn)
    toast.show('恭喜您,联网成功')
    trigger(umaAppIndexEvent.event_home_menu_configNetwork_success)
    screen.close()
  }

  function clickCancel(): void {
    link.stopLink({
      success() {
        attempts++ // so that what the plug-in still reports about this attempt is ignored
        stopCountdown()
        toast.show('已取消配网')
      },
      fail: hint,
    })
    trigger(umaAppIndexEvent.event_home_menu_configNetwork_cancel)
  }

  checkNetWorkType().catch(console.warn)

  return { wifiName, wifiPassword, isShowOn, configProgress, clickConfig, clickCancel }
}
