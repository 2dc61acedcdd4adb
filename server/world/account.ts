import type { Medal } from '@/api/medal'
import type { PlusMembership } from '@/api/membership'
import type { CommunityCounts, HomeDisplayScheme, UserInfo } from '@/api/setting'
import type { CounselorTeam } from '@/api/team'
import { dayText, daysBefore } from './times'
import type { Counselor, User } from './users'
import type { World } from './world'

/** What the 我的 tab shows of a user, besides readings, chats and meters. */
export interface Account {
  /** 禾点 points, and those of them that end soon. */
  points: number
  pointsToEnd: number
  tags: UserInfo['usertag']
  medals: Medal[]
  membership: PlusMembership | null
  mayBuyMembership: boolean
  community: CommunityCounts
  /** Orders to do something about, coupons, and group buys that wait for others. */
  orders: { toDo: number; coupons: number; groupBuys: number }
  /** Counters by id, as high as they were when the user last looked. */
  seen: Map<number, number>
  /** The number of the identity card, empty while the patient has given none. */
  idCard: string
  /** A counselor's workload this month; undefined before the approval. */
  workload?: number
  homeScheme: HomeDisplayScheme
}

const silent: CommunityCounts = { followAuthor: 0, fan: 0, articlePraise: 0, articleBrowse: 0 }
const medalPicture = '/static/glucose/doctor_patient_detail_standard_green.png'
const tag = (tag_name: string, tag_theme_color: string) => ({ tag_name, tag_theme_color })

export function buildAccount(user: User, world: World): Account {
  const random = world.random('account', user.id)
  const isNew = user.role === '3' ? !user.diabetesType : user.review.state !== 2
  const blank: Account = {
    points: 20,
    pointsToEnd: 0,
    tags: [],
    medals: [],
    membership: null,
    mayBuyMembership: user.role === '3',
    community: silent,
    orders: { toDo: 0, coupons: 2, groupBuys: 0 },
    seen: new Map(),
    idCard: '',
    homeScheme: '0',
  }
  if (isNew)
    return user.role === '3'
      ? blank
      : { ...blank, tags: [tag('资料审核中', '#F2A01A')], orders: { ...blank.orders, coupons: 0 } }

  const busy: Account = {
    ...blank,
    points: random.whole(200, 3000),
    medals: [{ id: 1, title: '坚持记录', img: medalPicture }],
    community: {
      followAuthor: random.whole(2, 30),
      fan: random.whole(0, 20),
      articlePraise: random.whole(0, 60),
      articleBrowse: random.whole(20, 200),
    },
    orders: { toDo: random.whole(1, 3), coupons: random.whole(1, 6), groupBuys: random.whole(0, 1) },
  }
  if (user.role === '1') {
    return {
      ...busy,
      tags: [tag('认证咨询师', '#3E86C9'), tag(user.position, '#5CB64E')],
      medals: [...busy.medals, { id: 2, title: '热心解答', img: medalPicture }],
      workload: 5 * world.users.patientsOf(user).length,
    }
  }
  const today = world.now()
  return {
    ...busy,
    pointsToEnd: 50,
    tags: [
      tag(user.diabetesType === '预防' ? '预防糖尿病' : `${user.diabetesType}糖尿病`, '#5CB64E'),
      tag('控糖达人', '#F2A01A'),
    ],
    membership: {
      UserMembershipNid: 8800 + user.id,
      MembershipTypeName: '年卡会员',
      IsExpired: false,
      MembershipStart: dayText(daysBefore(today, 100)),
      MembershipEnd: dayText(daysBefore(today, -265)),
    },
  }
}

/** The counselors of the first hospital work as a team, which its first one leads. */
export function teamOf(counselor: Counselor, { users }: World): CounselorTeam | null {
  const leader = users.sample('counselor')
  if (leader.role !== '1' || counselor.hospitalId !== leader.hospitalId) return null
  const { id, name, avatar, hospitalId, hospital } = counselor
  return {
    teamId: 501,
    teamName: '榕江控糖团队',
    teamDes: '内分泌科医生、护士和营养师一起陪您控糖。',
    teamCreateTime: '2023-06-01 09:00:00',
    teamImg: '',
    id,
    bbsId: id,
    name,
    headimg: avatar,
    hospitalId,
    hospitalName: hospital,
    isAdmin: counselor === leader,
  }
}
