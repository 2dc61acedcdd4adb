import { deleteAlias } from '@/nativeplugins/youMengPushPlugin'
import { Cancelled } from '@/platform/cancelled'
import { pauseLoading } from '@/platform/dialogs'
import { openPage, pageStack, type PlainUrl, type Screen } from '@/platform/navigation'
import { livingScreens } from '@/platform/screens'
import { events, type AppEvents } from './events'
import type { RequestFailure } from './failure'
import * as storage from './storage'
import * as toast from './toast'
import { refreshToken } from './token'

interface GuardCallbacks {
  success?: () => void
  fail?: () => void
}

/** A page that fulfils a guard's condition and reports one of its two events when it closes. */
interface GuardPage {
  url: PlainUrl
  success: keyof AppEvents
  cancel: keyof AppEvents
}

const loginPage: GuardPage = { url: '/pages/login/login/login', success: 'LoginSuccess', cancel: 'LoginCancel' }
const phonePage: GuardPage = {
  url: '/pages/my/setting/bind-phone/bind-phone',
  success: 'BindPhoneSuccess',
  cancel: 'BindPhoneCancel',
}

/*
 * Each guard lets an action go on at once when its condition holds. Otherwise it opens the page that fulfils it, and the
 * action goes on after that page has reported success. When the screen that asked has closed meanwhile, nothing goes on.
 */
export const checkLogin = guard(storage.isLogin, loginPage)
export const checkBindPhone = guard(storage.isBindPhone, phonePage)
export const checkBindDevice = guard(storage.isBindDevice, {
  url: '/pages/my/setting/bind-device/bind-device',
  success: 'BindDeviceSuccess',
  cancel: 'BindDeviceCancel',
})
export const checkBindDoctor = guard(storage.isBindDoctor, {
  url: '/pages/patient/patient-select-consultant/patient-select-consultant',
  success: 'BindDoctorSuccess',
  cancel: 'BindDoctorCancel',
})

export const checkLoginAndBindDevice = forPatients(checkBindDevice)
export const checkLoginAndBindDoctor = forPatients(checkBindDoctor)

/** Waits until the user is logged in. For requests that the server refuses to guests. */
export const untilLogin = (): Promise<void> =>
  new Promise((resolve, reject) => checkLogin({ success: resolve, fail: () => reject(new Cancelled()) }))

/** Wraps a request for the user's own data, so that a guest logs in first: `useLoaded(asUser(() => get(…)))`. */
export const asUser =
  <Given extends unknown[], Answer>(load: (...given: Given) => Promise<Answer>) =>
  async (...given: Given): Promise<Answer> => {
    await untilLogin()
    return load(...given)
  }

/**
 * Logs the user out at their own wish, and removes what the phone keeps for them. `success` is called when this is
 * stored.
 */
export function loginOut(options?: { success?: () => void }): void {
  storage.forgetUser()
  endLogin(options)
}

function endLogin(options?: { success?: () => void }): void {
  storage.clear(options)
  events.emit('refreshMyPage', {})
  events.emit('LoginOut', {})
}

// A screen sends several requests at once. If the servers refuse them all for the same reason, the user is asked only once,
// and the others wait for the outcome here.
let phoneBinding: Promise<void> | undefined
let newLogin: Promise<void> | undefined
/** When the login page last reported how it ended, by `performance.now()`. */
let loginAnsweredAt = 0
for (const outcome of [loginPage.success, loginPage.cancel])
  events.on(outcome, () => {
    loginAnsweredAt = performance.now()
  })

events.on('loginEnded', () => void askForLogin().catch(() => {}))

/**
 * Handles a refusal of the main server because of a missing phone number or an ended login: asks the user to bind a
 * phone or to log in. Ends when they have done so, so that the request can be sent again; otherwise rejects with the
 * refusal.
 */
