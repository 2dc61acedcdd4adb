import type { Medal } from '@/api/medal'
import type { ServerAction } from '@/common/serverAction'
import { perOwner } from '../world/collections'
import { dayText, daysBefore } from '../world/times'
import { isNew, type User } from '../world/users'

interface Kind {
  id: number
  title: string
  description: string
  /** How many days ago the medal was won; absent if nobody has won it yet. */
  daysAgo?: number
  script?: ServerAction
}

const kinds: Readonly<Record<User['role'], readonly Kind[]>> = {
  3: [
    {
      id: 1,
      title: '坚持记录',
      description: '连续30天记录血糖。每一次记录，都让咨询师更了解您。',
      daysAgo: 12,
      script: { kind: 'openPage', route: 'pages/glucose/glucose-detail/glucose-detail', query: {} },
    },
    { id: 2, title: '控糖达人', description: '一周血糖达标率超过80%。', daysAgo: 5 },
    { id: 3, title: '运动之星', description: '一个月运动20天以上。' },
  ],
  1: [
    { id: 11, title: '坚持陪伴', description: '连续30天查看患者血糖。', daysAgo: 40 },
    {
      id: 12,
      title: '热心解答',
      description: '累计回复患者留言100次。',
      daysAgo: 9,
      script: { kind: 'openPage', route: 'pages/doctor/patient/doctor-patient-list/doctor-patient-list', query: {} },
    },
    { id: 13, title: '直播讲师', description: '完成第一次直播患教。' },
    { id: 14, title: '科普作者', description: '投稿的文章被平台采用。' },
  ],
}

/** All medals that the user can win, with the day on which they were won. */
export const medalWallOf = perOwner((user: User, world): Medal[] =>
  kinds[user.role].map(({ id, title, description, daysAgo, script }) => {
    const haveDate = daysAgo === undefined || isNew(user) ? '' : dayText(daysBefore(world.now(), daysAgo))
    return {
      id,
      title,
      description,
      img: `/local/files/app/img/medal/${haveDate ? id : `${id}_off`}.png`,
      haveDate,
      script: haveDate && script ? JSON.stringify(script) : '',
    }
  }),
)

/** Only the medals that the user has won. */
export const medalsOf = (user: User): Medal[] => medalWallOf(user).filter(({ haveDate }) => haveDate)
