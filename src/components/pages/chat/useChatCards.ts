/*
 * Turns a tap on a card into a page, chosen by the card's `Type`, with the card's `ExtraId` or a
 * user's id as the page's parameter. Questionnaires take a detour: their report is requested
 * first, and the reader's role and the card's writer then decide how the page opens. The returned
 * handler is wrapped by `useAction`; a card of another type opens nothing.
 */
import { followUpReportEndpoints } from '@/api/followUpReport'
import { umaCommunityEvent, umaPatientEvent } from '@/common/analytics/eventTables'
import { type ChatMessage, chatMessageType } from '@/common/chatTypes'
import { type BbsuserId, sameId } from '@/common/ids'
import { get } from '@/common/request'
import { getbbsUserId, isDoctor } from '@/common/storage'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

/** Opens what the cards of a conversation point to. `patientId` is the patient with whom a counselor talks. */
export function useChatCards(patientId: () => BbsuserId) {
  const screen = useScreen()
  // Runs at each tap, so `patientId` may change while the conversation is open. A patient gets
  // their own id, and `patientId` is not called.
  const ofPatient = (): BbsuserId => (isDoctor() ? patientId() : getbbsUserId())

  async function openQuestionnaire({ ExtraId = '', FromUserId }: ChatMessage): Promise<void> {
    const isOwn = sameId(FromUserId, getbbsUserId())
    const answer = await get(followUpReportEndpoints.GetChatMessageReportInfo, { Id: ExtraId })
    const isFillIn = !isDoctor() && !isOwn
    trigger(umaPatientEvent[isFillIn ? 'clickPatientAddReport' : 'clickPatientReportInfo'])
    // True for a counselor's own card (type 2) and for a patient who received one (type 0). A
    // patient's own card, or one that a counselor received, goes to the other branch and shows the
    // answers by the ids just fetched.
    if (isDoctor() === isOwn) {
      // A counselor's card leads both sides to the questionnaire without answers.
      screen.open('/pages/report/report-info/report-info', { id: ExtraId, type: isFillIn ? 0 : 2 })
    } else {
      screen.open('/pages/report/report-info/report-info', {
        type: 1,
        dataId: answer.DataId,
        bbsUserId: answer.UserId,
      })
    }
  }

  const [clickMessageCard] = useAction(async (card: ChatMessage) => {
    const { Type, Title = '', ExtraId = '' } = card
    switch (Type) {
      case chatMessageType.article:
      case chatMessageType.videoArticle:
        trigger(umaCommunityEvent.clickBbsInfo)
        return screen.open('/pages/community/community-main/community-detail', { title: Title, id: ExtraId })
      case chatMessageType.product:
        return screen.open('/pages/shop/shop-detail/shop-detail', { proId: Number(ExtraId) })
      case chatMessageType.homeReport:
        return screen.open('/pages/doctor/patient/doctor-patient-home-scheme/doctor-patient-home-scheme', {
          BbsuserId: ofPatient(),
        })
      case chatMessageType.glucoseProgramme:
        return screen.open('/pages/glucose/glucose-control-program/glucose-control-program', {
          bbsUserId: ofPatient(),
        })
      case chatMessageType.questionnaire:
        return openQuestionnaire(card)
    }
  })
  return clickMessageCard
}
