import { ref } from 'vue'
import { accountEndpoints } from '@/api/account'
import { post } from '@/common/request'
import { getAPPAllVersion } from '@/common/version'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** The app's versions on this phone, and the servers' notes on them. */
export function useVersions() {
  const screen = useScreen()
  const version = ref('')
  const read = getAPPAllVersion().then(({ appVersion, wgtVersion }) => {
    version.value = `${appVersion}(${wgtVersion})`
  })

  const [showUpgradeLog] = useAction(async () => {
    await read
    const [latest] = await post(accountEndpoints.UpgradeLog, { version: version.value })
    if (!latest) return
    const html = latest.Remark.replace(/\r?\n/g, '<br/>')
    await screen.showModal({
      title: `沃岚糖小帆${latest.Version}`,
      html,
      confirmText: '我知道了',
      showCancel: false,
    })
  })

  return { version, showUpgradeLog }
}
