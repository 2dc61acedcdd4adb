/*
 * Exercises the live endpoints through the app's own request function. One test covers who may
 * broadcast into a room; the other follows the stream as a player would, from the room's path to
 * the playlist and on to the pieces.
 */
import { expect, it } from 'vitest'
import { liveEndpoints } from '@/api/live'
import { sameId } from '@/common/ids'
import { post } from '@/common/request'
import { useLocalServers } from '../../testing/localServers'

const servers = useLocalServers()

it('lets only the owner of a room broadcast into it', async () => {
  servers.signIn('counselor')
  const rooms = await post(liveEndpoints.RoomList, { pageIndex: 1, pageSize: 10 })
  const own = rooms.find(({ UserID }) => sameId(UserID, servers.world.users.sample('counselor').userNumber))
  // Without a room of their own the ID would be 0, which no room has, and the call would be
  // refused.
  expect((await post(liveEndpoints.Push, { ID: own?.ID ?? 0 })).Path).toMatch(/^rtmp:/)
  // Room 8101 is not marked as the sample counselor's own, so its owner is the lecturer.
  await expect(post(liveEndpoints.Push, { ID: 8101 })).rejects.toThrow()
})

it('broadcasts the sample film without an end', async () => {
  servers.signIn('patient')
  const { Path } = await post(liveEndpoints.RoomDetail, { id: 8101 })
  // Names in the playlist are relative, so they are resolved against the playlist's own address.
  const fetched = async (address: string) => servers.fetch(new Request(new URL(address, Path)))
  const list = await (await fetched(Path)).text()
  const pieces = list.match(/\d+\.m4s/g) ?? []
  expect(pieces).toHaveLength(6)
  const times = await Promise.all(
    pieces.map(async (piece) => {
      const bytes = Buffer.from(await (await fetched(piece)).arrayBuffer())
      // Four bytes of box name and four of version and flags precede the 64-bit time.
      return Number(bytes.readBigUInt64BE(bytes.indexOf('tfdt') + 8))
    }),
  )
  // Pieces 0 to 5 at 4 seconds each, in milliseconds.
  expect(times).toEqual([0, 4000, 8000, 12_000, 16_000, 20_000])
  expect((await fetched('head.mp4')).headers.get('content-type')).toBe('video/mp4')
})
