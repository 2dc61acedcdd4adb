/*
 * Checks that values keep their type, vanish when removed and come back after a loss, across the
 * web view's storage, the preferences and the Keychain. Two maps stand in for the native plug-ins.
 * The first tests run as in a browser, since the mocked `nativeShell` gives nothing until a
 * `describe` block names a platform. Where a test needs a later start of the app, it resets the
 * modules and imports `keyValue` again: its variables begin empty, while the storages keep their
 * texts.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  forgetRemovedValues,
  keepSecret,
  loadKeyValues,
  readValue,
  removeUserValues,
  removeValue,
  writeValue,
  writeValueLater,
} from './keyValue'
import { nativeShell } from './shell'

vi.mock('./shell', () => ({ nativeShell: vi.fn() }))

const dayMs = 24 * 3_600_000
const preferences = new Map<string, string>()
vi.mock('@capacitor/preferences', () => ({
  Preferences: {
    keys: async () => ({ keys: [...preferences.keys()] }),
    get: async ({ key }: { key: string }) => ({ value: preferences.get(key) ?? null }),
    set: async ({ key, value }: { key: string; value: string }) => void preferences.set(key, value),
    remove: async ({ key }: { key: string }) => void preferences.delete(key),
  },
}))

const keychain = new Map<string, string>()
vi.mock('@aparajita/capacitor-secure-storage', () => ({
  KeychainAccess: {},
  SecureStorage: {
    // `keychain()` awaits this call before it hands out the module, so the mock needs it although
    // it does nothing.
    setDefaultKeychainAccess: async () => {},
    getItem: async (key: string) => keychain.get(key) ?? null,
    setItem: async (key: string, value: string) => void keychain.set(key, value),
    clear: async () => keychain.clear(),
  },
}))

// Each value has an array around it because `it.each` spreads a row into arguments; `[[1, '1']]`
// thus passes one array. The falsy values show that a stored 0 or null is not taken for a missing
// one.
it.each([[''], ['5'], [0], [5.6], [false], [null], [[1, '1']], [{ xtsz: 3.4, nested: { a: null } }]])(
  'keeps %j with its type',
  (value) => {
    writeValue('key', value)
    expect(readValue('key')).toEqual(value)
  },
)

it('reads undefined for what was never stored, was removed or is damaged, and leaves the others alone', () => {
  for (const key of ['kept', 'removed', 'emptied', 'damaged']) writeValue(key, { key })
  removeValue('removed')
  writeValue('emptied', undefined)
  // The search by ending finds the name with its prefix. Without its last three characters the
  // text ends in `{"key":"damage`, which `JSON.parse` refuses.
  const stored = Object.keys(localStorage).find((key) => key.endsWith('damaged')) ?? ''
  localStorage.setItem(stored, localStorage.getItem(stored)?.slice(0, -3) ?? '')

  expect(['never', 'removed', 'emptied', 'damaged', 'kept'].map(readValue)).toEqual([
    undefined,
    undefined,
    undefined,
    undefined,
    { key: 'kept' },
  ])
})

it('gives each reader a value of its own', () => {
  const groups = ['a']
  writeValue('groups', groups)
  // Neither this push nor the next reaches the stored text: writing made JSON of the array, and
  // each read parses it anew.
  groups.push('b')
  ;(readValue('groups') as string[]).push('c')
  expect(readValue('groups')).toEqual(['a'])
})

/** From here on, the web view's storage is full. */
function fillStorage() {
  // Keeps hold of the real storage. Once the stub is in place, `localStorage` inside its `getItem`
  // would mean the stub itself and call it without end.
  const storage = localStorage
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => storage.getItem(key),
    setItem() {
      throw new DOMException('full', 'QuotaExceededError')
    },
  })
}
afterEach(() => {
  vi.unstubAllGlobals()
})

it('throws when the storage is full, and holds the value until the app ends', async () => {
  writeValue('key', 'former')
  fillStorage()
  expect(() => writeValue('key', 'new')).toThrow('full')
  // The real storage still has 'former'. The new text wins because `place` puts it into `held`
  // before it tries the storage, and reads look there first.
  expect(readValue('key')).toBe('new')
  await expect(writeValueLater('key', 'newer')).rejects.toThrow('full')
  expect(readValue('key')).toBe('newer')
  vi.unstubAllGlobals()
  writeValue('key', 'kept')
  // Looks into the storage as well, because `readValue` alone could have got the value from
  // `held`.
  expect([readValue('key'), JSON.stringify({ ...localStorage })]).toEqual(['kept', expect.stringContaining('kept')])
})

