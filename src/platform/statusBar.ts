import { computed, watch } from 'vue'
import { hasTitleBar } from './registry'
import { visibleScreens } from './screens'
import { nativeShell } from './shell'
import { statusBarHeight } from './system'

/** The status bar's text is light or dark as the title bar's is. A browser chooses it by the colour that it finds below. */
export function followStatusBar(): void {
  const screen = computed(() => visibleScreens()[0])
  const isDark = computed(() => /^#0+$/.test(screen.value?.titleBar.color ?? ''))

  if (nativeShell()) {
    watch(
      // Where the page begins below the bar, the bar lies on the shell's white.
      () => isDark.value || !screen.value || !statusBarHeight(),
      (needsDark) => {
        import('@capacitor/core')
          .then(({ SystemBars, SystemBarsStyle, SystemBarType }) =>
            SystemBars.setStyle({
              bar: SystemBarType.StatusBar,
              style: needsDark ? SystemBarsStyle.Light : SystemBarsStyle.Dark,
            }),
          )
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
