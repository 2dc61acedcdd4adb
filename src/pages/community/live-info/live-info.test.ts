/*
 * Plays a viewer in a live room against a local hub, with the server's side of the room at hand.
 * The tests cut lines, swallow messages, delay requests or move the clock, and then compare what
 * the page shows with what the room has. Most turn on one question: whether a comment without an
 * answer has arrived. The page can settle it only by connecting again and reading the room's
 * comments, and until then it must neither offer the text again nor lose it.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { liveRoomsOf } from '../../../../server/hub/liveRooms'
import { findLiveRoom } from '../../../../server/live/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { useLocalHub } from '../../../../testing/useLocalHub'
import { comeBack } from '../../../../testing/wakeAt'
import { liveEndpoints } from '@/api/live'
import { envConfig } from '@/common/envConfig'
import { notices } from '@/platform/dialogs'
import { pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'

const hub = useLocalHub(servers)
const [onAir, announced, ended] = [8101, 8103, 8104]
/**
 * Looked up on each call, so a test always gets the room of the current world.
 */
const room = () => liveRoomsOf(servers.world).room(onAir)
const patient = () => servers.world.users.sample('patient')

/** Connects a lost line again at once, without the usual pause. */
async function returnToApp() {
  await pause(50) // the app notices the loss a little later than the room
  comeBack()
}

// Points the page to the hub before it opens a connection.
beforeEach(() => {
  Object.assign(envConfig, { websocketUrl: `${hub.origin}/local/live` })
})

/**
 * Without a user in the second argument the page opens for a guest. The room need not be on air,
 * so this does not wait for a line.
 */
async function openRoom(ID = onAir, user: { as?: 'patient' } = { as: 'patient' }) {
  const app = await openApp(pageUrl('/pages/community/live-info/live-info', { ID }), user)
  await app.sees('简介')
  return {
    ...app,
    // Submits the form itself, which works even while its button is disabled. Repeated sending
    // therefore has to be stopped by the page, not by the button.
    async send() {
      document.querySelector('form')?.requestSubmit()
      await nextTick()
    },
    field: () => document.querySelector<HTMLInputElement>('form input'),
    isSending: () => document.querySelector<HTMLButtonElement>('form button')?.disabled,
  }
}

async function enterRoom() {
  const app = await openRoom()
  // Without this wait a test could cut or ban before the room knows its viewer.
  await eventually(() => expect(room().viewers.size).toBe(1))
  return app
}

it('shows a comment once, when the server gives it to all, and keeps a refused one', async () => {
  const app = await enterRoom()
  await app.type('评论', ' ')
  await app.send()
  await app.type('评论', '<b>讲得真好</b>')
  await app.send()
  expect(app.isSending()).toBe(true)
  // A second submission during the first must do nothing; the text is expected once below.
  await app.send()
  await eventually(() => expect(app.field()?.value).toBe(''))
  // Two pieces mean that the text occurs once. It is found with its tags, so they are shown as
  // text and not as markup.
  expect(app.text().split('<b>讲得真好</b>')).toHaveLength(2)
  expect(
    room()
      .comments.filter(({ UserId }) => UserId === patient().id)
      .at(-1)?.Comment,
  ).toBe('<b>讲得真好</b>')

  // Changes the server's list without telling the viewer, so the page learns of it only through
  // the refusal. `ban` below does tell, and the field shows it at once.
  room().banned.add(patient())
  await app.type('评论', '还有吗')
  await app.send()
  await eventually(() => expect(app.toasts).toContain('您已被禁止发言'))
  expect([app.field()?.value, app.isSending()]).toEqual(['还有吗', false])
  room().ban(patient(), true)
  await eventually(() => expect(app.field()?.placeholder).toBe('您已被禁止发言'))
})

it('offers a comment again once it is known that it has not arrived, and brings what was said meanwhile', async () => {
  const app = await enterRoom()
  // The room loses this one comment and the line with it; later calls reach the real method.
  vi.spyOn(room(), 'say').mockImplementationOnce(() => room().cut())
  await app.type('评论', '请问粥能喝吗')
  await app.send()
  await eventually(async () => {
    await app.send()
    expect(app.toasts).toEqual(['连接异常'])
  })

  // Said while the viewer has no line, so these can come only with the comments that are fetched
  // after the return.
  room().say(patient(), '断线时说的话')
  room().say(patient(), '血糖&lt;3.9怎么办')
  // Holds the fetched comments back long enough to see the state between: connected again, but the
  // text not yet free to send.
  servers.faults.next(liveEndpoints.RoomComment, { delayMs: 300 })
  await returnToApp()
  await eventually(() => expect(room().viewers.size).toBe(1))
  expect([app.field()?.value, app.isSending()]).toEqual(['请问粥能喝吗', true])
  await app.sees('断线时说的话')
  // The room holds the sign in escaped form, and the page has to show it as the plain character.
  await app.sees('血糖<3.9怎么办')
  await eventually(() => expect(app.isSending()).toBe(false))
  await app.send()
  await eventually(() => expect(app.field()?.value).toBe(''))
})

