/*
 * Plays both sides of a camera visit: the screens are written to storage, then read back as a
 * restarted app would, and the photo goes to the screen that was on top. The page stack is one
 * shared array that the first test changes to move between screens. The mocked plug-in calls its
 * listener at once, so a restored photo is ready when asked for.
 */
import { expect, it, vi } from 'vitest'
import { testNow } from '../../../testing/setup'
import { keepScreens, screensBehindCamera, takeLeftPhoto } from './behindCamera'

const getPlatform = vi.hoisted(() => vi.fn(() => 'android'))
vi.mock('../shell', () => ({ nativeShell: () => ({ getPlatform }) }))
vi.mock('@capacitor/preferences', () => ({ Preferences: { set: async () => {}, remove: async () => {} } }))
const stack = vi.hoisted(() => ['/home', '/entry'])
vi.mock('../screens', () => ({
  pageStack: () => stack,
  topScreen: () => stack.at(-1),
  addressOf: (address: string) => address,
}))
vi.mock('@capacitor/app', () => ({
  App: {
    addListener: async (_: string, listener: (event: object) => void) =>
      listener({ pluginId: 'Camera', success: true, data: { path: 'file:///photo.jpg' } }),
  },
}))

it('opens the screens again that the phone has ended behind the camera, and hands the photo to one form', async () => {
  keepScreens()()
  expect([screensBehindCamera(), await takeLeftPhoto()]).toEqual([undefined, undefined]) // the photo came as usual

  keepScreens()
  expect(screensBehindCamera()).toEqual(['/home', '/entry'])
  // The kept top screen is `/entry`, so with `/form` on top the photo is withheld but not used up.
  stack.push('/form')
  expect(await takeLeftPhoto()).toBeUndefined() // another screen's
  stack.pop()
  expect([await takeLeftPhoto(), await takeLeftPhoto()]).toEqual(['file:///photo.jpg', undefined])
  expect(screensBehindCamera()).toBeUndefined()

  keepScreens()
  // An hour is past the 600,000 ms for which kept screens count.
  vi.setSystemTime(testNow.getTime() + 3_600_000)
  expect(screensBehindCamera()).toBeUndefined()
})

it('lets an iPhone take a photo though its storage is full', () => {
  getPlatform.mockReturnValue('ios')
  vi.spyOn(console, 'warn').mockReturnValue()
  const storage = localStorage
  const setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  // Reads still reach the real storage, while each write throws.
  vi.stubGlobal('localStorage', { getItem: (key: string) => storage.getItem(key), setItem })
  const forgetScreens = keepScreens()
  forgetScreens()
  expect(screensBehindCamera()).toBeUndefined()
  vi.unstubAllGlobals()
})
