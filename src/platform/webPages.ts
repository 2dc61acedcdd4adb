import { nativeShell } from './shell'

/** Gives the address if it is that of a web page, and undefined for scripts, data and the phone's files. */
export function webPageUrl(text = ''): URL | undefined {
  try {
    const url = new URL(text, location.href)
    if (originOf(url) === originOf(location)) return phoneFile.test(decodeURIComponent(url.pathname)) ? undefined : url
    return /^https?:$/.test(url.protocol) ? url : undefined
  } catch {
    return undefined
  }
}

/** Under such paths a native shell serves files of the phone and of its other apps, as if they belonged to the app. */
const phoneFile = /_capacitor_/

/** Written as the `origin` of messages is. `URL.origin` is "null" for an iPhone's app, whose pages have their own scheme. */
const originOf = ({ protocol, host }: { protocol: string; host: string }): string => `${protocol}//${host}`

export function pageOrigin(address?: string): string | undefined {
  const url = webPageUrl(address)
  return url && originOf(url)
}

/** Whether the shell can show foreign pages in a second web view. A browser opens them in a window. */
export const hasOwnWebView = (): boolean => !!nativeShell()?.PluginHeaders?.some(({ name }) => name === 'InAppBrowser')

/**
 * Shows a page in a second web view, with its address, where it cannot reach the app. Ends when the user or the signal has
 * closed it.
 */
export async function showInOwnWebView(url: string, signal: AbortSignal): Promise<void> {
  const { DefaultWebViewOptions, InAppBrowser } = await import('@capacitor/inappbrowser')
  if (signal.aborted) return
  const close = () => void InAppBrowser.close().catch(() => undefined) // the user has closed it already
  let end = (): void => {}
  const closed = new Promise<void>((resolve) => (end = resolve))
  const listening = await InAppBrowser.addListener('browserClosed', end)
  signal.addEventListener('abort', close)
  try {
    const options = { ...DefaultWebViewOptions, closeButtonText: '关闭', clearCache: false, clearSessionCache: false }
    // Phones refuse pages without encryption, and most servers behind older links have it by now.
    await InAppBrowser.openInWebView({ url: url.replace(/^http:/, 'https:'), options })
    await closed
  } finally {
    signal.removeEventListener('abort', close)
    await listening.remove()
  }
}
