/*
 * Does the work of a start that no screen has to wait for, and fetches the text to which an
 * iPhone's user must agree. `doStartDuties` sends everything through `inBackground`, so a failure
 * is logged and stops nothing else. `openAgreement` is awaited by its caller, who shows the text
 * and passes the decision to `answer`. On iOS the agreement goes this way, on other platforms
 * through `followAgreement`.
 */
import { homeEndpoints } from '@/api/home'
import { loginEndpoints } from '@/api/login'
import { patientInfo } from '@/api/patientInfo'
import { checkPrivacyUpdate, setFirstInstallPrivacyVersion } from '@/common/privacyManage'
import { get, getNew, post } from '@/common/request'
import { checkEmpty, getbbsUserId, getItem, isDoctor, isLogin, setItem } from '@/common/storage'
import { getUniqueGuid } from '@/common/uniqueId'
import { getAPPVersion } from '@/common/version'
import { homeArea } from './homeArea'
import { initEvent } from '@/nativeplugins/dataEventPlugin'
import { init as initPush } from '@/nativeplugins/youMengPushPlugin'
import { sendHttp } from '@/platform/http'
import { isPrivacyAgreed, quitApp } from '@/platform/runtime'
import { platformName, systemInfo } from '@/platform/system'

/** Set once the services that need an Android user's agreement have been started. */
const agreedKey = 'isAgreeQuorvelPrivacy'

/** Done once at every start, in the background. */
export function doStartDuties(): void {
  if (platformName() !== 'ios') inBackground(followAgreement())
  if (!isLogin()) return
  inBackground(
    getNew(isDoctor() ? patientInfo.doctorChatAssistant : patientInfo.patientChatAssistant, undefined, { quiet: true }),
  )
  if (!checkEmpty(getbbsUserId())) inBackground(reportDevice())
}

/** On Android the agreement was asked for before the app began. */
async function followAgreement(): Promise<void> {
  // Nothing is stored here, so the next start looks again.
  if (!isPrivacyAgreed()) return
  // Only the first start after the agreement gets past this line.
  if (getItem(agreedKey)) return checkPrivacyUpdate()
  initPush()
  initEvent()
  setItem(agreedKey, true)
  await setFirstInstallPrivacyVersion()
}

async function reportDevice(): Promise<void> {
  const [version, { brand, model, deviceType, system }] = await Promise.all([getAPPVersion(), systemInfo()])
  const device = { deviceBrand: brand, deviceModel: model, deviceType, system }
  await post(loginEndpoints.setapp, { version, os: 'app', ...device }, { quiet: true })
}

export interface Agreement {
  /** HTML. */
  text: string
  answer(agrees: boolean): void
}

/** The text to which an iPhone's user still has to agree. */
export async function openAgreement(): Promise<Agreement | undefined> {
  if (platformName() !== 'ios') return undefined
  const mid = getUniqueGuid()
  // The same `mid` goes out with the answer below, so it is made once for both requests.
  const agreement = await get(homeEndpoints.privacyAgreement, { ...(await homeArea()), mid }, { quiet: true })
  if (!agreement?.content) return undefined
  const { statusCode, data } = await sendHttp({ url: agreement.content })
  // The text comes from a second request, to the address in `content`. If it cannot be had, the
  // result is the same as when there is nothing to agree to.
  if (statusCode !== 200 || !data) return undefined
  return {
    text: String(data),
    answer(agrees) {
      // A refusal ends the app and is not reported to the server.
      if (!agrees) return quitApp()
      inBackground(post(homeEndpoints.setprivacyAgreement, { mid, id: agreement.id }, { quiet: true }))
    },
  }
}

function inBackground(work: Promise<unknown>): void {
  work.catch((error: unknown) => console.log('start', error))
}
