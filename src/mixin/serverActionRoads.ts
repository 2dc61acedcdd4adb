import { homeEndpoints } from '@/api/home'
import { hospitalData, type WardSettings } from '@/api/hospitalData'
import { liveEndpoints, type LiveRoom } from '@/api/live'
import { patientInfo } from '@/api/patientInfo'
import { events } from '@/common/events'
import { tellFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { checkLogin } from '@/common/loginUtil'
import { get, getNew, post } from '@/common/request'
import { getAccount } from '@/common/storage'
import type { Off } from '@/platform/events'
import { openPage, pageStack } from '@/platform/navigation'
import type { ScreenHandle } from '@/platform/screenHandle'
import { useToChat } from './toChatMixin'

declare module '@/common/events' {
  interface AppEvents {
    /** The patient has saved the number of their identity card. */
    SetPatientIDCardSuccess: NoPayload
  }
}

type Success<Answer> = (answer: Answer) => void
type Fail = (reason: unknown) => void

/*
 * The server actions that take more than opening a page. A request that fails ends its action, and the user is told.
 */

export const { _toChatMessagePrivate: toChatMessage } = useToChat()

export function openConfigNetworkPage(screen: ScreenHandle): void {
  checkLogin({ success: () => openConfigNetwork(screen) })
}

function openConfigNetwork(screen: ScreenHandle): void {
  loading.show('加载中', post(homeEndpoints.Info)).then((records) => {
    const record = records?.[0]
    if (record)
      screen.open('/pages/common/config-net/common-config-net/common-config-net', { deviceNumber: record.dlm0 })
  }, tellFailure)
}

export function openLiveRoom(screen: ScreenHandle, liveId: number | string): void {
  getLiveInfo({
    liveId,
    success: () => screen.open('/pages/community/live-info/live-info', { ID: liveId }),
    fail: tellFailure,
  })
}

const wardPage = '/pages/glucose/glucose-hospital-detail/glucose-hospital-detail'
const cardPage = '/pages/my/setting/user-IDCard-setting/user-IDCard-setting'
/** Ends the waiting for the identity card, without which the ward's page does not open. */
let stopWaiting: Off | undefined

export function openWardGlucose(screen: ScreenHandle): void {
  checkLogin({ success: () => openWard(screen) })
}

function openWard(screen: ScreenHandle): void {
  const openWardPage = () => screen.open(wardPage)

  checkHospitalSetting((settings) => {
    if (settings?.RelationWay === 0) return openWardPage()
    getPatientIDCardInfo((cardNumber) => {
      if (cardNumber) return openWardPage()
      if (!screen.isOnTop()) return
      const account = getAccount()
      stopWaiting?.()
      // A patient who leaves that page and saves the card later, on whichever screen, still gets to the ward.
      stopWaiting = setPatientIDCardListenner(() => {
        if (account === getAccount()) void openPage(wardPage)
      })
      screen.open(cardPage)
    }, tellFailure)
  }, tellFailure)
}

function getLiveInfo({
  liveId,
  success,
  fail,
}: {
  liveId: number | string
  success: Success<LiveRoom>
  fail: Fail
}): void {
  post(liveEndpoints.RoomDetail, { id: liveId }).then(success, fail)
}

function checkHospitalSetting(success: Success<WardSettings | null>, fail: Fail): void {
  get(hospitalData.GetInHospitalSettingInfo).then(success, fail)
}

function getPatientIDCardInfo(success: Success<string>, fail: Fail): void {
  getNew(patientInfo.getIDCard).then(success, fail)
}

/**
 * Goes on once the number is saved and the page that saved it has closed. A patient who has opened another screen over
 * that page meanwhile stays there.
 */
function setPatientIDCardListenner(goOn: () => void): Off {
  return events.once('SetPatientIDCardSuccess', () => {
    const covered = pageStack().slice(0, -1)
    if (!covered.some(({ route }) => `/${route}` === cardPage)) setTimeout(goOn, 300)
  })
}
