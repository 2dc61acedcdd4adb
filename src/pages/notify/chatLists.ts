import { chatGroup, type GroupChatSummary } from '@/api/chatGroup'
import { isOfGroup, isPrivate } from '@/api/chatRules'
import { notify, type PatientContact } from '@/api/notify'
import type { ChatMessage } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { sameId } from '@/common/ids'
import { get, getNew, post } from '@/common/request'
import { usePagedRows } from '@/components/common/list/usePagedRows'
import { onShow } from '@/platform/page'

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

/** What the chat of an opened row has shown is read when the user comes back. */
function useReadMark(): (row: Conversation) => void {
  let opened: Conversation | undefined
  onShow(() => {
    if (opened) opened.UnreadCount = 0
    opened = undefined
  })
  return (row) => {
    row.UnreadCount = 0
    opened = row
  }
}

/** The patients with whom a counselor has talked. */
export function useContacts() {
  const contacts = usePagedRows<PatientContact>(
    ({ num }) => get(notify.GetDoctorChatContactList, { pageIndex: num, pageSize: size }),
    { key: 'ToUserId', size },
  )

  onEvent('receiveEvent', (message) => {
    const row = isPrivate(message) && contacts.rows.find(({ ToUserId }) => sameId(ToUserId, message.FromUserId))
    if (row) take(row, message)
  })

  /** The row goes at once; the list shows what the server has when it has not taken it. */
  function delData({ ToUserId }: PatientContact): void {
    contacts.update((rows) => rows.filter((row) => !sameId(row.ToUserId, ToUserId)))
    post(notify.DeleteDoctorChatContact, { bbsUserId: ToUserId }).catch((error: unknown) => {
      console.log('chat contact', error)
      contacts.reload()
    })
  }

  return { contacts, delData, readData: useReadMark() }
}

/** The user's chat groups. */
export function useGroupChats() {
  const groups = usePagedRows<GroupChatSummary>(
    ({ num }) => getNew(chatGroup.GetUserGroupLastMessage, { pageIndex: num, pageSize: size }),
    { key: 'GroupId', size },
  )

  onEvent('receiveEvent', (message) => {
    const row = groups.rows.find(({ GroupId }) => isOfGroup(message, GroupId))
    if (!row) return
    take(row, message)
    row.UserName = message.FromUserName ?? ''
  })
  return { groups, readData: useReadMark() }
}
