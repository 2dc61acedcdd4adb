import { readValue, removeValue, writeValue } from '../keyValue'
import { addressOf, pageStack } from '../screens'
import { nativeShell } from '../shell'

/*
 * An Android phone that needs memory ends the app behind its camera, and hands the photo to the next start. That start
 * opens the same screens again, and the form for which the photo was taken finds it here.
 */
const key = 'screens_behind_camera'
/** Whoever comes back later has not come from the camera. */
const goodForMs = 600_000

/** Remembers the screens while the camera is open; gives the end of that. */
export function keepScreens(): () => void {
  writeValue(key, { keptAt: Date.now(), addresses: pageStack().map(addressOf) }, { ofUser: true })
  return () => removeValue(key)
}

let leftPhoto: Promise<string | undefined> | undefined

/** The screens with which the app has to start again; undefined where the camera has not ended it. */
export function screensBehindCamera(): string[] | undefined {
  const kept = readValue(key) as { keptAt: number; addresses: string[] } | undefined
  if (!kept || !nativeShell()) return undefined
  removeValue(key)
  if (Date.now() - kept.keptAt > goodForMs) return undefined
  leftPhoto = receivePhoto()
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

/** The photo with which the app was started, for the first form that asks. */
export async function takeLeftPhoto(): Promise<string | undefined> {
  const photo = leftPhoto
  leftPhoto = undefined
  return photo
}
