import { reactive, toRef, watch } from 'vue'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import { events, onEvent } from '@/common/events'
import { getRoleName } from '@/common/storage'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { hidePermissionRemark, showPermissionRemark } from '@/nativeplugins/permissionRemark'
import { lastingPath } from '@/platform/files'
import { hideKeyboard, keyboardHeight } from '@/platform/keyboard'
import { useScreen } from '@/platform/page'
import { chooseImages, compressImage, type PictureSource } from '@/platform/pictures'
import type { Chat } from './useChat'

declare module '@/common/events' {
  interface AppEvents {
    /** The user has sent what they were writing in a conversation. */
    draftSent: { conversation: string }
  }
}

const longestSidePx = 1600

/**
 * What stands below a conversation: the text field or the hold-to-talk button, and the grid of other things to send.
 */
export function useComposer(chat: () => Chat) {
  const screen = useScreen()
  const composer = reactive({ content: '', isVoice: false, showFunBtn: false })
  const draft = useDraft(`message ${chat().conversation}`, reactive({ content: toRef(composer, 'content') }))

  function sendMsg(): void {
    const { content } = composer
    if (!content.trim()) return
    composer.showFunBtn = false
    events.emit('draftSent', { conversation: chat().conversation })
    void chat().sendText(content)
    trigger(umaAppIndexEvent.event_home_menu_messge_text, { role: getRoleName() })
  }

  /** Enter sends the text. The field allows several lines only for phrases and pasted texts. */
  function sendByEnter(event: Event): void {
    if ((event as InputEvent).inputType !== 'insertLineBreak') return
    event.preventDefault()
    const field = event.target as HTMLTextAreaElement
    if (!field.value.trim()) return
    field.blur() // completes a word that the keyboard still holds back
    sendMsg()
  }

  function switchChatType(): void {
    Object.assign(composer, { isVoice: !composer.isVoice, showFunBtn: false })
  }

  function switchFun(): void {
    hideKeyboard()
    composer.showFunBtn = !composer.showFunBtn
  }

  const [chooseImage] = useAction(async (source: PictureSource) => {
    trigger(umaAppIndexEvent[source === 'album' ? 'event_home_menu_messge_gallery' : 'event_home_menu_messge_camera'])
    void showPermissionRemark(
      '存储空间/照片权限说明',
      '便于您使用该功能选择您的照片/图片/视频/绑定血糖仪及用于更换头像、发布评论/分享/注册等场景',
    )
    const [picture] = await chooseImages({ count: 1, sources: [source] }).finally(hidePermissionRemark)
    if (!picture || !screen.isOpen()) return
    composer.showFunBtn = false
    void chat().sendImage(await lastingPath(await compressImage(picture, { maxWidth: longestSidePx })))
    trigger(umaAppIndexEvent.event_home_menu_messge_img)
  })

  function sendVoice({ path, seconds }: { path: string; seconds: number }): void {
    void chat().sendSound(path, seconds)
    trigger(umaAppIndexEvent.event_home_menu_messge_audio, { role: getRoleName() })
  }

  function choosePhrase(): void {
    Object.assign(composer, { isVoice: false, showFunBtn: false })
    screen.open('/pages/chat/chat-common-message/chat-common-message')
  }

  function chooseQuestionnaires(): void {
    screen.open('/pages/chat/chat-report-list/chat-report-list', { dataType: 1, selectData: 1 })
  }

  // The same conversation may be open on another screen, too, with the same draft.
  onEvent('draftSent', ({ conversation }) => {
    if (conversation !== chat().conversation) return
    composer.content = ''
    draft.keep() // at once, or a sent text could come back
  })
  onEvent('update', ({ msg }) => {
    if (screen.hasOpenedTop()) composer.content = msg
  })
  onEvent('sendChatReport', ({ msg }) => {
    if (!screen.hasOpenedTop()) return
    Object.assign(composer, { isVoice: false, showFunBtn: false })
    void chat().sendCards(msg)
  })
  watch(keyboardHeight, (height) => {
    if (height) composer.showFunBtn = false
  })

  return {
    composer,
    sendMsg,
    sendByEnter,
    switchChatType,
    switchFun,
    chooseImage,
    sendVoice,
    choosePhrase,
    chooseQuestionnaires,
  }
}
