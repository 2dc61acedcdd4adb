import { nativeShell } from './shell'

/** The record with which every native plug-in calls back. */
export interface PluginResult<Data = unknown> {
  /** "success", or a failure; some plug-ins name further codes. */
  code: string
  msg?: string
  data?: Data
  extraData?: unknown
}

export type PluginMethod = (argumentRecord: object, callback: (result: PluginResult) => void) => void

/** A plug-in's methods by name. A method that this version of the shell lacks is undefined. */
export type NativePlugin = Readonly<Record<string, PluginMethod>>

const provided = new Map<string, NativePlugin>()

/** The plug-in of exactly this name, or undefined where the shell (or the plain browser) has none. */
export function nativePlugin(name: string): NativePlugin | undefined {
  return provided.get(name) ?? shellPlugin(name)
}

/** Replaces a native plug-in, as simulators and tests do. Returns the function that ends this. */
export function providePlugin(name: string, plugin: NativePlugin): () => void {
  provided.set(name, plugin)
  return () => {
    if (provided.get(name) === plugin) provided.delete(name)
  }
}

function shellPlugin(name: string): NativePlugin | undefined {
  const shell = nativeShell()
  const header = shell?.PluginHeaders?.find((plugin) => plugin.name === name)
  if (!shell || !header) return undefined
  return Object.fromEntries(
    header.methods.map(({ name: method }): [string, PluginMethod] => [
      method,
      (given, callback) => {
        // The bridge takes plain data only, so functions and Vue's proxies are left behind.
        const argumentRecord = JSON.parse(JSON.stringify(given)) as object
        const answer = (result: unknown, error?: Error) => {
          // Capacitor would swallow what the callback throws.
          queueMicrotask(() => callback(error ? { code: 'fail', msg: error.message } : (result as PluginResult)))
        }
        // Methods declared with a promise get a callback, too, since a promise would only hear the first answer.
        shell.nativeCallback(name, method, argumentRecord, answer)
      },
    ]),
  )
}
