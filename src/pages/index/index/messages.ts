import { chatEndpoints } from '@/api/chat'
import { liveEndpoints } from '@/api/live'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import { envConfig } from '@/common/envConfig'
import { tellFailure } from '@/common/failure'
import type { BbsuserId, SsoId, UserId } from '@/common/ids'
import * as loading from '@/common/loading'
import { checkLogin } from '@/common/loginUtil'
import { getNew, post } from '@/common/request'
import { runServerAction } from '@/common/serverAction'
import { checkEmpty, getbbsUserId, isDoctor, isLogin, isPatient } from '@/common/storage'
import type { Empty } from '@/nativeplugins/bridge'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { addLinkEventListener, type DeepLink, getNewLinkMessage } from '@/nativeplugins/youMengLinkPlugin'
import {
  addPushEventListener,
  getNewPushMessage,
  type PushEvent,
  type PushMessage,
} from '@/nativeplugins/youMengPushPlugin'
import { addressFromOutside, openPage, pageStack } from '@/platform/navigation'
import { pause } from '@/platform/pause'

/** A screen opens this long after the tap: the app may still be coming up. */
const openingMs = 1_000
/** A browser has no push service, and a phone's mostly answers at once. */
const patienceMs = 300

type Road = (message: PushMessage) => unknown

/** Where a tapped notification leads, by its kind. One for another user leads nowhere. */
const roads: Readonly<Record<string, Road>> = {
  BBSTOPIC: openArticle,
  BBSVIDEO: (message) => later(() => openArticle(message)),
  BBSWIKI: ({ id }) => id && openPage('/pages/community/wiki-info/wiki-info', { wikiId: id }),
  BBSLIVE: openLiveRoom,
  SHOPINFO: openProduct,
  WEBVIEWINFO: ({ weburl }) => later(() => openPage('/pages/web/zeph-share/index', { url: weburl })),
  WEEKREPORT: () => {
    const url = `${envConfig.reportShareUrl}/${isPatient() ? 'PReport' : 'Report'}/list/350`
    return isLogin() && later(() => openPage('/pages/web/zeph-share/index', { url }))
  },
  GLUCOSE_TALENT: () => isPatient() && later(() => openPage('/pages/activity/glucose-talent/glucose-talent')),
  SCRIPT_SRC: ({ script_src }) => runServerAction(script_src),
  NOTIFICATION_SCHEME: () =>
    isLogin()
    && isPatient()
    && later(() =>
      openPage('/pages/glucose/glucose-control-program/glucose-control-program', { bbsUserId: getbbsUserId() }),
    ),
  NOTIFICATION_CRISIS: ({ BbsuserId = 0, UserId, SsoId = '', Workload = 0, UserRemark = '' }) =>
    isLogin()
    && isDoctor()
    && later(() =>
      openPage('/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail', {
        BbsuserId: BbsuserId as BbsuserId,
        UserId: (UserId || undefined) as UserId | undefined, // the page looks up a missing id
        SsoId: SsoId as SsoId,
        Workload,
        UserRemark,
      }),
    ),
  NOTIFICATION_MESSAGE_1: () => isLogin() && isPatient() && openCounselorChat(),
  NOTIFICATION_MESSAGE_2: () =>
    isLogin() && isDoctor() && later(() => openPage('/pages/doctor/patient/doctor-patient-list/doctor-patient-list')),
  PATIENT_NEW_GLUCOSE: async ({ xtbh }) => {
    await openPage('/pages/glucose/glucose-alter/glucose-alter', { xtbh: xtbh ? Number(xtbh) : undefined })
    checkLogin({}) // the reading waits below the login
  },
}

let isFollowing = false

/**
 * Opens what tapped notifications and deep links lead to, for as long as the app runs. Gives whether one of them has
 * started the app, as far as that is known by then.
 */
export async function followMessages(): Promise<boolean> {
  if (isFollowing) return false
  isFollowing = true
  addPushEventListener({ success: routePush })
  addLinkEventListener({ success: routeLink })
  const started = await Promise.all([openFirst(getNewPushMessage, routePush), openFirst(getNewLinkMessage, routeLink)])
  return started.includes(true)
}

/** Opens what a notification leads to. Gives whether the user has tapped it. */
export function routePush(event: PushEvent | Empty): boolean {
  if (!event || event.event_type !== 'click') return false
  const message = event.extra ?? event
  const kind = message.push_type ?? ''
  if (Object.hasOwn(roads, kind)) roads[kind]?.(message)
  trigger(umaAppIndexEvent.index_push_notification)
  return true
}

/** Opens what a link leads to. Gives whether that is known. */
export function routeLink(link: DeepLink | Empty): boolean {
  const param = (link || undefined)?.linkData?.param
  if (param?.link_type !== 'SHOPINFO' || !param.id) return false
  openProduct(param)
  return true
}

function openArticle({ title, id }: PushMessage): void {
  if (title && id) void openPage('/pages/community/community-main/community-detail', { title, id })
}

function openProduct({ id, productType = '', promotionId = '', groupActivityId = '' }: PushMessage): void {
  if (!id) return
  const query = { proId: id, productType, promotionId, groupActivityId }
  later(() => openPage(addressFromOutside('/pages/shop/shop-detail/shop-detail', query)))
}

async function openLiveRoom({ id }: PushMessage): Promise<void> {
  if (!id) return
  try {
    await loading.show('加载中', post(liveEndpoints.RoomDetail, { id }))
    later(() => openPage('/pages/community/live-info/live-info', { ID: id }))
  } catch (failure) {
    tellFailure(failure)
  }
}

async function openCounselorChat(): Promise<void> {
  try {
    const { name, bbsId } = await getNew(chatEndpoints.getBindConsultantInfo)
    if (checkEmpty(bbsId)) return // patient and counselor have parted since the message
    const top = pageStack().at(-1)
    if (top?.route === 'pages/chat/chat-detail/chat-detail' && top.query.toUserId === String(bbsId)) return
    later(() => openPage('/pages/chat/chat-detail/chat-detail', { toUserName: name, toUserId: bbsId }))
  } catch (failure) {
    tellFailure(failure)
  }
}

function later(open: () => unknown): void {
  void loading.show('加载中', pause(openingMs)).then(open)
}

/** Opens what has started the app, even if the service tells it late. The promise does not wait for that. */
function openFirst<Message>(
  ask: (callbacks: { success: (message: Message) => void; fail: () => void }) => void,
  route: (message: Message) => boolean,
): Promise<boolean> {
  return new Promise((resolve) => {
    ask({ success: (message) => resolve(route(message)), fail: () => resolve(false) })
    setTimeout(resolve, patienceMs, false)
  })
}