export async function handleQuorvelLoginError(refusal: RequestFailure, sentAt: number): Promise<void> {
  if (refusal.code === 4004 && storage.isLogin()) return renewLogin(refusal, sentAt) // refused with a fresh token
  if (refusal.code !== 4000) throw refusal
  toast.show('未绑定手机号')
  refusal.isTold = true
  phoneBinding ??= new Promise<void>((success, fail) =>
    storage.isBindPhone() ? success() : openAndWait(phonePage, { success, fail }),
  ).finally(() => {
    phoneBinding = undefined
  })
  await phoneBinding.catch(() => decline(refusal))
}

/** The same for a login that has ended on the shop's servers; `sentAt` is the request's time by `performance.now()`. */
export async function handleShopLoginError(refusal: RequestFailure, sentAt: number): Promise<void> {
  if (refusal.code !== 20001) throw refusal
  await renewLogin(refusal, sentAt)
}

async function renewLogin(refusal: RequestFailure, sentAt: number): Promise<void> {
  if (!newLogin && sentAt < loginAnsweredAt) return // the refusal is about the earlier login
  refusal.isTold = true
  await askForLogin().catch(() => decline(refusal))
}

function decline(refusal: RequestFailure): never {
  refusal.isDeclined = true
  throw refusal
}

/**
 * Called when any server has ended the login: tells the user once and opens the login page. After logging in, they go
 * on where they were.
 */
function askForLogin(): Promise<void> {
  newLogin ??= logInAgain().finally(() => {
    newLogin = undefined
  })
  return newLogin
}

async function logInAgain(): Promise<void> {
  if (storage.isLogin()) toast.show('登录失效,请重新登录') // a guest had none
  deleteAlias() // or the phone would go on showing this user's messages, whoever logs in next
  // The user's screens stay open until they leave the login page. Their pictures and drafts are kept until somebody
  // else logs in.
  endLogin()
  refreshToken()
  await new Promise<void>((success, fail) => openAndWait(loginPage, { success, fail }))
}

function guard(isFulfilled: () => boolean, page: GuardPage): (callbacks: GuardCallbacks) => void {
  return (callbacks) => {
    if (isFulfilled()) return callbacks.success?.()
    const asking = pageStack().at(-1)
    const hasLeft = () => asking && `/${asking.route}` !== page.url && !livingScreens().includes(asking)
    const unlessLeft = (goOn?: () => void) => () => {
      if (!hasLeft()) goOn?.()
    }
    openAndWait(page, { success: unlessLeft(callbacks.success), fail: unlessLeft(callbacks.fail) })
  }
}

/** For what only patients can bind. A guest logs in first, and may turn out to be a counselor: then this fails. */
function forPatients(checkBinding: typeof checkLogin): typeof checkLogin {
  return ({ success, fail }) =>
    checkLogin({ success: () => (storage.isDoctor() ? fail?.() : checkBinding({ success, fail })), fail })
}

function openAndWait({ url, success, cancel }: GuardPage, callbacks: GuardCallbacks): void {
  let isWaiting = true
  let page: Screen | undefined
  const goOnLoading = pauseLoading()
  const stopWaiting = () => {
    isWaiting = false
    goOnLoading()
    offSuccess()
    offCancel()
  }
  const giveUp = () => {
    if (!isWaiting) return
    stopWaiting()
    callbacks.fail?.()
  }
  const offSuccess = events.once(success, () => {
    stopWaiting()
    const goOn = () => setTimeout(() => callbacks.success?.(), 300) // the page is still closing
    if (page && pageStack().includes(page)) page.hooks.once('unload', goOn)
    else goOn()
  })
  const offCancel = events.once(cancel, giveUp)
  // A tap may just have opened the page for which a refused request asks as well. Both wait for the same one, since a second
  // page would be left over.
  const top = pageStack().at(-1)
  const opening = top && `/${top.route}` === url ? Promise.resolve(top) : openPage(url)
  opening.then((screen) => {
    page = screen
    const end = () => setTimeout(giveUp) // a page that closes before it was shown reports nothing
    if (screen.isClosed) end()
    else screen.hooks.once('unload', end)
  }, giveUp)
}
