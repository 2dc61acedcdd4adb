import type { LocalServers } from '../core/localServers'
import { liveRoomsOf } from '../hub/liveRooms'
import { isNew } from '../world/users'

/** The lesson to which the home tab leads. */
const id = 8101
const minuteMs = 60_000

const roomOf = ({ world }: LocalServers) => liveRoomsOf(world).room(id)

/** A thousand comments in the next minute. */
export function busyLiveRoom(servers: LocalServers) {
  const viewers = servers.world.users.all.filter((user) => !isNew(user)).slice(0, 40)
  let count = 0
  const timer = setInterval(() => {
    const viewer = viewers[count % viewers.length]
    if (viewer) roomOf(servers).say(viewer, `第${++count}条：${'讲得真好。'.repeat(1 + (count % 5))}`)
    if (count === 1000) clearInterval(timer)
  }, minuteMs / 1000)
  timer.unref()
}

/** The sample patient may no longer comment. */
export function liveRoomBansPatient(servers: LocalServers) {
  roomOf(servers).ban(servers.world.users.sample('patient'), true)
}

export function liveBroadcastEnds(servers: LocalServers) {
  roomOf(servers).endBroadcast()
}

export function liveRoomIsCut(servers: LocalServers) {
  roomOf(servers).cut()
}
