import { beforeEach, expect, it, vi } from 'vitest'
import { pageUrl } from '@/platform/navigation'
import { topScreen } from '@/platform/screens'
import { eventually, openApp, servers } from '../../../../testing/app'

const frame = () => document.querySelector('iframe')
const origin = new URL(location.href).origin
const page = `${origin}/local/files/app/img/tips.json`

const open = (query: { url?: string; color?: string }) => openApp(pageUrl('/pages/web/zeph-share/index', query))

function post(data: unknown, from = origin, source: unknown = frame()?.contentWindow) {
  dispatchEvent(Object.assign(new Event('message'), { data, origin: from, source }))
  return new Promise((resolve) => setTimeout(resolve))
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

it.each(['javascript:parent.stolen=1', 'data:text/html,x', 'file:///etc/hosts'])('does not open %s', async (url) => {
  const app = await open({ url })
  await app.sees('加载失败')
  expect(frame()).toBeNull()
})

it('stays empty without an address', async () => {
  const app = await open({})
  expect([frame(), app.text()]).toEqual([null, ''])
})
