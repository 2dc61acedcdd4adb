export interface NativeBridge {
  getPlatform(): string
  isNativePlatform(): boolean
  PluginHeaders?: readonly { name: string; methods: readonly { name: string }[] }[]
  nativePromise(plugin: string, method: string, options: object): Promise<unknown>
  nativeCallback(
    plugin: string,
    method: string,
    options: object,
    callback: (data: unknown, error?: Error) => void,
  ): string
}

/** The native shell's bridge, which the shell puts on the page before any script; a plain browser has none. */
export function nativeShell(): NativeBridge | undefined {
  const bridge = (globalThis as { Capacitor?: NativeBridge }).Capacitor
  return bridge?.isNativePlatform?.() ? bridge : undefined
}
