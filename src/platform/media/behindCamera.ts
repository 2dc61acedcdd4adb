import { readValue, removeValue, writeValue } from '../keyValue'
import { addressOf, pageStack, topScreen } from '../screens'
import { nativeShell } from '../shell'

/*
 * If an Android phone needs memory, it may end the app while the camera is open. The photo is then handed to the next start
 * of the app. That start opens the same screens again, and the form for which the photo was taken gets it here.
 */
const key = 'screens_behind_camera'
/** After this time a start has nothing to do with the camera. */
const goodForMs = 600_000

/** Remembers the screens while the camera is open. Returns the function that forgets them. */
export function keepScreens(): () => void {
  try {
    writeValue(key, { keptAt: Date.now(), addresses: pageStack().map(addressOf) }, { ofUser: true })
  } catch (error) {
    console.warn('No room for the screens', error) // the photo can be taken all the same
  }
  return () => removeValue(key)
}

let left: { screen?: string; photo: Promise<string | undefined> } | undefined

/** The screens with which the app has to start; undefined if it was not ended behind the camera. */
export function screensBehindCamera(): string[] | undefined {
  const kept = readValue(key) as { keptAt: number; addresses: string[] } | undefined
  if (!kept || !nativeShell()) return undefined
  removeValue(key)
  if (Date.now() - kept.keptAt > goodForMs) return undefined
  left = { screen: kept.addresses.at(-1), photo: receivePhoto() }
  return kept.addresses
}

async function receivePhoto(): Promise<string | undefined> {
  const { App } = await import('@capacitor/app')
  return new Promise((resolve) => {
    void App.addListener('appRestoredResult', ({ pluginId, data }) => {
      if (pluginId === 'Camera') resolve((data as { path?: string } | undefined)?.path)
    })
  })
}

/** Gives the photo with which the app was started to the form for which it was taken. Chats do not ask for theirs. */
export async function takeLeftPhoto(): Promise<string | undefined> {
  const screen = topScreen()
  if (!left || !screen || addressOf(screen) !== left.screen) return undefined
  const { photo } = left
  left = undefined
  return photo
}
