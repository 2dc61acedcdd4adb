/*
 * Follows the native branch of `followStatusBar` through changes of the visible screen. The mocked
 * modules supply a shell, a recorder for `setStyle` and a screen that the test swaps.
 */
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { followStatusBar } from './statusBar'

const setStyle = vi.hoisted(() => vi.fn())
vi.mock('@capacitor/core', () => ({
  SystemBars: { setStyle },
  SystemBarsStyle: { Dark: 'DARK', Light: 'LIGHT' },
  SystemBarType: { StatusBar: 'StatusBar' },
}))
// An empty object is enough: the code under test only asks whether there is a shell.
vi.mock('./shell', () => ({ nativeShell: () => ({}) }))
const top = vi.hoisted(() => ({ screen: (): object | undefined => undefined }))
vi.mock('./screens', () => ({ visibleScreens: () => [top.screen()] }))

it("gives a phone's status bar a text that can be read on what lies below it", async () => {
  const screen = shallowRef<object>()
  top.screen = () => screen.value
  followStatusBar()
  await vi.waitFor(() => expect(setStyle).toHaveBeenCalled())
  for (const [titleText, safeTop, style] of [
    ['#ffffff', '24px', 'DARK'],
    ['#000000', '24px', 'LIGHT'],
    ['#ffffff', '24px', 'DARK'],
    ['#ffffff', '0px', 'LIGHT'], // the page begins below the bar, which is white
  ]) {
    // Set before the screen, because a change of a CSS property does not wake Vue's watcher, while
    // a new screen does.
    document.documentElement.style.setProperty('--safe-top', safeTop!)
    screen.value = { titleBar: { color: titleText } }
    await vi.waitFor(() => expect(setStyle).toHaveBeenLastCalledWith({ bar: 'StatusBar', style }))
  }
})
