import type { CommunityCounts } from '@/api/myCounts'
import { perOwner } from '../world/collections'
import { isNew, type User } from '../world/users'

/** What the 我的 tab counts, besides what other subjects know. */
interface Counts {
  community: CommunityCounts
  /** Counters by id, as high as they were when the user last looked. */
  seen: Map<number, number>
}

export const countsOf = perOwner((user: User, world): Counts => {
  const seen = new Map<number, number>()
  if (isNew(user)) return { seen, community: { followAuthor: 0, fan: 0, articlePraise: 0, articleBrowse: 0 } }

  const random = world.random('account', user.id)
  const community = {
    followAuthor: random.whole(2, 30),
    fan: random.whole(0, 20),
    articlePraise: random.whole(0, 60),
    articleBrowse: random.whole(20, 200),
  }
  return { seen, community }
})
