import { nativeShell } from './shell'

/** The address of a page that may be shown, or undefined for what is no page: scripts, data, the phone's files. */
export function webPageUrl(text = ''): URL | undefined {
  try {
    const url = new URL(text, location.href)
    if (originOf(url) === originOf(location)) return phoneFile.test(decodeURIComponent(url.pathname)) ? undefined : url
    return /^https?:$/.test(url.protocol) ? url : undefined
  } catch {
    return undefined
  }
}

/** So a native shell serves the phone's files, and those that its other apps offer, as if they were pages of the app. */
const phoneFile = /_capacitor_/

/** As messages name it. An address itself tells none in an iPhone's app, whose pages have a scheme of their own. */
const originOf = ({ protocol, host }: { protocol: string; host: string }): string => `${protocol}//${host}`

/** The origin of a page that may be shown. */
export function pageOrigin(address?: string): string | undefined {
  const url = webPageUrl(address)
  return url && originOf(url)
}

/** Whether there is a web view besides the app's own, for pages of others. A browser has windows for them. */
export const hasOwnWebView = (): boolean => !!nativeShell()?.PluginHeaders?.some(({ name }) => name === 'InAppBrowser')

/**
 * Shows a page in a web view of its own, under its address, from where it cannot reach the app. Ends when the user has
 * closed it; the signal closes it, too.
 */
export async function showInOwnWebView(url: string, signal: AbortSignal): Promise<void> {
  const { DefaultWebViewOptions, InAppBrowser } = await import('@capacitor/inappbrowser')
  if (signal.aborted) return
  const close = () => void InAppBrowser.close().catch(() => undefined) // the user was faster
  let end = (): void => {}
  const closed = new Promise<void>((resolve) => (end = resolve))
  const listening = await InAppBrowser.addListener('browserClosed', end)
  signal.addEventListener('abort', close)
  try {
    const options = { ...DefaultWebViewOptions, closeButtonText: '关闭', clearCache: false, clearSessionCache: false }
    await InAppBrowser.openInWebView({ url, options })
    await closed
  } finally {
    signal.removeEventListener('abort', close)
    await listening.remove()
  }
}
