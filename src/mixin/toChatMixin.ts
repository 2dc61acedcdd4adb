import { type BoundConsultant, chatEndpoints } from '@/api/chat'
import { chatGroup, type ChatKind } from '@/api/chatGroup'
import { checkLoginAndBindDoctor } from '@/common/loginUtil'
import { getNew, postNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { openPage, pageUrl } from '@/platform/navigation'

/** What was asked for, or why it cannot be had. */
type Outcome<Value> = [error: null, value: Value] | [error: unknown, value: null]

/** Opens the chat with a counselor. None of the operations fails; where something is missing, no chat opens. */
export const useToChat = () => ({
  _toChatMessage,
  _toChatMessagePrivate,
  _toChatMessagePrivateByDocbbsId,
  _getConsultantInfo,
  _getChatTypeInfo,
  _getChatGorupId,
})

/** The chat with the bound counselor: a private one, or the group chat when the server runs it as such. */
async function _toChatMessage(): Promise<void> {
  const consultant = await guardedConsultant()
  if (!consultant) return
  const patientId = getbbsUserId()
  const [, kind] = await _getChatTypeInfo(patientId, consultant.bbsId)
  if (kind === 1) openPrivateChat(consultant.bbsId, consultant.name)
  if (kind !== 2) return
  const [, groupId] = await _getChatGorupId(patientId)
  if (groupId) openPage(pageUrl('/pages/chat/chat-group/chat-group', { id: groupId, SenderId: groupId, SenderType: 2 }))
}

/** The private chat with the bound counselor, whatever else there is. */
async function _toChatMessagePrivate(): Promise<void> {
  const consultant = await guardedConsultant()
  if (consultant) openPrivateChat(consultant.bbsId, consultant.name)
}

function _toChatMessagePrivateByDocbbsId({ docbbsid, docName }: { docbbsid: number | string; docName: string }): void {
  openPrivateChat(docbbsid, docName)
}

function _getConsultantInfo(): Promise<Outcome<BoundConsultant>> {
  return outcome(getNew(chatEndpoints.getBindConsultantInfo))
}

function _getChatTypeInfo(patientId: number | string, counselorId: number | string): Promise<Outcome<ChatKind>> {
  return outcome(getNew(chatGroup.getChatType, { patbbsid: Number(patientId), docbbsid: Number(counselorId) }))
}

async function _getChatGorupId(patientId: number | string): Promise<Outcome<number>> {
  const [error, groups] = await outcome(postNew(chatGroup.GetChatGorupByUserId, [Number(patientId)]))
  if (!groups && error) return [error, null]
  const id = groups?.[0]
  if (id) return [null, id]
  toast.show('群信息获取失败')
  return ['群信息获取失败', null]
}

async function guardedConsultant(): Promise<BoundConsultant | null> {
  const isBound = await new Promise<boolean>((resolve) => {
    checkLoginAndBindDoctor({ success: () => resolve(true), fail: () => resolve(false) })
  })
  if (!isBound) {
    console.log('绑定失败')
    return null
  }
  const [, consultant] = await _getConsultantInfo()
  return consultant
}

function openPrivateChat(counselorId: number | string, toUserName: string): void {
  openPage(
    pageUrl('/pages/chat/chat-detail/chat-detail', {
      toUserName,
      toUserId: counselorId,
      SenderId: counselorId,
      SenderType: 1,
    }),
  )
}

function outcome<Value>(request: Promise<Value>): Promise<Outcome<Value>> {
  return request.then(
    (value) => [null, value],
    (error: unknown) => [error, null],
  )
}
