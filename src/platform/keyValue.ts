import { nativeShell } from './shell'

/*
 * Values stand in the web view's storage, where they are read at once. A phone may clear that storage, or end the app
 * before its last writes have reached the disk, so a native shell keeps a second copy in its preferences. Each text
 * begins with the time of its writing: at the start the newer copy wins. A removed value leaves a text without JSON,
 * or the other copy would bring it back. A "u" after the time marks what belongs to the user.
 */
const prefix = 'app.'
const ofUser = /^\d+u:./

interface WriteOptions {
  /** Belongs to the user who is logged in, so that `removeUserValues` takes it. */
  ofUser?: boolean
}

export function readValue(key: string): unknown {
  const text = localStorage.getItem(prefix + key)
  if (!text) return undefined
  try {
    return JSON.parse(text.slice(text.indexOf(':') + 1))
  } catch {
    return undefined // removed, or damaged
  }
}

/** Keeps any JSON value with its type; undefined removes it. Throws when the storage is full. */
export function writeValue(key: string, value: unknown, options?: WriteOptions): void {
  void write(key, value, options)
}

export function removeValue(key: string): void {
  if (localStorage.getItem(prefix + key) !== null) writeValue(key, undefined)
}

export function removeUserValues(): void {
  for (const [name, text] of Object.entries(localStorage) as [string, string][]) {
    if (name.startsWith(prefix) && ofUser.test(text)) removeValue(name.slice(prefix.length))
  }
}

/** Writes after the caller's present work and resolves once the value is kept; rejects when the storage is full. */
export async function writeValueLater(key: string, value: unknown): Promise<void> {
  await Promise.resolve()
  await write(key, value)
}

/** Brings back what the web view's storage has lost. The app waits for it before it reads its first value. */
export async function loadKeyValues(): Promise<void> {
  if (!nativeShell()) return
  try {
    const { Preferences } = await preferences()
    const { keys } = await Preferences.keys()
    await Promise.all(
      keys
        .filter((key) => key.startsWith(prefix))
        .map(async (key) => {
          const { value } = await Preferences.get({ key })
          if (value && writtenAt(value) > writtenAt(localStorage.getItem(key))) localStorage.setItem(key, value)
        }),
    )
  } catch (error) {
    console.warn('The stored values could not be compared with their copies', error)
  }
}

function write(key: string, value: unknown, options?: WriteOptions): Promise<void> {
  const name = prefix + key
  // The phone's clock may have been set back since the last write.
  const now = Math.max(Date.now(), writtenAt(localStorage.getItem(name)) + 1)
  const text = `${now}${options?.ofUser ? 'u' : ''}:${JSON.stringify(value) ?? ''}`
  localStorage.setItem(name, text)
  return nativeShell() ? copy(name, text) : Promise.resolve()
}

async function copy(key: string, value: string): Promise<void> {
  try {
    const { Preferences } = await preferences()
    await Preferences.set({ key, value })
  } catch (error) {
    console.warn(`No second copy of "${key}"`, error)
  }
}

const writtenAt = (text: string | null): number => parseInt(text ?? '', 10) || 0

/** One promise for all, so that writes reach the preferences in their order. */
let loading: Promise<typeof import('@capacitor/preferences')> | undefined
const preferences = () => (loading ??= import('@capacitor/preferences'))