it('removes what belongs to the user, and nothing else', () => {
  writeValue('phone', 'kept')
  writeValue('draft', 'gone', { ofUser: true })
  removeUserValues()
  expect([readValue('phone'), readValue('draft')]).toEqual(['kept', undefined])
})

it('leaves nothing of a removed value in a browser after a day', async () => {
  writeValue('draft', 'gone', { ofUser: true })
  writeValue('draft', undefined, { ofUser: true })
  writeValue('cut', { a: 1 })
  // Leaves only the time, the colon and `{`. That is damaged but not the mark of a removal, so the
  // clearing must not touch it.
  localStorage.setItem('app.cut', localStorage.getItem('app.cut')?.split('"a"')[0] ?? '')
  // Marks are cleared only when older than one day. No second copy exists in a browser, so a
  // single run is enough.
  vi.setSystemTime(Date.now() + 2 * dayMs)
  await forgetRemovedValues()
  expect(Object.keys(localStorage)).toEqual(['app.cut'])
})

it('writes later only after the present work', async () => {
  const written = writeValueLater('quorvel_role', '3')
  expect(readValue('quorvel_role')).toBeUndefined()
  await written
  expect(readValue('quorvel_role')).toBe('3')
})

describe('in a native shell', () => {
  beforeEach(() => {
    preferences.clear()
    vi.mocked(nativeShell).mockReturnValue({ getPlatform: () => 'android' } as never)
  })

  it('brings back what the web view has lost, but nothing that was removed or is newer', async () => {
    writeValue('token', 'first')
    writeValue('phone', '13800000000')
    writeValue('role', '1')
    const beforeLastWrites = Object.entries({ ...localStorage }) as [string, string][]
    // Even within the same millisecond this text counts as newer: after a write at 1000, the next
    // gets at least 1001.
    writeValue('token', 'second')
    removeValue('phone')
    // Waiting for this last write is enough, since all writes wait for the same promise of the
    // plug-in and reach the preferences in order.
    await writeValueLater('role', '3')

    // The phone ended the app before its web view had written the last changes to the disk.
    for (const [key, text] of beforeLastWrites) localStorage.setItem(key, text)
    await loadKeyValues()
    expect(['token', 'phone', 'role'].map(readValue)).toEqual(['second', undefined, '3'])

    // A missing text counts as written at 0, so every copy wins, also the mark of 'phone', which
    // still reads as undefined.
    localStorage.clear()
    await loadKeyValues()
    expect(['token', 'phone', 'role'].map(readValue)).toEqual(['second', undefined, '3'])

    // This time the preferences lack the last changes.
    for (const [key, text] of beforeLastWrites) preferences.set(key, text)
    await loadKeyValues()
    expect(['token', 'phone', 'role'].map(readValue)).toEqual(['second', undefined, '3'])
  })

  /** What the two storages have if the app ends between any steps of a removal, or before one of them has written it. */
  it.each([
    ['mark', 'value'],
    ['value', 'mark'],
    ['mark', 'mark'],
    ['mark', undefined],
    [undefined, 'mark'],
  ] as const)('clears a removed value away and never brings it back, from %s and %s', async (inWebView, inCopy) => {
    const name = 'app.draft'
    writeValue('draft', 'removed')
    const value = localStorage.getItem(name) ?? ''
    removeValue('draft')
    const texts = { value, mark: localStorage.getItem(name) ?? '' }
    // The copy is written in the background. If the map were emptied before the mark arrived, it
    // would land there afterwards and spoil the case.
    await vi.waitFor(() => expect(preferences.get(name)).toBe(texts.mark))
    localStorage.clear()
    preferences.clear()
    if (inWebView) localStorage.setItem(name, texts[inWebView])
    if (inCopy) preferences.set(name, texts[inCopy])
    vi.setSystemTime(Date.now() + 2 * dayMs)

    // False stands for a start whose changes to the web view's storage are lost. From 'value' and
    // 'mark' all four starts are needed: the first restores the mark but loses it, the second
    // restores it again, the third removes the copy and the fourth the mark.
    for (const isWritten of [false, true, true, true]) {
      const before = { ...localStorage } as Record<string, string>
      // A new module has an empty `restored`. With the old one, a mark once brought back would be
      // passed over at every later clearing.
      vi.resetModules()
      const start = await import('./keyValue')
      await start.loadKeyValues()
      expect(start.readValue('draft')).toBeUndefined()
      await start.forgetRemovedValues()
      if (isWritten) continue
      localStorage.clear()
      for (const [key, text] of Object.entries(before)) localStorage.setItem(key, text)
    }
    expect([localStorage.length, preferences.size]).toEqual([0, 0])
  })

  it('keeps what is written while removed values are cleared away', async () => {
    for (const key of ['one', 'two']) {
      writeValue(key, 'old')
      removeValue(key)
    }
    vi.setSystemTime(Date.now() + 2 * dayMs)
    // Not awaited, so that the writes fall among its steps. The clearing reads each text right
    // before it decides, so a new value is not taken for an old mark.
    const clearing = forgetRemovedValues()
    await writeValueLater('one', 'new')
    await writeValueLater('two', 'new')
    await clearing
    // Now only the preferences can supply the values, which shows that the clearing has not
    // removed the new copies.
    localStorage.clear()
    await loadKeyValues()
    expect(['one', 'two'].map(readValue)).toEqual(['new', 'new'])
  })

  it('starts with what it has when the preferences fail', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    writeValue('token', 'kept')
    // Only the listing of keys fails, so the write above still gets its copy and the one warning
    // comes from `loadKeyValues`.
    vi.spyOn(preferences, 'keys').mockImplementation(() => {
      throw new Error('bridge')
    })
    await loadKeyValues()
    expect(readValue('token')).toBe('kept')
    expect(warn).toHaveBeenCalledOnce()
  })

  it('needs no room in the web view', async () => {
    fillStorage()
    // Does not throw, unlike in a browser, because the preferences take a copy. Until the app
    // ends, reads come from `held`.
    writeValue('token', 'kept')
    await vi.waitFor(() => expect(preferences.size).toBe(1))
    expect(readValue('token')).toBe('kept')
  })
})

