import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nativePlugin } from './plugins'

interface Call {
  callbackId: string
  options: object
}

const bridgeCode = readFileSync(
  createRequire(import.meta.url).resolve('@capacitor/android/capacitor/src/main/assets/native-bridge.js'),
  'utf8',
)
/** The calls that have reached the native side. */
let calls: Call[]
const answer = (reply: object): void => {
  const { Capacitor } = globalThis as unknown as { Capacitor: { fromNative(reply: object): void } }
  Capacitor.fromNative({ callbackId: calls[0]?.callbackId, ...reply })
}

/**
 * Puts Capacitor's own bridge on the page, as on an Android phone. Its plug-in declares the method in the usual way.
 */
beforeEach(() => {
  calls = []
  const page: Record<string, unknown> = {
    console: { ...console, error: vi.fn() },
    androidBridge: { postMessage: (call: string) => calls.push(JSON.parse(call) as Call) },
    Capacitor: { PluginHeaders: [{ name: 'Orvo-PpScale', methods: [{ name: 'measure', rtype: 'promise' }] }] },
  }
  new Function('globalThis', bridgeCode)(page)
  vi.stubGlobal('Capacitor', page.Capacitor)
})
afterEach(() => {
  vi.unstubAllGlobals()
})

it('hears every answer of a native method, then one failure as a record', async () => {
  const heard: unknown[] = []
  nativePlugin('Orvo-PpScale')?.measure?.({ height: '165', sex: undefined }, (result) => heard.push(result))
  expect(calls).toMatchObject([{ pluginId: 'Orvo-PpScale', methodName: 'measure', options: { height: '165' } }])

  for (const data of ['41.2', '65.3']) answer({ save: true, success: true, data: { code: 'success', data } })
  answer({ save: false, success: false, error: { message: '体脂秤已断开', code: 'LOST' } })
  answer({ save: false, success: true, data: { code: 'success', data: 'too late' } })
  await vi.waitFor(() => expect(heard).toHaveLength(3))
  expect(heard).toEqual([
    { code: 'success', data: '41.2' },
    { code: 'success', data: '65.3' },
    { code: 'fail', msg: '体脂秤已断开' },
  ])
})
