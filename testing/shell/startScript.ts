import { readFileSync } from 'node:fs'
import type { System } from './post'

/** Capacitor's own script. It is the same on both systems. */
const bridge = readFileSync('node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js', 'utf8')

/** How Capacitor's script sends a message to the shell and gets the answer. */
const ways = {
  android: `
    window.androidBridge = {
      postMessage: (message) => toShell(message).then((data) => data && androidBridge.onmessage({ data })),
    }
    window.CapacitorHttpAndroidInterface = { isEnabled: () => true }`,
  ios: `
    const postMessage = (message) =>
      toShell(JSON.stringify(message)).then((answer) => answer && Capacitor.fromNative(JSON.parse(answer)))
    Object.defineProperty(window, 'webkit', { value: { messageHandlers: { bridge: { postMessage } } } })
    window.CapacitorNativeConfig = { httpEnabled: true }`,
}

/** What a shell runs in the page before all else. `plugins` holds the names of each plug-in's methods. */
export function startScript(system: System, url: string, plugins: Record<string, readonly string[]>): string {
  const headers = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: [
      { name: 'addListener' },
      { name: 'removeListener' },
      ...methods.map((method) => ({ name: method, rtype: 'promise' })),
    ],
  }))
  return `{
    const { fetch } = window
    const toShell = (body) => fetch('/shell', { method: 'POST', body }).then((answer) => answer.text())
    ${ways[system]}
    window.WEBVIEW_SERVER_URL = '${url}'
    window.Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(headers)} }
    ${bridge}
  }`
}
