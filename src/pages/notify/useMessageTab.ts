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

/** How many conversations there were last time. */
const chatCountKey = 'message_chats'

/** The user's conversations and what is new among the notices, looked up each time the tab is seen. */
export function useMessageTab() {
  const screen = useScreen()
  const chatDataList = ref<ChatSession[]>([])
  /** So many rows keep their place until the first answer; the notices below do not move under the finger then. */
  const awaitedChats = ref(Number(getItem(chatCountKey)) || 0)
  /** What was looked up before stays. */
  const haveChatsFailed = ref(false)
  const MesClassData = ref(nothingNew)
  /** One app store lets patients and counselors not talk; until the channel is known the conversations stay hidden. */
  const isHuawei = ref(true)
  let newest = 0
  /** Counts what has been heard of the conversations; an answer that was on its way then may not know of it. */
  let news = 0

  getChannelIsHuawei().then((is) => (isHuawei.value = !!is), console.warn)

  onShow(() => {
    refresh()
    void renewChatBadge()
  })
  onEvent('hubConnected', () => screen.isOnTop() && refresh()) // nobody told this phone meanwhile
  // A chat that was left at once may be marked as read only now.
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

  /** What is opened counts as read until the server has counted anew. */
  function markRead(count: 'TradeOrderCount' | 'TrafficOrderCount' | 'SysCount'): void {
    MesClassData.value = { ...MesClassData.value, [count]: 0 }
  }

  return { chatDataList, awaitedChats, haveChatsFailed, MesClassData, isHuawei, refresh, markRead }
}
