import { computed, watch } from 'vue'
import { hasTitleBar } from './registry'
import { visibleScreens } from './screens'
import { nativeShell } from './shell'

/** The status bar's text is light or dark as the title bar's is. A browser chooses it by the colour that it finds below. */
export function followStatusBar(): void {
  const screen = computed(() => visibleScreens()[0])
  const isDark = computed(() => /^#0+$/.test(screen.value?.titleBar.color ?? ''))

  if (nativeShell()) {
    watch(
      isDark,
      () => {
        import('@capacitor/status-bar')
          .then(({ StatusBar, Style }) => StatusBar.setStyle({ style: isDark.value ? Style.Light : Style.Dark }))
          .catch(console.warn)
      },
      { immediate: true },
    )
    return
  }
  const themeColor = document.querySelector('meta[name=theme-color]')
  watch(
    () => {
      if (!screen.value) return ''
      return isDark.value && !hasTitleBar(screen.value.window) ? '#ffffff' : screen.value.titleBar.background
    },
    (color) => themeColor?.setAttribute('content', color),
    { immediate: true },
  )
}
