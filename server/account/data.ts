import type { UserInfo } from '@/api/account'
import { isApproved, isNew, type User } from '../world/users'

const tag = (tag_name: string, tag_theme_color: string) => ({ tag_name, tag_theme_color })

/** The labels below a user's name. A counselor's change once their application is approved. */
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