it('does not offer a comment again that has arrived without its answer, and keeps what is typed meanwhile', async () => {
  const app = await enterRoom()
  const say = room().say.bind(room())
  vi.spyOn(room(), 'say').mockImplementationOnce((user, text) => {
    room().cut()
    // With no viewers left, the comment is stored but sent to nobody, which is how its answer gets
    // lost.
    room().viewers.clear()
    say(user, text)
  })
  await app.type('评论', '请问粥能喝吗')
  await app.send()
  await eventually(() => expect(room().viewers.size).toBe(0))
  await returnToApp()
  await eventually(() => expect(app.isSending()).toBe(false))
  expect(app.field()?.value).toBe('')
  expect(app.text()).toContain('请问粥能喝吗')

  await app.type('评论', '老师')
  await app.send()
  await app.type('评论', '老师，面条呢')
  await eventually(() => expect(app.isSending()).toBe(false))
  // The field is emptied after a comment only if it still holds that comment; here the user has
  // typed on.
  expect(app.field()?.value).toBe('老师，面条呢')
})

it('does not take what its viewer had said before, in the same words, for a comment that was lost', async () => {
  room().say(patient(), '老师好')
  Object.assign(room().comments.at(-1) ?? {}, { CommentTime: '2024-03-05 07:00:00' })
  // The first fetch fails, so the old comment is unknown to the page when the same words are sent.
  // It turns up only after the return, when it could be mistaken for the lost one.
  servers.faults.next(liveEndpoints.RoomComment, { offline: true })
  const app = await enterRoom()
  vi.spyOn(room(), 'say').mockImplementationOnce(() => room().cut())
  await app.type('评论', '老师好')
  await app.send()
  await eventually(() => expect(room().viewers.size).toBe(0))
  await returnToApp()
  await app.sees('07:00:00')
  await eventually(() => expect(app.isSending()).toBe(false))
  expect(app.field()?.value).toBe('老师好')
})

it('lets viewers speak while the earlier comments are still on their way', async () => {
  servers.faults.next(liveEndpoints.RoomComment, { delayMs: 1_000 })
  const app = await enterRoom()
  await app.type('评论', '请问粥能喝吗')
  await app.send()
  await eventually(() => expect(app.field()?.value).toBe(''))
  expect(app.text()).not.toContain('大家好')
  await app.sees('大家好')
  // The comment is shown before the earlier ones come in; adding them must not show it a second
  // time.
  expect(app.text().split('请问粥能喝吗 ')).toHaveLength(2)
})

it('lets a guest watch, and asks for a login only once they say something', async () => {
  const app = await openRoom(onAir, {})
  await app.type('评论', '粥能喝吗')
  await eventually(async () => {
    await app.send()
    expect(app.screen()).toBe('pages/login/login/login')
  })
  expect(app.toasts).not.toContain('请先登录')
})

it('misses nothing that was said before the first line stood', async () => {
  // The first attempt to connect fails, while the earlier comments still load. What is said next
  // has no line to travel on and must be fetched once one stands.
  servers.faults.next('/connect', { offline: true })
  const app = await openRoom()
  await app.sees('老师好')
  room().say(patient(), '连上之前说的话')
  await returnToApp()
  await app.sees('连上之前说的话')
})

it('connects anew when its viewer returns, without the heartbeat of broadcasters', async () => {
  const app = await enterRoom()
  const send = vi.spyOn(WebSocket.prototype, 'send')
  const [line] = room().viewers
  comeBack()
  // One viewer, but not the old line: it has been replaced and has not stayed beside the new one.
  await eventually(() => expect([room().viewers.size, room().viewers.has(line!)]).toEqual([1, false]))
  // The spy was set after entering, so it sees only what follows the return: one login and nothing
  // else.
  expect(send.mock.calls.map(([frame]) => /"Type":"(\w+)"/.exec(String(frame))?.[1])).toEqual(['Login'])
  room().say(patient(), '回来以后说的话')
  await app.sees('回来以后说的话')
})

it('connects anew where a comment gets no answer, though others can be heard', async () => {
  const app = await enterRoom()
  const [line] = room().viewers
  await app.type('评论', '请问粥能喝吗')
  // Faked only after entering, so the page's timer for the answer, started by the submission,
  // obeys the test.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  // Swallows the frame with the comment; the line itself stays up.
  vi.spyOn(WebSocket.prototype, 'send').mockImplementationOnce(() => {})
  await app.send()
  room().say(servers.world.users.sample('counselor'), '大家好')
  // `setImmediate` stays real and lets the other person's comment come in while the clock stands
  // still. It shows that the line works, but it must not count as the answer.
  while (!app.text().includes('大家好')) await new Promise(setImmediate)
  vi.advanceTimersByTime(5_000)
  vi.useRealTimers()
  await eventually(() => expect([room().viewers.size, room().viewers.has(line!)]).toEqual([1, false]))
  await eventually(() => expect([app.field()?.value, app.isSending()]).toEqual(['请问粥能喝吗', false]))
})

