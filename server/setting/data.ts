import type { CommunityCounts, HomeDisplayScheme, UserInfo } from '@/api/setting'
import { perOwner } from '../world/collections'
import { isApproved, isNew, type User } from '../world/users'

/** What the 我的 tab shows of a user, besides what other subjects know. */
interface Account {
  community: CommunityCounts
  /** Counters by id, as high as they were when the user last looked. */
  seen: Map<number, number>
  /** A counselor's workload this month; undefined before the approval. */
  workload?: number
  homeScheme: HomeDisplayScheme
}

const tag = (tag_name: string, tag_theme_color: string) => ({ tag_name, tag_theme_color })

export const accountOf = perOwner((user: User, world): Account => {
  const isDoctor = user.role === '1'
  const blank: Account = {
    community: { followAuthor: 0, fan: 0, articlePraise: 0, articleBrowse: 0 },
    seen: new Map(),
    homeScheme: '0',
  }
  if (isNew(user)) return blank

  const random = world.random('account', user.id)
  const busy: Account = {
    ...blank,
    community: {
      followAuthor: random.whole(2, 30),
      fan: random.whole(0, 20),
      articlePraise: random.whole(0, 60),
      articleBrowse: random.whole(20, 200),
    },
  }
  return isDoctor ? { ...busy, workload: 5 * world.users.patientsOf(user).length } : busy
})

/** What stands below the user's name: a counselor's changes with the review. */
export function tagsOf(user: User): UserInfo['usertag'] {
  if (user.role === '1') {
    return isApproved(user)
      ? [tag('认证咨询师', '#3E86C9'), tag(user.position, '#5CB64E')]
      : [tag('资料审核中', '#F2A01A')]
  }
  const { diabetesType: kind } = user
  const kindTag = kind && tag(kind === '预防' ? '预防糖尿病' : `${kind}糖尿病`, '#5CB64E')
  return [...(kindTag ? [kindTag] : []), ...(isNew(user) ? [] : [tag('控糖达人', '#F2A01A')])]
}
