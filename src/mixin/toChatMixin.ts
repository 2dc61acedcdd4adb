import { type BoundConsultant, chatEndpoints } from '@/api/chat'
import { chatGroup, type ChatKind } from '@/api/chatGroup'
import { tellFailure } from '@/common/failure'
import { type BbsuserId, numeric } from '@/common/ids'
import { checkLoginAndBindDoctor } from '@/common/loginUtil'
import { getNew, postNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { type ScreenHandle, seenScreen } from '@/platform/screenHandle'

/** The answer, or why there is none. */
type Outcome<Value> = [error: null, value: Value] | [error: unknown, value: null]

/** Opens the chat with a counselor. None of the operations fails; where something is missing, or the user has left meanwhile, no chat opens. */
export const useToChat = () => ({
  _toChatMessage,
  _toChatMessagePrivate,
  _toChatMessagePrivateByDocbbsId,
  _getConsultantInfo,
  _getChatTypeInfo,
  _getChatGorupId,
})

/** The chat with the bound counselor: a private one, or the group chat when the server runs it as such. */
async function _toChatMessage(screen = seenScreen()): Promise<void> {
  const consultant = await guardedConsultant()
  if (!consultant) return
  const patientId = getbbsUserId()
  const [, kind] = await _getChatTypeInfo(patientId, consultant.bbsId)
  if (kind === 1) openPrivateChat(screen, consultant.bbsId, consultant.name)
  if (kind !== 2) return
  const [, groupId] = await _getChatGorupId(patientId)
  if (groupId) screen.open('/pages/chat/chat-group/chat-group', { id: groupId, SenderId: groupId, SenderType: 2 })
}

/** The private chat with the bound counselor, even if the server runs their usual chat as a group. */
async function _toChatMessagePrivate(screen = seenScreen()): Promise<void> {
  const consultant = await guardedConsultant()
  if (consultant) openPrivateChat(screen, consultant.bbsId, consultant.name)
}

function _toChatMessagePrivateByDocbbsId({ docbbsid, docName }: { docbbsid: BbsuserId; docName: string }): void {
  openPrivateChat(seenScreen(), docbbsid, docName)
}

function _getConsultantInfo(): Promise<Outcome<BoundConsultant>> {
  return outcome(getNew(chatEndpoints.getBindConsultantInfo))
}

function _getChatTypeInfo(patbbsid: BbsuserId, docbbsid: BbsuserId): Promise<Outcome<ChatKind>> {
  return outcome(getNew(chatGroup.getChatType, { patbbsid, docbbsid }))
}

async function _getChatGorupId(patientId: BbsuserId): Promise<Outcome<number>> {
  const [error, groups] = await outcome(postNew(chatGroup.GetChatGorupByUserId, [numeric(patientId)]))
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
  if (!consultant || consultant.bbsId) return consultant
  toast.show('请先选择咨询师') // the patient was unbound after the token was made
  return null
}

function openPrivateChat(screen: ScreenHandle, counselorId: BbsuserId, toUserName: string): void {
  screen.open('/pages/chat/chat-detail/chat-detail', {
    toUserName,
    toUserId: counselorId,
    SenderId: counselorId,
    SenderType: 1,
  })
}

function outcome<Value>(request: Promise<Value>): Promise<Outcome<Value>> {
  return request.then(
    (value) => [null, value],
    (error: unknown) => {
      tellFailure(error)
      return [error, null]
    },
  )
}
