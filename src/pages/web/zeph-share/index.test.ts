import { beforeEach, expect, it, vi } from 'vitest'
import { pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { topScreen } from '@/platform/screens'
import * as webPages from '@/platform/webPages'
import { eventually, openApp, servers } from '../../../../testing/app'

const frame = () => document.querySelector('iframe')
const origin = new URL(location.href).origin
const page = `${origin}/local/files/app/img/tips.json`

const open = (query: { url?: string; color?: string }) => openApp(pageUrl('/pages/web/zeph-share/index', query))

function post(data: unknown, from = origin, source: unknown = frame()?.contentWindow) {
  dispatchEvent(Object.assign(new Event('message'), { data, origin: from, source }))
  return pause()
}
const toPage = (url: unknown) => ({ action: 'topage', topage: { url } })

/** The test browser loads no frames and complains about each. */
beforeEach(() => {
  vi.spyOn(process.stderr, 'write').mockReturnValue(true)
})

it.each([
  ['#F2A01A', '#F2A01A'],
  [undefined, '#5CB64E'],
])('has white text on a title bar of colour %s', async (color, background) => {
  await open({ url: page, color })
  expect(topScreen()?.titleBar).toEqual({ color: '#ffffff', background })
  expect(frame()?.src).toBe(page)
})

it('follows a page of the same site to another one, and nobody else', async () => {
  await open({ url: page })
  for (const message of [
    undefined,
    null,
    'topage',
    [],
    {},
    { ...toPage('x'), action: 'close' },
    toPage(undefined),
    toPage({}),
  ])
    await post(message)
  await post(toPage(`${origin}/stolen`), 'https://elsewhere.example')
  await post(toPage(`${origin}/stolen`), 'null')
  await post(toPage(`${origin}/stolen`), origin, window)
  expect(frame()?.src).toBe(page)
  await post([toPage(`${page}?2`), toPage('ignored')])
  expect(frame()?.src).toBe(`${page}?2`)
  await post(toPage(`${page}?3`))
  expect(frame()?.src).toBe(`${page}?3`)
})

it('tells that a page cannot be reached, and tries again', async () => {
  servers.faults.next('/app/img/tips.json', { offline: true, times: 2 })
  const app = await open({ url: page })
  await app.sees('加载失败')
  servers.faults.clear()
  await app.tap('重试')
  await eventually(() => expect(frame()?.src).toBe(page))
})

const strange = 'https://user:pass@news.example:8443/a?b'

it('says whose page it is where that is not the company, and offers it outside the app', async () => {
  const app = await open({ url: strange })
  await app.sees('news.example:8443')
  expect(frame()).toBeNull()
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(null)
  await app.tap('在新窗口打开')
  expect(openWindow).toHaveBeenCalledWith(strange, '_blank', 'noopener')
  expect((await open({ url: page })).text()).not.toContain('在新窗口打开')
})

it('in a native shell shows strangers in a web view of their own and closes with it', async () => {
  vi.spyOn(webPages, 'hasOwnWebView').mockReturnValue(true)
  let end = () => {}
  const show = vi
    .spyOn(webPages, 'showInOwnWebView')
    .mockRejectedValueOnce(new Error('no activity'))
    .mockReturnValue(new Promise((resolve) => (end = resolve)))
  const app = await open({ url: strange })
  await app.tap('重试')
  expect(frame()).toBeNull()
  expect(show).toHaveBeenCalledTimes(2)
  expect(show).toHaveBeenLastCalledWith(strange, expect.any(AbortSignal))
  end()
  await eventually(() => expect(app.screen()).not.toBe('pages/web/zeph-share/index'))
})

it.each(['javascript:parent.stolen=1', 'data:text/html,x', 'file:///etc/hosts'])('does not open %s', async (url) => {
  const app = await open({ url })
  await app.sees('加载失败')
  expect(frame()).toBeNull()
})

it('stays empty without an address', async () => {
  const app = await open({})
  expect([frame(), app.text()]).toEqual([null, ''])
})
