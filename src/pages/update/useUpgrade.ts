import { ref } from 'vue'
import * as toast from '@/common/toast'
import { installUpdate, isStorePage, packageInfoKey } from '@/common/update'
import { Cancelled } from '@/platform/cancelled'
import { readValue, removeValue } from '@/platform/keyValue'
import { onReady, onUnload, useScreen } from '@/platform/page'
import { openExternally } from '@/platform/runtime'

/** What the update centre tells of a new version. */
interface Offer {
  /** A package to install, or the app's page in a store. */
  url?: string
  signatureUrl?: string
  version?: string
  contents?: string
}

/** Long enough for a large package over a slow line. The user sees the progress and can leave. */
const downloadLimitMs = 15 * 60_000

/** Takes the update stored under `key` and installs it if the user wants it. Without an update the screen closes. */
export function useUpgrade(key?: string) {
  const offer = key === packageInfoKey ? (readValue(packageInfoKey) as Offer | undefined) : undefined
  if (offer) removeValue(packageInfoKey)
  const screen = useScreen()
  const isInstalling = ref(false)
  /** Unknown until the server says how large the package is. */
  const percent = ref<number>()
  const leaving = new AbortController()

  async function install(url: string): Promise<void> {
    isInstalling.value = true
    percent.value = undefined
    try {
      const onProgress = (now: number) => {
        percent.value = now
      }
      await installUpdate(url, {
        force: true,
        signatureUrl: offer?.signatureUrl,
        timeout: downloadLimitMs,
        signal: leaving.signal,
        onProgress,
      })
    } catch (error) {
      isInstalling.value = false
      if (leaving.signal.aborted || error instanceof Cancelled) return
      console.error('upgrade', error)
      toast.show('升级失败，请稍后重试')
    }
  }

  function upgrade(): void {
    const url = offer?.url ?? ''
    if (!isStorePage(url)) return void install(url) // `install` refuses an unsafe address
    openExternally(url)
    screen.close()
  }

  onReady(() => {
    if (!offer) screen.close()
  })
  onUnload(() => leaving.abort())

  return { offer, isInstalling, percent, upgrade }
}
