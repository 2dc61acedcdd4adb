/*
 * Lists the private chats of a counselor with patients, newest first, and lets the counselor
 * remove one from the list. Removing deletes no messages: it notes how long the chat was, and the
 * list leaves the chat out while its length is still the same.
 */
import { notify } from '@/api/notify'
import { numeric } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { type Chat, chatsOf, unreadCount } from '../hub/chats'
import { perOwner } from '../world/collections'
import type { Counselor } from '../world/users'

/**
 * The conversations that a counselor has removed from the list, each with its length then. New messages bring it back.
 */
const removedOf = perOwner((_: Counselor) => new Map<Chat, number>())

/** The patients with whom a counselor has talked. */
export default function contacts({ main, world }: LocalServers) {
  main.counselors.onGet(notify.GetDoctorChatContactList, ({ pageIndex, pageSize }, counselor) => {
    const contacts = chatsOf(world).all.flatMap((chat) => {
      const peer = world.users.get(chat.members.find((id) => id !== counselor.id))
      const last = chat.messages.at(-1)
      const isListed = !chat.group && chat.members.includes(counselor.id) && peer?.role === '3'
      // A chat removed at 5 messages stays hidden while it has 5 and is listed again with the
      // sixth. An empty chat is never listed.
      if (!isListed || !last || removedOf(counselor).get(chat) === chat.messages.length) return []
      return {
        ToUserId: peer.id,
        ToUserName: peer.name,
        ToUserRemark: '',
        HeadImage: peer.avatar,
        Content: last.Content ?? '',
        Type: last.Type,
        LastTime: last.CreateTime,
        UnreadCount: unreadCount([chat], counselor),
      }
    })
    // Sorted before paging, so that the first page holds the newest of all contacts.
    contacts.sort((one, other) => other.LastTime.localeCompare(one.LastTime))
    return pageOf(contacts, pageIndex, pageSize)
  })
  main.counselors.on(notify.DeleteDoctorChatContact, ({ bbsUserId }, counselor) => {
    const chat = chatsOf(world).between(counselor.id, numeric(bbsUserId))
    // The map is keyed by the chat object itself, so this must be the object that the list walks
    // through. Removing it again overwrites the earlier length.
    removedOf(counselor).set(chat, chat.messages.length)
  })
}
