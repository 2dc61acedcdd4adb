import { ref } from 'vue'
import { type ChatSession, roleChatEndpoints } from '@/api/chat'
import { isPrivate } from '@/api/chatRules'
import { type MessageClassSummary, notify } from '@/api/notify'
import { getChannelIsHuawei } from '@/common/channel'
import type { ChatMessage } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { type BbsuserId, sameId } from '@/common/ids'
import { getNew, post } from '@/common/request'
import { getAccount, getItem, isLogin, setUserItem } from '@/common/storage'
import { renewChatBadge } from '@/mixin/chatBadge'
import { useOwner } from '@/mixin/useOwner'
import { onShow, useScreen } from '@/platform/page'

const nothingNew: MessageClassSummary = {
  DuoLinCount: 0,
  SysCount: 0,
  TradeOrderCount: 0,
  TrafficOrderCount: 0,
  SysInfo: '',
  SysAddTime: '',
  TradeInfo: '',
  TradeAddTime: '',
  trafficInfo: '',
  TrafficAddTime: '',
}

/** Keeps how many conversations there were last time. */
const chatCountKey = 'message_chats'

/** The user's conversations and what is new among the notices, looked up each time the tab is seen. */
export function useMessageTab() {
  const screen = useScreen()
  const chatDataList = ref<ChatSession[]>([])
  /** Keeps the place of so many rows until the first answer, so that the notices below do not move under the finger. */
  const awaitedChats = ref(Number(getItem(chatCountKey)) || 0)
  /** The latest load has failed. Conversations loaded before stay on the screen. */
  const haveChatsFailed = ref(false)
  const MesClassData = ref(nothingNew)
  /** Installations from Huawei's store have no conversations. Until the store is known they stay hidden. */
  const isHuawei = ref(true)
  let newest = 0
  /** Counts new messages and read chats. A list that was loading meanwhile may miss them, so it loads again. */
  let news = 0

  getChannelIsHuawei().then((is) => (isHuawei.value = !!is), console.warn)

  onShow(() => {
    refresh()
    void renewChatBadge()
  })
  onEvent('hubConnected', () => screen.isOnTop() && refresh()) // without the hub no new messages were heard of
  // This may come after the return from the chat, when the list has already loaded.
  onEvent('chatRead', ({ SenderId, SenderType }) => {
    const isRead = (chat: ChatSession) => chat.SenderType === SenderType && sameId(chat.SenderId, SenderId as BbsuserId)
    for (const chat of chatDataList.value) if (isRead(chat)) chat.UnreadMessage = false
    news++
  })

  function refresh(): void {
    if (!isLogin()) return
    loadChats().catch(console.warn)
    loadSummary().catch(console.warn)
  }

  async function loadChats(): Promise<void> {
    const [mine, account, newsBefore] = [++newest, getAccount(), news]
    const isWanted = () => mine === newest && account === getAccount()
    try {
      const chats = await getNew(roleChatEndpoints().getChatList)
      if (!isWanted()) return
      chatDataList.value = chats
      awaitedChats.value = 0
      haveChatsFailed.value = false
      setUserItem(chatCountKey, isHuawei.value ? 0 : chats.length)
      if (news !== newsBefore) await loadChats()
    } catch (error) {
      if (isWanted()) haveChatsFailed.value = true
      throw error
    }
  }

  async function loadSummary(): Promise<void> {
    const account = getAccount()
    const [summary] = (await post(notify.MessageClassIndex)).Table1
    if (summary && account === getAccount()) MesClassData.value = summary
  }

  onEvent('receiveEvent', (message: ChatMessage) => {
    const { FromUserId, FromUserName = '', Content = '', CreateTime } = message
    const known = chatDataList.value.find(
      ({ SenderType, SenderId }) => SenderType === 1 && isPrivate(message) && sameId(SenderId, FromUserId),
    )
    if (!known) return void (screen.isOnTop() && loadChats().catch(console.warn))
    news++
    known.UnreadMessage = true
    known.LastMessage = { SendUserName: FromUserName, SendContent: Content, SendDate: CreateTime }
  })
  const owner = useOwner({
    leave: forget,
    enter() {
      forget()
      if (screen.isOnTop()) refresh()
    },
    hasFailed: () => false, // a guest has no messages
  })

  function forget(): void {
    owner.change()
    newest++
    chatDataList.value = []
    awaitedChats.value = 0
    haveChatsFailed.value = false
    MesClassData.value = nothingNew
  }

  /** An opened list counts as read until the server has counted again. */
  function markRead(count: 'TradeOrderCount' | 'TrafficOrderCount' | 'SysCount'): void {
    MesClassData.value = { ...MesClassData.value, [count]: 0 }
  }

  return { chatDataList, awaitedChats, haveChatsFailed, MesClassData, isHuawei, refresh, markRead }
}
