/*
 * Checks the life of a page in the second web view and which addresses count as web pages. The
 * plugin is mocked: `tellClosed` plays its `browserClosed` event, which ends a shown page, and
 * `remove` shows whether the listener was taken off.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { pageOrigin, showInOwnWebView } from './webPages'

const browser = vi.hoisted(() => ({ addListener: vi.fn(), openInWebView: vi.fn(), close: vi.fn() }))
vi.mock('@capacitor/inappbrowser', () => ({ InAppBrowser: browser, DefaultWebViewOptions: { showURL: true } }))

const remove = vi.fn()
let tellClosed: () => void
beforeEach(() => {
  vi.resetAllMocks()
  browser.addListener.mockImplementation(async (_, listener: () => void) => {
    tellClosed = listener
    return { remove }
  })
  // `close` needs a promise even here, because the code calls `catch` on its result.
  browser.close.mockResolvedValue(undefined)
})

it('ends when the user closes the page, and closes it with the screen', async () => {
  const screen = new AbortController()
  const ended = vi.fn()
  const shown = showInOwnWebView('http://news.example/', screen.signal).then(ended)
  // The import and the registration come first, so an abort before this point would not test an
  // open page.
  await vi.waitFor(() => expect(browser.openInWebView).toHaveBeenCalledOnce())
  expect(browser.openInWebView.mock.lastCall).toMatchObject([
    { url: 'https://news.example/', options: { showURL: true } },
  ])
  screen.abort()
  // The abort asks the plugin to close the page at once, but the promise waits for the event that
  // it has closed.
  expect([browser.close.mock.calls.length, ended.mock.calls.length]).toEqual([1, 0])
  tellClosed()
  await shown
  expect(remove).toHaveBeenCalledOnce()
})

it('opens nothing for a screen that has gone, and tells of a page that does not open', async () => {
  await showInOwnWebView('https://news.example/', AbortSignal.abort())
  expect(browser.openInWebView).not.toHaveBeenCalled()
  browser.openInWebView.mockRejectedValue(new Error('no activity'))
  await expect(showInOwnWebView('https://news.example/', new AbortController().signal)).rejects.toThrow('no activity')
  expect(remove).toHaveBeenCalledOnce()
})

// The user name and the standard port 443 are not part of an origin. `%5F` is an underscore, so
// paths are compared decoded. `%C4%E3` is not UTF-8 and cannot be decoded, which must not matter
// on a foreign host.
it.each([
  ['https://user@news.example:443/a', 'https://news.example'],
  ['/static/html/privacy.html', location.origin],
  ['javascript:alert(1)', undefined],
  ['data:text/html,x', undefined],
  ['file:///etc/hosts', undefined],
  ['/_capacitor_content_/other.app/page.html', undefined],
  ['/%5Fcapacitor_file_/storage/emulated/0/Download/page.html', undefined],
  ['https://news.example/%C4%E3', 'https://news.example'],
])('the origin of %s is %s', (address, origin) => {
  expect(pageOrigin(address)).toBe(origin)
})
