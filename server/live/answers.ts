/*
 * Serves the live lessons: the list and details of rooms, their comments, the address to broadcast
 * to, and counselors' requests for a lesson. Rooms come from data.ts and comments from the hub,
 * while the film is cut up by broadcast.ts and served here under a local path. Handlers that take
 * a room's id go through one lookup, which refuses unknown rooms.
 */
import { liveEndpoints } from '@/api/live'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { refusalCode, refuse } from '../core/refuse'
import { liveRoomsOf } from '../hub/liveRooms'
import { perOwner } from '../world/collections'
import type { Counselor } from '../world/users'
import { filmHead, piece, playlist } from './broadcast'
import { findLiveRoom, liveRoomsIn } from './data'

/** The lessons for which counselors have asked. */
export const reservationsOf = perOwner((_: Counselor): { title: string; liveat: string }[] => [])

export default function live({ main, newApi, app, world }: LocalServers) {
  newApi.counselors.on(liveEndpoints.createLiveReservation, ({ title, liveat }, counselor) => {
    if (!title.trim()) refuse(refusalCode.refused, '请输入直播主题')
    if (!/^\d{4}-\d{1,2}-\d{1,2}$/.test(liveat)) refuse(refusalCode.refused, '请选择直播时间')
    reservationsOf(counselor).push({ title, liveat })
  })

  // Since refuse throws, callers can use the result without a check for undefined.
  const room = (id: number | string) => findLiveRoom(world, id) ?? refuse(refusalCode.refused, '直播间不存在')

  main.anyone.on(liveEndpoints.RoomList, ({ pageIndex, pageSize }) => pageOf(liveRoomsIn(world), pageIndex, pageSize))
  main.anyone.on(liveEndpoints.RoomDetail, ({ id }) => room(id))
  main.anyone.on(liveEndpoints.RoomComment, ({ id, pageSize }) =>
    liveRoomsOf(world)
      .room(Number(room(id).ID))
      .comments.slice(0, pageSize),
  )
  main.counselors.on(liveEndpoints.Push, ({ ID }, counselor) => {
    // The room is looked up first, so an unknown ID is refused as missing before ownership is
    // compared.
    if (!sameId(room(ID).UserID, counselor.userNumber)) refuse(refusalCode.refused, '只能直播自己的课程')
    return { Path: `rtmp://push.example/live/${ID}` }
  })

  // The film that every lesson on air shows.
  const startedAt = world.now().getTime()
  // The id in the path is not read: every room streams the same film, timed from when these
  // answers were set up.
  app.get('/local/live/:id/:file', ({ req, body, notFound }) => {
    const file = req.param('file')
    // For "12.m4s" the number is "12"; for other names it stays undefined.
    const [, number] = /^(\d+)\.m4s$/.exec(file) ?? []
    // The playlist moves with the clock: ten seconds after the start it offers pieces 2 to 7.
    if (file === 'stream.m3u8')
      return body(playlist((world.now().getTime() - startedAt) / 1000), 200, {
        'Content-Type': 'application/vnd.apple.mpegurl',
      })
    // The number is still text here, so piece "0" counts as present.
    if (file !== 'head.mp4' && !number) return notFound()
    return body(number ? piece(Number(number)) : filmHead, 200, { 'Content-Type': 'video/mp4' })
  })
}
