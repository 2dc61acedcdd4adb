/*
 * Taps the same lesson as a counselor and as a patient. The counselor stays on the community
 * screen while a plugin is told to start the broadcast; the patient gets to the page for watching,
 * and on return finds the lesson marked as ended.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { liveRoomsOf } from '../../../../server/hub/liveRooms'
import { eventually, openApp, servers } from '../../../../testing/app'
import { liveEndpoints } from '@/api/live'
import { providePlugin } from '@/platform/plugins'

const lesson = '胰岛素注射手把手'

it.each(['counselor', 'patient'] as const)('leads a %s to where the lesson is given or watched', async (as) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (iPhone)') // it asks for the camera itself
  const startLive = vi.fn()
  onTestFinished(providePlugin('Orvo-QnLive', { startLive }))
  const app = await openApp('/pages/community/community-main/community-main', { as })
  await app.tap('直播')
  await app.tap(lesson)
  if (as === 'patient') {
    await eventually(() => expect(app.screen()).toBe('pages/community/live-info/live-info'))
    expect(servers.sentTo(liveEndpoints.Push)).toEqual([])

    // The number of pieces is one more than the number of marks, so a rise by 1 means exactly one
    // more ended lesson.
    const ended = () => document.body.textContent.split('直播已结束').length
    const before = ended()
    liveRoomsOf(servers.world).room(8102).endBroadcast()
    vi.setSystemTime(Date.now() + 120_000)
    await app.tap('返回')
    return eventually(() => expect(ended()).toBe(before + 1))
  }
  await eventually(() => expect(startLive).toHaveBeenCalledOnce())
  expect(startLive.mock.calls[0]?.[0]).toEqual({
    PushUrl: 'rtmp://push.example/live/8102',
    LiveRoomName: lesson,
    LiveRoomID: '8102',
    UserId: String(servers.world.users.sample('counselor').userNumber),
    ScreenOrientation: '0',
  })
  expect(app.screen()).toBe('pages/community/community-main/community-main')
})