it('begins for whoever has come too early', async () => {
  // The page asks for the room again every 30 seconds until the broadcast is on.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const app = await openRoom(announced)
  await app.sees('明天 19:30 开播')
  // The failed second request must neither end the asking nor show a message.
  servers.faults.next(liveEndpoints.RoomDetail, { offline: true })
  vi.advanceTimersByTime(30_000)
  await eventually(() => expect(servers.sentTo(liveEndpoints.RoomDetail)).toHaveLength(2))
  Object.assign(findLiveRoom(servers.world, announced) ?? {}, { State: 1, Stream: 'PLAY' })
  vi.advanceTimersByTime(30_000)
  await eventually(() => expect(app.field()?.placeholder).toBe('说点什么'))
  vi.advanceTimersByTime(90_000)
  // One request on opening, one that failed, one that found the room on air; another 90 seconds
  // add none.
  expect(servers.sentTo(liveEndpoints.RoomDetail)).toHaveLength(3)
  expect(app.toasts).toEqual([])
})

it('takes no more comments once the broadcast has ended', async () => {
  const app = await enterRoom()
  room().endBroadcast()
  await app.sees('直播结束啦，我们下期再见！')
  await app.tap('确定')
  room().cut()
  await eventually(() => expect(room().viewers.size).toBe(0))
  await returnToApp()
  await eventually(() => expect(room().viewers.size).toBe(1))
  // Ends the broadcast a second time on the new line. The farewell was already confirmed and must
  // not appear again.
  room().endBroadcast()
  await app.sees('大家好')
  expect([app.field(), app.text()]).toEqual([null, expect.not.stringContaining('下期再见')])
})

it.each([
  ['Mozilla/5.0 (iPhone)', 1],
  ['Mozilla/5.0 (Linux; Android 14)', 0],
])('leaves the room on %s with a word or without, and nothing of it stays', async (phone, farewells) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(phone)
  const app = await enterRoom()
  const send = vi.spyOn(WebSocket.prototype, 'send')
  await app.tap('返回')
  await eventually(() => expect(room().viewers.size).toBe(0))
  await eventually(() => expect(notices.loading).toBeUndefined())
  // An iPhone says goodbye with one message, Android closes without any; with 0 the expected list
  // is empty.
  expect(send.mock.calls.map(String)).toEqual(
    Array(farewells).fill(`¤{"Type":"Disconnect","Data":{"LiveId":${onAir}}}¤`),
  )

  const again = await enterRoom()
  // With the line already gone there is nothing to wait for, so leaving shows no loading notice.
  room().cut()
  await eventually(() => expect(room().viewers.size).toBe(0))
  await again.tap('返回')
  expect(notices.loading).toBeUndefined()
})

it('begins anew where the picture stands still for long, unless the viewer has stopped it or nothing more comes', async () => {
  const app = await enterRoom()
  const player = () => document.querySelector('.live-player video')
  // Sends the events to the current video, lets ten seconds pass and tells whether another element
  // has taken its place. The clock is faked for that stretch only.
  async function beginsAnewAfter(...events: string[]): Promise<boolean> {
    const before = player()
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    for (const event of events) before?.dispatchEvent(new Event(event))
    vi.advanceTimersByTime(10_000)
    vi.useRealTimers()
    await nextTick()
    return player() !== before
  }
  expect(await beginsAnewAfter('waiting', 'playing')).toBe(false)
  expect(await beginsAnewAfter('waiting', 'pause')).toBe(false)
  // The old element is kept, because it can no longer be found on the page once it is replaced.
  const [load, still] = [vi.spyOn(HTMLMediaElement.prototype, 'load'), player()]
  expect(await beginsAnewAfter('waiting')).toBe(true)
  expect([still?.hasAttribute('src'), load.mock.contexts]).toEqual([false, [still]]) // else it would go on fetching
  room().endBroadcast()
  await app.sees('下期再见')
  expect(await beginsAnewAfter('error')).toBe(false)
})

it('does not keep who leaves on a dead line', async () => {
  const app = await enterRoom()
  // The line never reports its end, so the page has to stop waiting by itself.
  const close = vi.spyOn(WebSocket.prototype, 'close').mockImplementation(() => {})
  await app.tap('返回')
  await eventually(() => expect(notices.loading).toBe('正在退出..'))
  await eventually(() => expect(notices.loading).toBeUndefined())
  // The real method is restored and the room drops the line, so it does not outlive the test.
  close.mockRestore()
  room().cut()
})

it.each([
  [ended, 1],
  [announced, 0],
])('has no line to room %s, which is not on air', async (id, commentRequests) => {
  const connect = vi.spyOn(globalThis, 'WebSocket')
  const app = await openRoom(id)
  await eventually(() => expect(servers.sentTo(liveEndpoints.RoomComment)).toHaveLength(commentRequests))
  // An expected count of 0 is met at once, so this leaves time for a late request or connection to
  // show.
  await pause(50)
  expect([app.field(), connect.mock.calls]).toEqual([null, []])
})
