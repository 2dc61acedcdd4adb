import type { WebSocketRoute } from 'playwright-core'
import { expect, inject, it } from 'vitest'
import { useBrowser } from '../testing/browser'
import { addUrlParse } from '../testing/phone'

const test = useBrowser()

/** What the native view that broadcasts a lesson offers to the page in it. `told` keeps what the page has told it. */
const nativeView = () => {
  // Playwright sends this function to the page as source text, so it can use nothing declared
  // outside it.
  const told: unknown[] = []
  const postTo = (name: string) => ({ postMessage: (message: object) => told.push([name, message]) })
  // Both bridges exist at once. Which one the page speaks to shows in `told`: bare values come
  // from `android`, pairs of name and message from `webkit`.
  Object.assign(window, {
    told,
    android: {
      refreshRomPersonCount: (count: number) => told.push(count),
      closeZhibo: () => told.push('closed'),
    },
    webkit: { messageHandlers: { changePersonNum: postTo('changePersonNum'), closeLive: postTo('closeLive') } },
  })
}

/** The page as the native view loads it. `lines` are its connections to the local server. */
async function openPage(userAgent?: string) {
  const context = await test.browser.newContext({ userAgent })
  const page = await context.newPage()
  const lines: { line: WebSocketRoute; server: WebSocketRoute; sent: string[]; heard: string[] }[] = []
  // The clock, the scripts and the route must all be in place before `goto`, or the page would
  // start with real timers and an unwatched socket.
  await page.clock.install()
  await page.addInitScript(nativeView)
  await page.addInitScript(addUrlParse)
  await page.routeWebSocket(/\/local\/live$/, (line) => {
    const sent: string[] = []
    const heard: string[] = []
    const server = line.connectToServer()
    // A handler on either side ends Playwright's own forwarding in that direction, so each frame
    // has to be passed on by hand.
    line.onMessage((frame) => {
      sent.push(String(frame))
      server.send(frame)
    })
    server.onMessage((frame) => {
      heard.push(String(frame))
      line.send(frame)
    })
    lines.push({ line, server, sent, heard })
  })
  await page.goto(`${inject('appUrl')}static/live/live_chat.html`)
  await page.clock.pauseAt(Date.now() + 60_000) // from now on only the test lets time pass
  return {
    page,
    lines,
    // Speaks to the page over the newest connection as if it were the server. Such frames do not
    // appear in `heard`.
    hear: (Type: string, Data: unknown) => lines.at(-1)?.line.send(JSON.stringify({ Type, Data })),
    told: () => page.evaluate('told'),
    [Symbol.asyncDispose]: () => context.close(),
  }
}
const frame = (Type: string, Data: object) => `¤${JSON.stringify({ Type, Data })}¤`
const said = (text: string) => ({ UserName: '糖友', Comment: text, CommentTime: '2024-03-05 10:00:00', HeadImage: '' })

it('shows the latest comments to a broadcasting counselor, who stays in the room', async () => {
  await using view = await openPage()
  const { page, lines, hear } = view
  await page.evaluate(`startChat(8102, 1020001)`)
  await expect.poll(view.told).toEqual([1])

  hear(
    'Comment',
    Array.from({ length: 59 }, (_, index) => said(`第${index}条`)),
  )
  // This makes 60 comments, of which 50 stay: numbers 0 to 9 drop out and number 10 leads.
  // Entities are decoded once, so `&amp;lt;` ends as `&lt;`, and a raw tag stays text.
  hear('Comment', [said('&lt;b&gt;粥&lt;/b&gt;\n<img src=x onerror="told.push(0)">&amp;lt;')])
  const rows = page.getByRole('listitem')
  await expect.poll(() => rows.count()).toBe(50)
  expect(await rows.first().innerText()).toBe('糖友：第10条')
  expect(await rows.last().innerText()).toBe('糖友：<b>粥</b>\n<img src=x onerror="told.push(0)">&lt;')
  await page.clock.runFor(400)
  expect(await page.evaluate('comments.scrollHeight - comments.clientHeight - comments.scrollTop')).toBeLessThan(2)

  await page.clock.runFor(5_000)
  const login = frame('Login', { LiveId: 8102, UserId: 1020001, Version: '1.4.4', UserType: '1' })
  await expect.poll(() => lines[0]?.sent).toEqual([login, frame('Heart', { LiveId: 8102 })])
  // The reconnect must come later than 2 seconds after the close, but within 5.5.
  await lines[0]?.line.close()
  await page.clock.runFor(2_000)
  expect(lines).toHaveLength(1)
  await page.clock.runFor(3_500)
  await expect.poll(() => lines[1]?.sent).toEqual([login])

  hear('CloseStream', {})
  await expect.poll(view.told).toContain('closed')
  // After the stream has closed, 20 seconds bring neither a third connection nor another
  // heartbeat.
  await page.clock.runFor(20_000)
  expect([lines.length, lines[1]?.sent.length]).toEqual([2, 1])
})

it('leaves a line that has died without a word', async () => {
  await using view = await openPage()
  const { page, lines } = view
  await page.evaluate(`startChat(8102, 1020001)`)
  await expect.poll(view.told).toEqual([1])
  for (let beat = 1; beat <= 5; beat++) {
    await page.clock.runFor(5_000)
    // Waits for the real answer before the next 5 seconds pass; otherwise the page could see a
    // silence that is not there.
    await expect.poll(() => lines[0]?.heard.filter((frame) => frame.includes('Heart'))).toHaveLength(beat)
  }
  expect(lines).toHaveLength(1)
  // Replaces the forwarding handler: the connection stays open, but the page hears nothing more
  // from the server.
  lines[0]?.server.onMessage(() => {})
  await page.clock.runFor(21_000)
  await expect.poll(() => lines).toHaveLength(2)
})

it('speaks to the native view of an iPhone, and says why nobody is let in', async () => {
  await using view = await openPage('Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15')
  await view.page.evaluate(`startLiveingChat(8102, 5)`)
  await view.page.getByText('登录失败:请先登录').waitFor()
  view.hear('LiveUserCount', { Count: 12 })
  view.hear('CloseStream', {})
  // The exact list also shows that the refused login reported no count before these two messages.
  await expect.poll(view.told).toEqual([
    ['changePersonNum', { personNumber: 12 }],
    ['closeLive', { cmd: 'close' }],
  ])
})
