import { ref } from 'vue'
import { UpgradeLog } from '@/api/setting'
import { post } from '@/common/request'
import { getAPPAllVersion } from '@/common/version'
import { useAction } from '@/mixin/useAction'

/** The versions that run on this phone, and what the servers tell of them. */
export function useVersions() {
  const version = ref('')
  /** For the dialog, while it is open. */
  const upgradeLog = ref<{ title: string; content: string }>()
  const read = getAPPAllVersion().then(({ appVersion, wgtVersion }) => {
    version.value = `${appVersion}(${wgtVersion})`
  })

  const [showUpgradeLog] = useAction(async () => {
    await read
    const [latest] = await post(UpgradeLog, { version: version.value })
    if (latest)
      upgradeLog.value = {
        title: `沃岚糖小帆${latest.Version}`,
        content: latest.Remark.replace(/\r?\n/g, '<br/>'),
      }
  })

  return { version, upgradeLog, showUpgradeLog }
}
