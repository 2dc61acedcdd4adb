/*
 * Drives the live comment socket over real WebSocket connections to the local hub and checks the
 * exact order of the frames that each viewer hears. Three viewers in two rooms show that
 * broadcasts stay within a room. The test also acts on the room object directly, through the same
 * world that the server uses.
 */
import { once } from 'node:events'
import { expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { useLocalServers } from '../../testing/localServers'
import { liveRoomsOf } from './liveRooms'
import { useLocalHub } from '../../testing/useLocalHub'

const servers = useLocalServers()
const hub = useLocalHub(servers)

/**
 * The listener is attached before the connection opens, so `heard` holds every frame in order of
 * arrival. `send` puts the mark at both ends, as the server demands.
 */
async function viewer() {
  const socket = new WebSocket(`${hub.origin}/local/live`)
  const heard: unknown[] = []
  socket.on('message', (data) => heard.push(JSON.parse(String(data))))
  await once(socket, 'open')
  return { socket, heard, send: (Type: string, Data: object) => socket.send(`¤${JSON.stringify({ Type, Data })}¤`) }
}
/**
 * A refusal text makes `Status` false; without one the reply reports success.
 */
const reply = (RequestType: string, Msg = '') => ({ Type: 'Reply', Data: { RequestType, Status: !Msg, Msg } })
const count = (Count: number) => ({ Type: 'LiveUserCount', Data: { Count } })

it('shares comments among the viewers of one room', async () => {
  const patient = servers.world.users.sample('patient')
  const counselor = servers.world.users.sample('counselor')
  const [first, owner, elsewhere] = [await viewer(), await viewer(), await viewer()]
  // Comes before the login and is therefore refused, although it names a room: only a login puts a
  // connection into one.
  first.send('Comment', { LiveId: 8, Comment: '早' })
  first.send('Login', { LiveId: 8, UserId: String(patient.id), Version: '3.5.0' })
  await vi.waitFor(() => expect(first.heard).toEqual([reply('Comment', '请先登录'), count(1), reply('Login')]))
  elsewhere.send('Login', { LiveId: 9, UserId: patient.id })
  // Gives the room as a string and the user by number. Both are converted and matched, so this
  // viewer joins room 8 and the count becomes 2.
  owner.send('Login', { LiveId: '8', UserId: String(counselor.userNumber), UserType: '1' })
  owner.send('Heart', { LiveId: '8' })
  await vi.waitFor(() => expect(owner.heard).toEqual([count(2), reply('Login'), reply('Heart')]))

  // Empties the arrays in place, because the listeners go on pushing into these same arrays.
  first.heard.length = owner.heard.length = 0
  first.send('Comment', { LiveId: 8, Comment: '讲得真好' })
  const comment = { UserName: '陈建国', Comment: '讲得真好', CommentTime: '2024-03-05 10:00:00', UserId: patient.id }
  await vi.waitFor(() => expect(first.heard).toMatchObject([{ Type: 'Comment', Data: [comment] }, reply('Comment')]))

  const room = liveRoomsOf(servers.world).room(8)
  room.ban(patient, true)
  first.send('Comment', { LiveId: 8, Comment: '还有吗' })
  await vi.waitFor(() =>
    expect(first.heard.slice(2)).toEqual([
      { Type: 'BanUser', Data: { IsBan: true } },
      reply('Comment', '您已被禁止发言'),
    ]),
  )
  // The refused comment was not stored.
  expect(room.comments).toMatchObject([comment])

  // Tells the viewers but leaves their connections open. The count of 1 comes from the patient's
  // own `Disconnect`.
  room.endBroadcast()
  first.send('Disconnect', { LiveId: 8 })
  await vi.waitFor(() => expect(owner.heard).toMatchObject([{ Type: 'Comment' }, { Type: 'CloseStream' }, count(1)]))
  // The same patient sits in room 9, yet hears nothing of the ban, the comments or the end in room
  // 8.
  expect(elsewhere.heard).toEqual([count(1), reply('Login')])
})

it('closes on what is no frame', async () => {
  const { socket } = await viewer()
  // Valid JSON, but without the marks around it.
  socket.send('{"Type":"Login","Data":{}}')
  await once(socket, 'close')
})
