import { ref } from 'vue'
import { updateNative } from '@/common/updateNative'
import { compare, getAPPAllVersion } from '@/common/version'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'
import { type SystemInfo, systemInfo } from '@/platform/system'

export const tooOld = '您好,该版本不支持使用体脂秤相关功能,请您更新到最新版使用该功能'

/** Whether this shell has the scale's plug-in; undefined until known. Without it the user is offered an update. */
export function useScaleSupport() {
  const isSupported = ref<boolean>()
  const screen = useScreen()

  const [offerUpdate] = useAction(async () => {
    if (await screen.showModal({ title: '提示', content: tooOld, confirmText: '更新' })) await updateNative()
    else screen.close()
  })

  async function check(): Promise<void> {
    const [{ appVersion }, phone] = await Promise.all([getAPPAllVersion(), systemInfo()])
    isSupported.value = compare('3.5.4', appVersion) === -1 && !isNeedAndroid12Update(appVersion, phone)
    if (!isSupported.value) await offerUpdate()
  }

  void check()
  return { isSupported, update: updateNative }
}

/** Android 12 has Bluetooth permissions of its own, which older shells do not ask for. */
const isNeedAndroid12Update = (
  appVersion: string,
  { platform, androidApiLevel = 0 }: Pick<SystemInfo, 'platform' | 'androidApiLevel'>,
): boolean => platform === 'android' && androidApiLevel >= 31 && compare('3.5.6', appVersion) === 1
