import type { ChatSender } from '@/api/chat'
import { chatGroup, type GroupChatSummary } from '@/api/chatGroup'
import { isOfGroup, isPrivate } from '@/api/chatRules'
import { notify, type PatientContact } from '@/api/notify'
import type { ChatMessage } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { type BbsuserId, sameId } from '@/common/ids'
import { get, getNew, post } from '@/common/request'
import { type PagedRows, usePagedRows } from '@/components/common/list/usePagedRows'

const size = 20

interface Conversation {
  Content: string
  LastTime: string
  UnreadCount: number
}

function take(row: Conversation, { Content = '', CreateTime }: ChatMessage): void {
  row.Content = Content
  row.UnreadCount++
  if (CreateTime) row.LastTime = CreateTime
}

/** When a chat was read, its row shows no unread messages. */
function useReadMark<Row extends Conversation>(
  list: PagedRows<Row>,
  isOf: (row: Row, sender: ChatSender) => boolean,
): void {
  onEvent('chatRead', (sender) => {
    for (const row of list.rows) if (isOf(row, sender)) row.UnreadCount = 0
    list.update((rows) => rows) // replaces an answer under way, which may still count them
  })
}

/** The patients with whom a counselor has talked. */
export function useContacts() {
  const contacts = usePagedRows<PatientContact>(
    ({ num }) => get(notify.GetDoctorChatContactList, { pageIndex: num, pageSize: size }),
    { key: 'ToUserId', size },
  )
  useReadMark(
    contacts,
    ({ ToUserId }, { SenderId, SenderType }) => SenderType === 1 && sameId(ToUserId, SenderId as BbsuserId),
  )

  onEvent('receiveEvent', (message) => {
    const row = isPrivate(message) && contacts.rows.find(({ ToUserId }) => sameId(ToUserId, message.FromUserId))
    if (row) take(row, message)
  })

  /** Removes the row at once. If the server fails to delete it, the list loads again. */
  function delData({ ToUserId }: PatientContact): void {
    contacts.update((rows) => rows.filter((row) => !sameId(row.ToUserId, ToUserId)))
    post(notify.DeleteDoctorChatContact, { bbsUserId: ToUserId }).catch((error: unknown) => {
      console.log('chat contact', error)
      contacts.reload()
    })
  }

  return { contacts, delData }
}

/** The user's chat groups. */
export function useGroupChats() {
  const groups = usePagedRows<GroupChatSummary>(
    ({ num }) => getNew(chatGroup.GetUserGroupLastMessage, { pageIndex: num, pageSize: size }),
    { key: 'GroupId', size },
  )
  useReadMark(
    groups,
    ({ GroupId }, { SenderId, SenderType }) => SenderType === 2 && String(GroupId) === String(SenderId),
  )

  onEvent('receiveEvent', (message) => {
    const row = groups.rows.find(({ GroupId }) => isOfGroup(message, GroupId))
    if (!row) return
    take(row, message)
    row.UserName = message.FromUserName ?? ''
  })
  return groups
}
