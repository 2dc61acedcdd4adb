import { refuse } from '../core/refuse'
import { perWorld } from '../world/collections'
import { type User, worldOf } from '../world/users'
import type { World } from '../world/world'
import { findGroupActivity, shopOf } from './catalogue'

/** Buyers of one group buy who wait for each other. */
export interface Group {
  id: number
  activityId: number
  end: Date
  members: User[]
}

/** The first ones were opened by other patients. */
export const groupsOf = perWorld((world): Group[] => {
  const others = world.users.patients().filter((user) => user !== world.users.sample('patient') && user.phone)
  let next = 0
  return shopOf(world).groupActivities.flatMap(({ id: activityId, open }) =>
    open.map(([members, minutes], index) => ({
      id: 10 * activityId + index + 1,
      activityId,
      end: new Date(world.now().getTime() + minutes * 60_000),
      members: Array.from({ length: members }, () => others[next++ % others.length] as User),
    })),
  )
})

export const sizeOf = (world: World, { activityId }: Group): number => findGroupActivity(world, activityId)?.size ?? 0

export const isWaiting = (world: World, group: Group): boolean =>
  world.now() < group.end && group.members.length < sizeOf(world, group)

/**
 * Puts a buyer into a group once their order is paid. Group 0 opens a new one for a day. Refuses a group that is
 * complete (9999) or over (8888). `checkGroup` refuses the same groups when the order is made, without joining.
 */
export function joinGroup(user: User, activityId: number, groupFoundId: number | string): Group {
  const world = worldOf(user)
  const group = checkGroup(user, activityId, groupFoundId)
  if (group) {
    group.members.push(user)
    return group
  }
  const end = new Date(world.now().getTime() + 24 * 3_600_000)
  const opened = { id: world.nextId(), activityId, end, members: [user] }
  groupsOf(world).push(opened)
  return opened
}

export function checkGroup(user: User, activityId: number, groupFoundId: number | string): Group | undefined {
  if (!Number(groupFoundId)) return undefined
  const world = worldOf(user)
  const group = groupsOf(world).find((group) => group.id === Number(groupFoundId) && group.activityId === activityId)
  if (!group || group.members.length >= sizeOf(world, group)) refuse(9999, '这个拼单已完成')
  if (world.now() >= group.end) refuse(8888, '这个拼单已过期')
  if (group.members.includes(user)) refuse(9998, '您已经参加了这个拼单')
  return group
}
