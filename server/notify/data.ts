/*
 * Builds what the message centre shows: notices, interactions with a user's articles, and letters.
 * Each user starts with a made-up set of notices, to which noticesOf adds those that follow from
 * chats and orders whenever it is called. Interactions are derived from the community's articles
 * and letters, with unread counters that the endpoints later lower. Times are texts that sort like
 * the times themselves, so ordering is done by comparing strings.
 */
import type { InteractionMessage, NotificationClass, OrderNotice, SystemMessage } from '@/api/notify'
import { type BbsuserId, bbsuserId, type Numeric } from '@/common/ids'
import { communityOf, type StoredArticle } from '../community/data'
import { chatsOf } from '../hub/chats'
import { messageType } from '../hub/messageType'
import { ordersOf } from '../shopOrder/data'
import type { Order } from '../shopOrder/order'
import { streakPrizes } from '../sign/data'
import { perOwner, perWorld } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { isNew, type User, worldOf } from '../world/users'

/**
 * The kind and the read mark decide in which list and count a notice appears.
 */
interface Notice extends SystemMessage {
  kind: NotificationClass
  isRead: boolean
}

/**
 * Takes the number from the prizes themselves, so the text cannot differ from what signing in
 * gives.
 */
const signNews = `连续签到有奖励<br/>签满七天还能再得${streakPrizes[7]}禾点。`
const news = [
  '糖友您好<br/>本周六上午十点，营养师刘芳在线讲解三餐怎么搭配，记得来听。',
  signNews,
  '<p>血糖仪固件已更新</p><p>联网后会自动完成，无需操作。</p>',
  '该查糖化血红蛋白了吗<br/>建议每三个月到医院查一次，并把结果记在“检查检验”里。',
  '测血糖少疼一点<br/>采血前用温水洗手，扎在手指两侧。',
  '换季提醒<br/>天气变化时血糖容易波动，请多测几次。',
  '商城发货时间<br/>每天16点前付款的订单，当天发货。',
  '检查您的试纸<br/>请留意开封日期，过期的试纸会测不准。',
]

/** The latest news on a counselor's home tab and in their notices. */
export const submitted = '您有1位患者提交了随访问卷'
const counselorNews = [
  `${submitted}<br/>请在患者的随访记录中查看。`,
  signNews,
  '本月工作量已更新<br/>可在“我的”中查看明细。',
  '患教直播可以预约了<br/>请至少提前一周提交申请。',
  '请留意危机值<br/>可在“危机提醒”中设置不打扰的时间。',
  '患教投稿征集中<br/>被采用的文章会计入工作量。',
]

/**
 * The starting notices, empty for a counselor without patients and for a new patient. The same
 * objects must come back each time, as reading a notice sets isRead on them.
 */
const sentNotices = perOwner((user: User, world): Notice[] => {
  if (user.role === '1' ? !world.users.patientsOf(user).length : isNew(user)) return []
  const told = user.role === '1' ? counselorNews : news
  // Dates lie five days apart, from 1 day ago for index 0 to 111 days ago for index 22. The texts
  // repeat when they run out: with 8 texts, index 8 uses the first again. Only the newest is
  // unread.
  return Array.from({ length: 23 }, (_, index) => ({
    kind: 4,
    ID: world.nextId(),
    Message: told[index % told.length] ?? '',
    PDate: timeText(daysBefore(world.now(), index * 5 + 1, 8, 42)),
    isRead: index > 0,
  }))
})

/** The latest first. A new test plan adds a notice, and so does an order that is paid or sent. */
export function noticesOf(user: User): Notice[] {
  const notices = sentNotices(user)
  // News is worked out again at each call, but an ID already in the list is skipped. This avoids
  // duplicates and keeps the isRead of the stored notice.
  for (const news of [planNewsOf(user) ?? [], ordersOf(user).flatMap(orderNewsOf)].flat())
    if (!notices.some(({ ID }) => ID === news.ID)) notices.push(news)
  // Sorts the stored array in place, newest first.
  return notices.sort((a, b) => b.PDate.localeCompare(a.PDate))
}

