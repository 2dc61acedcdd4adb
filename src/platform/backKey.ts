import { showToast } from './dialogs'
import { pressBack } from './navigation'
import { quitApp } from './runtime'
import { nativeShell } from './shell'

const confirmMs = 2_000

/** The back key and the back gesture of an Android phone; in browsers both move through the history (address.ts). */
export function followBackKey(): void {
  if (nativeShell()?.getPlatform() !== 'android') return
  let askedAt = -Infinity
  const press = (): void => {
    if (pressBack()) return
    if (performance.now() - askedAt < confirmMs) return quitApp()
    askedAt = performance.now()
    showToast('再按一次退出应用', { durationMs: confirmMs })
  }
  import('@capacitor/app').then(({ App }) => App.addListener('backButton', press)).catch(console.warn)
}
