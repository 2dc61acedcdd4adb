/*
 * Answers the message centre: a summary by class, the lists of notices, comments, praises and
 * letters, and the chat lists of patients and counselors. Notices, interactions and letters come
 * from the data module, chats from the hub. Reading a list also changes state, as it marks notices
 * as read or sets an unread counter to 0, so the summary is lower at the next request. The chat
 * lists leave the unread marks as they are.
 */
import { consultantChatEndpoints, patientChatEndpoints, type ChatSession } from '@/api/chat'
import { notify, type MessageClassSummary, type NotificationClass } from '@/api/notify'
import { bbsuserId, sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { assistantId, type Chat, chatsOf } from '../hub/chats'
import { timeText } from '../world/times'
import type { User } from '../world/users'
import { interactionsOf, lettersOf, noticesOf } from './data'

/** Conversations, notices, and what others have done in the community. */
export default function notifications({ main, newApi, world }: LocalServers) {
  // Keeps the order of noticesOf, newest first, which is why the first element serves as the
  // latest below.
  const ofKind = (user: User, kind: NotificationClass) => noticesOf(user).filter((notice) => notice.kind === kind)

  main.on(notify.MessageClassIndex, (_, user) => {
    const latest = (kind: NotificationClass) => ofKind(user, kind)[0]
    const unread = (kind: NotificationClass) => ofKind(user, kind).filter(({ isRead }) => !isRead).length
    const { comments, praises, letters } = interactionsOf(user).unread
    // Kinds 4, 5 and 6 fill the system, trade and traffic fields. A kind without notices gives 0
    // and empty texts.
    const summary: MessageClassSummary = {
      DuoLinCount: comments + praises + letters,
      SysCount: unread(4),
      TradeOrderCount: unread(5),
      TrafficOrderCount: unread(6),
      SysInfo: latest(4)?.Message ?? '',
      SysAddTime: latest(4)?.PDate ?? '',
      TradeInfo: latest(5)?.Message ?? '',
      TradeAddTime: latest(5)?.PDate ?? '',
      trafficInfo: latest(6)?.Message ?? '',
      TrafficAddTime: latest(6)?.PDate ?? '',
    }
    return { Table1: [summary] }
  })
  main.on(notify.SysMessageList, ({ classId, pageIndex, pageSize }, user) => {
    const notices = ofKind(user, classId)
    // Marks the whole class, not just the page asked for, so opening the first page clears the
    // count.
    for (const notice of notices) notice.isRead = true
    return pageOf(notices, pageIndex, pageSize)
  })

  main.on(notify.MessageClass, (_, user) => {
    const { unread } = interactionsOf(user)
    return (
      [
        [1, '评论', unread.comments, 'comment'],
        [2, '点赞', unread.praises, 'praise'],
        [3, '私信', unread.letters, 'letter'],
      ] as const
    ).map(([ID, Title, NotReadCount, picture]) => ({
      ID,
      Title,
      NotReadCount,
      Img: `/local/files/app/img/notify/${picture}.png`,
    }))
  })
  main.on(notify.GetMessageList, ({ classId }, user) => {
    const { comments, praises, unread } = interactionsOf(user)
    // Class 1 is the comments, as in the list of classes above; another class is answered with the
    // praises. Only the counter changes, and the messages stay.
    unread[classId === 1 ? 'comments' : 'praises'] = 0
    return classId === 1 ? comments : praises
  })

  // Letters in both directions between the two, still oldest first. The other id comes from a
  // request or from a letter, hence sameId instead of a strict comparison.
  const lettersWith = (user: User, other: unknown) =>
    lettersOf(world).filter(
      ({ from, to }) =>
        (from === user.id && sameId(to, other as never)) || (to === user.id && sameId(from, other as never)),
    )
  main.on(notify.GetUserLetter, (_, user) => {
    // The set names each partner once, however many letters there are, in the order of their first
    // letter.
    const partners = new Set(
      lettersOf(world).flatMap(({ from, to }) => (from === user.id ? [to] : to === user.id ? [from] : [])),
    )
    return [...partners].map((id) => ({
      UserId: id,
      Photo: world.users.get(id)?.avatar ?? '',
      Username: world.users.get(id)?.name ?? '',
      LatestTime: lettersWith(user, id).at(-1)?.at ?? '',
    }))
  })
  main.on(notify.GetUserMessageList, ({ toUserId }, user) => {
    // One counter covers the letters from everybody, so opening a single conversation clears it.
    interactionsOf(user).unread.letters = 0
    return lettersWith(user, toUserId).map(({ from, text, at }) => ({
      UserId: from,
      Userheadimg: user.avatar,
      toUserIdheadimg: world.users.get(toUserId)?.avatar ?? '',
      Info: text,
      AddTime: at,
    }))
  })
  main.on(notify.AddUserMessage, ({ toUserId, content }, user) => {
    const to = world.users.get(toUserId) ?? refuse(refusalCode.refused, '用户不存在')
    // Appending keeps the letters oldest first, on which the latest time in GetUserLetter relies.
    lettersOf(world).push({ from: user.id, to: to.id, text: content, at: timeText(world.now()) })
  })

  // Describes a chat from the side of one user. A group gives its own id and name; otherwise they
  // are those of the other member. A chat without messages gets no LastMessage at all, since
  // spreading undefined adds nothing.
  function sessionOf(user: User, chat: Chat): ChatSession {
    const peer = world.users.get(chat.members.find((id) => id !== user.id))
    const last = chat.messages.at(-1)
    return {
      ChatNid: chat.group?.id ?? peer?.id ?? 0,
      SenderType: chat.group ? 2 : 1,
      SenderId: chat.group ? bbsuserId(chat.group.id) : (peer?.id ?? bbsuserId(0)),
      SenderName: chat.group?.name ?? peer?.name ?? '',
      SenderImg: chat.group ? '' : (peer?.avatar ?? ''),
      UnreadMessage: chat.unreadBy.has(user.id),
      ...(last && {
        LastMessage: {
          SendUserName: last.FromUserName ?? '',
          SendContent: last.Content ?? '',
          SendDate: last.CreateTime,
        },
      }),
    }
  }
  /** Conversations with people, the latest first. The one with the assistant is not among them. */
  const sessionsOf = (user: User, holds: (chat: Chat) => unknown) =>
    chatsOf(world)
      .all.filter(({ members }) => members.includes(user.id) && !members.includes(assistantId))
      .filter(holds)
      .sort((one, other) =>
        (other.messages.at(-1)?.CreateTime ?? '').localeCompare(one.messages.at(-1)?.CreateTime ?? ''),
      )
      .map((chat) => sessionOf(user, chat))

  const hasBegun = ({ messages }: Chat) => messages.length
  newApi.patients.onGet(patientChatEndpoints.getChatList, (_, patient) => sessionsOf(patient, hasBegun))
  newApi.counselors.onGet(consultantChatEndpoints.getChatList, (_, counselor) => sessionsOf(counselor, hasBegun))
  newApi.counselors.onGet(consultantChatEndpoints.getPatientChatList, ({ patbbsid }, counselor) => {
    const patient = patientFor(counselor, { BbsuserId: patbbsid })
    // Must come before the list is made.
    chatsOf(world).between(counselor.id, patient.id) // starts a missing one, so that it is listed
    // Does not ask for hasBegun, so a chat started just now is listed though it is empty. Groups
    // about the patient are included as well.
    return sessionsOf(
      counselor,
      ({ members, group }) => members.includes(patient.id) || group?.patientId === patient.id,
    )
  })
}
