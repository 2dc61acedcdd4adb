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
  ['a browser', 0, 800, 500, '300px', '0px'],
  ['a shell that leaves the window as it is', 300, 800, 800, '300px', '300px'],
  ['a shell that makes the window smaller', 300, 500, 500, '0px', '0px'],
  ['a shell that makes the window smaller by a part', 300, 600, 600, '100px', '100px'],
])('knows what the keyboard covers in %s', async (_place, shellHeight, windowHeight, seenHeight, height, pan) => {
  vi.resetModules()
  const root = document.documentElement
  const windowIs = (value: number) => Object.defineProperty(root, 'clientHeight', { value, configurable: true })
  const view = Object.assign(new EventTarget(), { height: 800, scale: 1 })
  vi.stubGlobal('visualViewport', view)
  vi.stubGlobal('Capacitor', { isNativePlatform: () => shellHeight > 0, getPlatform: () => 'android' })
  windowIs(800)
  const { followKeyboard, keyboardHeight } = await import('./keyboard')
  followKeyboard()
  await vi.dynamicImportSettled()

  shell.keyboardWillShow?.({ keyboardHeight: shellHeight })
  windowIs(windowHeight)
  view.height = seenHeight
  view.dispatchEvent(new Event('resize'))
  const variable = (name: string) => root.style.getPropertyValue(name) || '0px'
  expect([variable('--keyboard-height'), variable('--keyboard-pan')]).toEqual([height, pan])
  expect(keyboardHeight.value).toBe(parseInt(height))
  root.style.cssText = ''
})
