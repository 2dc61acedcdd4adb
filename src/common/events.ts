import { onScopeDispose } from 'vue'
import { createEventBus } from '@/platform/events'
import type { ChatCard, ChatMessage, HubResponse } from './chatTypes'

export type NoPayload = Record<string, never>

/**
 * Every app-wide event with its payload. An event whose payload is a record of one area is added by the file of that
 * record: `declare module '@/common/events' { interface AppEvents { … } }`.
 */
export interface AppEvents {
  /**
   * The pages for logging in and for binding emit "…Success" or "…Cancel" when they close. `LoginSuccess` also comes as soon
   * as the login is done.
   */
  LoginSuccess: NoPayload
  LoginCancel: NoPayload
  /** A server has ended the login: it no longer accepts the token, or knows no user for it. */
  loginEnded: NoPayload
  /** The token was refreshed, and the new one belongs to another user. */
  tokenOfAnother: NoPayload
  BindPhoneSuccess: NoPayload
  BindPhoneCancel: NoPayload
  BindDeviceSuccess: NoPayload
  BindDeviceCancel: NoPayload
  BindDoctorSuccess: NoPayload
  BindDoctorCancel: NoPayload

  /** The stored login is cleared. */
  LoginOut: NoPayload
  /** The 我的 tab should load again; `refreshIndexPage` means the home tab. */
  refreshMyPage: NoPayload
  refreshIndexPage: NoPayload

  /** A counselor has changed the members of a group. */
  refreshDoctorPatientMore: NoPayload
  /** A counselor has picked one of the common phrases. */
  update: { msg: string }
  /** A counselor has picked the questionnaires to send in a chat. */
  sendChatReport: { msg: ChatCard[] }

  /** The three events of the chat hub. */
  responseEvent: HubResponse
  receiveEvent: ChatMessage
  receiveRobotEvent: ChatMessage
  /** The chat hub is connected, for the first time or again. Messages that it sent in between did not reach the app. */
  hubConnected: NoPayload

  /** Which page the community tab should show. It is an event because a tab gets no query. */
  'community-main-swiper-change': { tabIndex: string }
}

export const events = createEventBus<AppEvents>()

/**
 * Listens to one event or to several as long as the component lives in whose setup it is called:
 *
 *     onEvent(['GLUCOSE_ADD_SUCCESS', 'updateGlucoseData'], list.reload)
 */
export function onEvent<Name extends keyof AppEvents>(
  names: Name | readonly Name[],
  listener: (payload: AppEvents[Name]) => void,
): void {
  for (const name of [names].flat() as Name[]) onScopeDispose(events.on(name, listener))
}
