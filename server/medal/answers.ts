/*
 * Answers the calls for medals: the user's own, won or still to win, and those of a counselor
 * named by id. Looking up somebody else's goes through one check that accepts counselors alone.
 */
import { medal as medalEndpoints } from '@/api/medal'
import { bbsuserId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { medalsOf, medalWallOf } from './data'

export default function medal({ newApi, world }: LocalServers) {
  /** Anybody may see a counselor's medals. Patients see only their own. */
  const counselor = (id: string) => {
    const user = world.users.get(bbsuserId(id))
    return user?.role === '1' ? user : refuse(refusalCode.refused, '该咨询师不存在')
  }

  newApi.onGet(medalEndpoints.getYearMedal, (_, user) => medalsOf(user))
  newApi.onGet(medalEndpoints.getUserMedalWall, (_, user) => medalWallOf(user))
  newApi.onGet(medalEndpoints.getMedalWall, ({ bbsid }) => medalsOf(counselor(bbsid)))
  newApi.onGet(medalEndpoints.getMedalInfo, ({ id, bbsid }, user) => {
    // A bbsid of 0, or one that is no number, means the user's own medals.
    const owner = Number(bbsid) ? counselor(bbsid) : user
    // Searches the whole wall, so a medal not yet won can be opened too.
    return medalWallOf(owner).find((one) => one.id === Number(id)) ?? refuse(refusalCode.refused, '该勋章不存在')
  })
}
