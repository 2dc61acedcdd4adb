import type { LocalServers } from '../core/localServers'
import { createTeam, lowerTeamsOf } from './data'

/** The team of the sample counselor has five hundred members more, most of them in one team below it. */
export function largeTeam({ world }: LocalServers) {
  const { hospitalId, hospital, province, city } = world.users.sample('counselor')
  const add = (count: number, name: string) =>
    Array.from({ length: count }, (_, index) =>
      world.users.addCounselor({ name: `${name}${index + 1}`, hospitalId, hospital, province, city }),
    )
  for (const [index, count] of [420, 60, 20].entries()) {
    const members = add(count, `${'甲乙丙'.charAt(index)}组医生`)
    const [leader] = members
    if (leader)
      lowerTeamsOf(world).push(
        createTeam({ id: 521 + index, name: `社区${index + 1}组`, leader, members: () => members }),
      )
  }
}
