import { watch } from 'vue'
import { hasTitleBar } from './registry'
import { visibleScreens } from './screens'
import { nativeShell } from './shell'

/** The status bar's text is dark or light as the title bar's is; browsers choose it by the colour that stands below it. */
export function followStatusBar(): void {
  const look = () => {
    const [screen] = visibleScreens()
    if (!screen) return undefined
    const { window, titleBar: { color, background } } = screen
    const isDark = /^#0+$/.test(color)
    return { isDark, ground: isDark && !hasTitleBar(window) ? '#ffffff' : background }
  }
  watch(() => look()?.isDark, (isDark) => {
    if (isDark === undefined || !nativeShell()) return
    import('@capacitor/status-bar')
      .then(({ StatusBar, Style }) => StatusBar.setStyle({ style: isDark ? Style.Light : Style.Dark }))
      .catch(console.warn)
  }, { immediate: true })
  watch(() => look()?.ground, (ground) => {
    if (ground) document.querySelector('meta[name=theme-color]')?.setAttribute('content', ground)
  }, { immediate: true })
}
