/*
 * Finds out whether the current user has to be asked something, and returns a function that asks
 * it, or undefined if there is nothing to ask. The stored login and role are checked first, and
 * the server only if they leave the question open. Because finding out and showing are separate
 * steps, `runPrompts` can drop a prompt whose account or cycle has changed in between.
 */
import { chatEndpoints } from '@/api/chat'
import { homeEndpoints } from '@/api/home'
import { isRefused, registCounselor } from '@/api/registCounselor'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import { getNew, post } from '@/common/request'
import { checkEmpty, getPhone, isBindDevice, isLogin, isPatient } from '@/common/storage'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import type { ScreenHandle } from '@/platform/screenHandle'

/** Asks or shows the user something. It ends when they are done with it. */
export type Prompt = (screen: ScreenHandle) => Promise<unknown>

/** A patient without a counselor is led to choose one. */
export async function counselorPrompt(): Promise<Prompt | undefined> {
  if (!isLogin() || !isPatient()) return undefined
  const counselor = await getNew(chatEndpoints.getBindConsultantInfo, undefined, { quiet: true })
  // An id of '0' gives 0 and a missing one gives NaN, so both go on to the prompt, while '12' ends
  // here.
  if (Number(counselor?.id) > 0) return undefined
  return async (screen) => {
    const wantsToChoose = await screen.showModal({
      title: '提示',
      content: '选择您的专属咨询师，为您的健康保驾护航',
      confirmText: '去选择',
    })
    if (wantsToChoose) screen.open('/pages/patient/patient-select-consultant/patient-select-consultant')
  }
}

/** Tells counselors that their application was refused, and patients with a meter that their profile has gaps. */
export async function standingPrompt(): Promise<Prompt | undefined> {
  if (!isLogin()) return undefined
  // An empty phone number leads a patient to the profile check as well, with or without a meter.
  if (isPatient()) return checkEmpty(getPhone()) || isBindDevice() ? profilePrompt() : undefined
  if (checkEmpty(getPhone())) return undefined
  const review = await post(registCounselor.CertReviewProgress, { mobile: getPhone() }, { quiet: true })
  if (!review || !isRefused(review)) return undefined
  return async (screen) => screen.open('/pages/activity/counselor-free-order/counselor-free-refused-popup')
}

async function profilePrompt(): Promise<Prompt | undefined> {
  // Only the first entry of the list counts. No answer is treated like an empty list, and nothing
  // is asked.
  const [profile] = (await post(homeEndpoints.InfoNew, undefined, { quiet: true })) ?? []
  if (!profile) return undefined
  const { yhxb, tnblx, yhsg, yhtz, hbtime, csny, bfz } = profile
  // One gap is enough: six filled fields and a seventh with the text 'null' still lead to the
  // prompt, as do an empty string and 0.
  const isComplete = [yhxb, tnblx, yhsg, yhtz, hbtime, csny, bfz].every((value) => value && value !== 'null')
  if (isComplete) return undefined
  return async (screen) => {
    const wantsToComplete = await screen.showModal({
      title: '提示',
      content: '您的信息还不完善，完善信息有禾点奖励，是否现在去完善信息？',
    })
    if (!wantsToComplete) return
    screen.open('/pages/patient/patient-base-info/patient-base-info')
    trigger(umaAppIndexEvent.index_edit_user_key_info)
  }
}
