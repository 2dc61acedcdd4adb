import { nativePlugin, type NativePlugin, type PluginResult } from '@/platform/plugins'
import { platformName } from '@/platform/system'

/** What every operation of a bridge takes besides its inputs; a callback that is left out is skipped. */
export interface Callbacks<Answer = void> {
  success?: (answer: Answer) => void
  fail?: (message: string) => void
}

interface Bridge {
  /** None where the phone lacks the plug-in or the bridge does not use it on this platform. */
  plugin(): NativePlugin | undefined
  /**
   * Calls a method of the plug-in, which may answer any number of times. Where it is missing there is only the bridge's
   * console line, and never an answer.
   */
  call(method: string, argumentRecord: object, onAnswer: (answer: PluginResult) => void): void
}

/** The only way to a native plug-in. `only` names the platform that has it, where not both do. */
export function createBridge(pluginName: string, missingLine: string, only?: 'android' | 'ios'): Bridge {
  if (only) console.log(`platform=${platformName()}`)
  const plugin = () => (only && only !== platformName() ? undefined : nativePlugin(pluginName))
  return {
    plugin,
    call(method, argumentRecord, onAnswer) {
      const run = plugin()?.[method]
      if (run) run(argumentRecord, onAnswer)
      else console.log(missingLine)
    },
  }
}

/** Passes a plug-in's answers on: `success` with the data, or `fail` with the message. */
export function passOn<Data>({ success, fail }: Callbacks<Data>) {
  return ({ code, data, msg = '' }: PluginResult) => {
    if (code === 'success') success?.(data as Data)
    else fail?.(msg)
  }
}

/** As `passOn`, for an operation whose success says everything. */
export function passOnOutcome({ success, fail }: Callbacks) {
  return passOn({ success: () => success?.(), fail })
}

/** A `fail` that first writes the message to the console, behind a prefix. */
export function logged(prefix: string, fail?: (message: string) => void) {
  return (message: string) => {
    console.log(prefix + message)
    fail?.(message)
  }
}

export type Empty = '' | null | undefined

/** As `passOn`, for a record that may come as its JSON text or be missing. */
export function passOnRecord<Data>({ success, fail }: Callbacks<Data | Empty>) {
  return passOn<unknown>({
    success:
      success
      && ((data) => {
        let record = data
        try {
          if (data && typeof data === 'string') record = JSON.parse(data)
        } catch {
          fail?.('消息格式不正确')
          return
        }
        success(record as Data | Empty)
      }),
    fail,
  })
}
