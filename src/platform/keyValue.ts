import { keychain } from './keychain'
import { nativeShell } from './shell'

/*
 * Values stand in the web view's storage, where they are read at once. A phone may clear that storage, or end the app
 * before its last writes have reached the disk, so a native shell keeps a second copy in its preferences. Each text
 * begins with the time of its writing: at the start the newer copy wins. A removed value leaves a text without JSON,
 * else the other copy would bring it back. A "u" after the time marks what belongs to the user.
 *
 * An iPhone puts its preferences into backups, but not the web view's storage. So values that belong to the user have
 * no copy in the preferences there, and secrets lie only in the Keychain of the device.
 */
const prefix = 'app.'
const ofUser = /^\d+u:./
const secrets: string[] = []
/** Texts that the web view's storage does not hold: an iPhone's secrets, and values for which it had no room. */
const held = new Map<string, string>()
/** Keys that this start has brought back into the web view's storage. They may not have reached its disk yet. */
const restored = new Set<string>()

interface WriteOptions {
  /** The value belongs to the user who is logged in, so `removeUserValues` removes it. */
  ofUser?: boolean
}

/** False if the user has forbidden the browser to store anything. */
export function canKeepValues(): boolean {
  try {
    return !!localStorage
  } catch {
    return false
  }
}

/** Names the values that an iPhone keeps in its Keychain. To be called before `loadKeyValues`. */
export function keepSecret(keys: readonly string[]): void {
  secrets.push(...keys)
}

export function readValue(key: string): unknown {
  const text = textOf(prefix + key)
  if (!text) return undefined
  try {
    return JSON.parse(text.slice(text.indexOf(':') + 1))
  } catch {
    return undefined // removed, or damaged
  }
}

/**
 * Keeps any JSON value with its type; undefined removes it. Throws when the storage is full; then the value lasts only
 * until the app ends.
 */
export function writeValue(key: string, value: unknown, options?: WriteOptions): void {
  void write(key, value, options)
}

export function removeValue(key: string): void {
  if (textOf(prefix + key) !== null) writeValue(key, undefined)
}

/** Whether any stored value contains this text, as a draft contains the paths of its pictures. */
export const isMentioned = (text: string): boolean =>
  [...Object.keys(localStorage), ...held.keys()].some((name) => textOf(name)?.includes(text))

/** All keys with this beginning, also those of removed values. */
export const keysFrom = (start: string): string[] =>
  [...new Set([...Object.keys(localStorage), ...held.keys()])]
    .filter((name) => name.startsWith(prefix + start))
    .map((name) => name.slice(prefix.length))

export function removeUserValues(): void {
  for (const key of keysFrom('')) if (ofUser.test(textOf(prefix + key) ?? '')) removeValue(key)
}

/** Writes after the caller's present work and resolves once the value is kept; rejects when the storage is full. */
export async function writeValueLater(key: string, value: unknown): Promise<void> {
  await Promise.resolve()
  await write(key, value)
}

/**
 * Loads the values that the web view's storage has lost, and the secrets that it never holds. The app waits for this before
 * it reads its first value.
 */
export async function loadKeyValues(): Promise<void> {
  if (!nativeShell()) return
  try {
    const { Preferences } = await preferences()
    if (isIphone()) await loadSecrets()
    const { keys } = await Preferences.keys()
    await Promise.all(
      keys
        .filter((key) => key.startsWith(prefix))
        .map(async (key) => {
          const { value } = await Preferences.get({ key })
          if (!value || writtenAt(value) <= writtenAt(textOf(key))) return
          restored.add(key)
          try {
            place(key, value)
          } catch {
            // The storage is full; `place` has put the value into `held`.
          }
        }),
    )
  } catch (error) {
    console.warn('The stored values could not be compared with their copies', error)
  }
}

/**
 * Clears away the marks of removed values, which each start would have to read. The second copy goes first. The mark in
 * the web view's storage goes at a later start, when no copy is left that could bring the value back.
 */
export async function forgetRemovedValues(): Promise<void> {
  const copies = nativeShell() ? (await preferences()).Preferences : undefined
  const copied = new Set((await copies?.keys())?.keys)
  for (const name of Object.keys(localStorage)) {
    if (!name.startsWith(prefix) || held.has(name) || restored.has(name)) continue
    if (!isOldMark(localStorage.getItem(name) ?? '')) continue
    if (copied.has(name)) await copies?.remove({ key: name })
    else localStorage.removeItem(name)
  }
}

/** After this time, the web view's storage has surely written the mark to its disk. */
const markLastsMs = 24 * 3_600_000
const isOldMark = (text: string): boolean => /^\d+u?:$/.test(text) && Date.now() - writtenAt(text) > markLastsMs

/**
 * The Keychain is not emptied when the app is deleted. So a new installation, perhaps by another person, empties it first.
 */
async function loadSecrets(): Promise<void> {
  const [{ Preferences }, { SecureStorage }] = await Promise.all([preferences(), keychain()])
  const mark = { key: 'installed', value: 'true' }
  if ((await Preferences.get(mark)).value) {
    await Promise.all(
      secrets.map(async (key) => {
        const text = await SecureStorage.getItem(prefix + key)
        if (text) held.set(prefix + key, text)
      }),
    )
  } else {
    await SecureStorage.clear()
    await Preferences.set(mark)
  }
}

function write(key: string, value: unknown, { ofUser = false }: WriteOptions = {}): Promise<void> {
  const name = prefix + key
  // The phone's clock may have been set back since the last write.
  const now = Math.max(Date.now(), writtenAt(textOf(name)) + 1)
  const text = `${now}${ofUser ? 'u' : ''}:${JSON.stringify(value) ?? ''}`
  if (isIphone() && secrets.includes(key)) {
    held.set(name, text)
    return copy(name, async () => (await keychain()).SecureStorage.setItem(name, text))
  }
  const hasCopy = nativeShell() && !(ofUser && isIphone())
  try {
    place(name, text)
  } catch (error) {
    if (!hasCopy) throw error
  }
  return hasCopy
    ? copy(name, async () => (await preferences()).Preferences.set({ key: name, value: text }))
    : Promise.resolve()
}

function place(name: string, text: string): void {
  held.set(name, text)
  localStorage.setItem(name, text)
  held.delete(name)
}

async function copy(name: string, write: () => Promise<void>): Promise<void> {
  try {
    await write()
  } catch (error) {
    console.warn(`No second copy of "${name}"`, error)
  }
}

const textOf = (name: string): string | null => held.get(name) ?? localStorage.getItem(name)
const writtenAt = (text: string | null): number => parseInt(text ?? '', 10) || 0
const isIphone = () => nativeShell()?.getPlatform() === 'ios'

/** One promise for all, so that writes reach the preferences in their order. */
let loading: Promise<typeof import('@capacitor/preferences')> | undefined
const preferences = () => (loading ??= import('@capacitor/preferences'))
