/*
 * Checks how much of the window `followKeyboard` takes as covered, and how much of that the app
 * must make room for itself. Each case fakes the window, the visual viewport and, for an iPhone,
 * the plug-in's message, all with a keyboard 300 px high.
 */
import { expect, it, vi } from 'vitest'

type Listener = (info?: { keyboardHeight: number }) => void
const shell = vi.hoisted(() => ({}) as Record<string, Listener>)
vi.mock('@capacitor/keyboard', () => ({
  Keyboard: {
    addListener: async (event: string, listener: Listener) => {
      shell[event] = listener
    },
  },
}))

it.each([
  // where the keyboard opens, the window and what is seen of it then, --keyboard-height, --keyboard-pan
  ['a browser', undefined, 800, 500, '300px', '0px'],
  ["an iPhone's shell", 'ios', 800, 800, '300px', '300px'],
  ["Android's shell, which makes the page smaller", 'android', 500, 500, '0px', '0px'],
  ["Android's shell where a newer web view moves its view", 'android', 800, 500, '300px', '0px'],
])('knows what the keyboard covers in %s', async (_place, platform, windowHeight, seenHeight, height, pan) => {
  // The module remembers the last height and sets no styles when it is unchanged, so 300 from one
  // case would silence the next.
  vi.resetModules()
  const root = document.documentElement
  const windowIs = (value: number) => Object.defineProperty(root, 'clientHeight', { value, configurable: true })
  const view = Object.assign(new EventTarget(), { height: 800, scale: 1 })
  vi.stubGlobal('visualViewport', view)
  vi.stubGlobal('Capacitor', { isNativePlatform: () => !!platform, getPlatform: () => platform })
  windowIs(800)
  const { followKeyboard, keyboardHeight } = await import('./keyboard')
  followKeyboard()
  // The plug-in loads in the background; before that, no listener is there to call.
  await vi.dynamicImportSettled()

  windowIs(windowHeight)
  view.height = seenHeight
  view.dispatchEvent(new Event('resize'))
  shell.keyboardWillShow?.({ keyboardHeight: 300 })
  // Where the page shrinks, 500 − 500 leaves 0 covered, so the style is never set.
  const variable = (name: string) => root.style.getPropertyValue(name) || '0px'
  expect([variable('--keyboard-height'), variable('--keyboard-pan')]).toEqual([height, pan])
  expect(keyboardHeight.value).toBe(parseInt(height))
  root.style.cssText = ''
  delete shell.keyboardWillShow
})