function planNewsOf(user: User): Notice | undefined {
  if (user.role !== '3') return undefined
  const world = worldOf(user)
  const counselor = world.users.counselorOf(user)
  // Looks for the private chat of the patient and their counselor. Without a counselor no chat
  // matches, and there is no news.
  const chat = chatsOf(world).all.find(
    ({ group, members }) => !group && counselor && [user, counselor].every(({ id }) => members.includes(id)),
  )
  // Only the latest plan counts. Its time is part of the ID, so a newer plan adds another notice
  // while the earlier one stays in the list.
  const plan = chat?.messages.findLast(({ Type }) => Type === messageType.glucoseProgramme)
  return (
    plan && {
      kind: 4,
      ID: `plan ${plan.CreateTime}`,
      Message: `${counselor?.name}更新了您的检测方案<br/>记得按时测血糖。`,
      PDate: plan.CreateTime,
      isRead: true, // the patient has read of it in the chat
    }
  )
}

function orderNewsOf({ id, buyer, lines, isPaid, createdAt, parcel }: Order): Notice[] {
  // The ID joins title and order id, so it is the same at each call, yet differs between the paid
  // and the sent notice of one order. News older than 36 hours starts as read: 24 hours ago is
  // unread, 48 hours ago is read.
  const news = (kind: NotificationClass, Title: string, at: Date): Notice => ({
    kind,
    ID: `${Title} ${id}`,
    Message: JSON.stringify({
      Title,
      ProName: lines[0]?.title ?? '',
      ProImg: lines[0]?.image ?? '',
      OrderID: id,
      SupplierCount: lines.length,
    } satisfies OrderNotice),
    PDate: timeText(at),
    isRead: worldOf(buyer).now().getTime() - at.getTime() > 36 * 3_600_000,
  })
  // An order can give both notices, one, or none.
  return [
    ...(isPaid ? [news(5, '您的订单已支付', createdAt)] : []),
    ...(parcel ? [news(6, '您的订单已发货', parcel.sentAt)] : []),
  ]
}

/** What others have done with the articles of this user, the latest first. */
export const interactionsOf = perOwner((user: User, world) => {
  const own = communityOf(world).articles.filter(({ author }) => author === user)
  // Gives a list of one or none, so that flatMap drops unknown users and what the author did with
  // their own article.
  const message = ({ cover, title, id }: StoredArticle, by: User | undefined, AddTime: string, Info = '') =>
    by && by !== user
      ? [{ Photo: by.avatar, Username: by.name, AddTime, Info, HeadImg: cover, Title: title, articleid: id }]
      : []
  // Keeps the 120 newest; sorting has to come before the cut.
  const latest = (messages: InteractionMessage[]) =>
    messages.sort((one, other) => other.AddTime.localeCompare(one.AddTime)).slice(0, 120)
  const comments = latest(
    own.flatMap((article) =>
      article.comments.flatMap(({ author, at, content }) => message(article, author, at, content)),
    ),
  )
  const praises = latest(
    own.flatMap((article) =>
      [...article.praisedBy].flatMap(([id, at]) => message(article, world.users.get(bbsuserId(id)), at)),
    ),
  )
  const letters = Number(lettersOf(world).some(({ to }) => to === user.id))
  // The counters start with at most 2 comments, all listed praises, and 1 if any letter was sent
  // to the user.
  return { comments, praises, unread: { comments: Math.min(2, comments.length), praises: praises.length, letters } }
})

interface Letter {
  from: Numeric<BbsuserId>
  to: Numeric<BbsuserId>
  text: string
  at: string
}

/** Letters between users of the community, oldest first. */
export const lettersOf = perWorld((world): Letter[] => {
  const patient = world.users.sample('patient')
  // The friend is another patient with a diabetes type; without one there are no letters.
  const friend = world.users.all.find((user) => user.role === '3' && user !== patient && user.diabetesType)
  if (!friend) return []
  const letter = (isOwn: boolean, text: string, days: number): Letter => ({
    from: isOwn ? patient.id : friend.id,
    to: isOwn ? friend.id : patient.id,
    text,
    at: timeText(daysBefore(world.now(), days, 19, 30)),
  })
  // From 3 days ago to yesterday: the order matters, as the last letter is taken for the latest.
  return [
    letter(false, '您好，看到您写的控糖早餐，荞麦面是什么牌子的？', 3),
    letter(true, '就是商城里的那种，煮八分钟。', 2),
    letter(false, '谢谢！我也买来试试。', 1),
  ]
})