describe('on an iPhone', () => {
  const stored = () => JSON.stringify([{ ...localStorage }, ...preferences])

  beforeEach(async () => {
    preferences.clear()
    keychain.clear()
    vi.mocked(nativeShell).mockReturnValue({ getPlatform: () => 'ios' } as never)
    keepSecret(['Token'])
    // The preferences have no 'installed' mark yet, so this load acts as a first start: it empties
    // the Keychain and sets the mark.
    await loadKeyValues()
  })

  it('keeps secrets in the Keychain alone, and health data out of the preferences', async () => {
    writeValue('Token', 's3cret')
    writeValue('main_glucose', 'health', { ofUser: true })
    writeValue('agreed', true)
    await vi.waitFor(() => expect([...keychain.values()].join()).toContain('s3cret'))
    expect(stored()).not.toContain('s3cret')
    expect(JSON.stringify([...preferences])).not.toContain('health')

    // After this loss 'agreed' returns from its copy, while 'main_glucose' has none, as it belongs
    // to the user.
    localStorage.clear()
    writeValue('Token', undefined)
    await loadKeyValues()
    expect(['Token', 'main_glucose', 'agreed'].map(readValue)).toEqual([undefined, undefined, true])
  })

  it('finds the secrets again at the next start, but not after a new installation', async () => {
    await writeValueLater('Token', 's3cret')
    vi.resetModules()
    const nextStart = await import('./keyValue')
    nextStart.keepSecret(['Token'])
    await nextStart.loadKeyValues()
    expect(nextStart.readValue('Token')).toBe('s3cret')

    // Deleting the app takes its preferences along but leaves the Keychain. Without the
    // 'installed' mark, the next load must empty it instead of reading it.
    preferences.clear()
    vi.resetModules()
    const newInstallation = await import('./keyValue')
    newInstallation.keepSecret(['Token'])
    await newInstallation.loadKeyValues()
    expect([newInstallation.readValue('Token'), keychain.size]).toEqual([undefined, 0])
  })
})
