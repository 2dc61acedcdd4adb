import { checkEmpty, getbbsUserId, getItem, setItem } from '@/common/storage'
import { platformName } from '@/platform/system'
import { type Callbacks, createBridge, type Empty, logged, passOn, passOnOutcome, passOnRecord } from './bridge'

/** The keys of a push message; `push_type` says which of the others it has. */
export interface PushMessage {
  push_type?: string
  title?: string
  id?: string | number
  productType?: string
  promotionId?: string | number
  groupActivityId?: string | number
  weburl?: string
  /** An action of the server, of the app's own fixed set. */
  script_src?: string
  BbsuserId?: string | number
  UserId?: string | number
  SsoId?: string
  Workload?: string | number
  UserRemark?: string
  /** Id of a glucose reading. */
  xtbh?: string | number
}

/** `event_type` is "click" once the user has tapped the notification. Android puts the message into `extra`. */
export interface PushEvent extends PushMessage {
  event_type?: string
  extra?: PushMessage
}

const push = createBridge('Orvo-YouMengPush', 'PushPlugin未定义')

export function init({ success, fail }: Callbacks = {}) {
  push.call('init', {}, passOnOutcome({ success: done('初始化成功', success), fail: logged('初始化失败', fail) }))
}

/** Messages to this user reach the phone from now on. Shells above 3.5.4 add an alias, older ones set it. */
export function addAlias(callbacks: Callbacks = {}) {
  changeAlias('addAlias', '添加别名失败', { ...callbacks, success: done('添加别名成功', callbacks.success) })
}

export function setAlias(callbacks: Callbacks = {}) {
  changeAlias('setAlias', '设置别名失败', { ...callbacks, success: done('设置别名成功', callbacks.success) })
}

/** Must come before the stored login is cleared, which holds the alias. */
export function deleteAlias({ success, fail }: Callbacks = {}) {
  const bbsUserId = getbbsUserId()
  if (push.plugin() && !checkEmpty(bbsUserId)) setItem(leftKey, [...leftAliases(bbsUserId), bbsUserId])
  logouts++
  const forget = forgetLeft(bbsUserId)
  const end = () => {
    forget()
    success?.()
  }
  changeAlias('deleteAlias', '删除别名失败', { success: end, fail })
}

/**
 * Tells the push service of logouts that it has not heard of, as when there was no network. Until it knows, the phone
 * shows the messages of a user who has logged out.
 */
export function deleteLeftAliases() {
  for (const bbsUserId of leftAliases(getbbsUserId()))
    push.call('deleteAlias', { bbsUserId }, passOnOutcome({ success: forgetLeft(bbsUserId) }))
}

const leftKey = 'push_aliases_left'
const leftAliases = (besides: string) => ((getItem(leftKey) || []) as string[]).filter((left) => left !== besides)

let logouts = 0
/**
 * Gives the function to call once an alias is deleted. After another logout that answer counts no more: the same user
 * may have logged in and out again.
 */
function forgetLeft(bbsUserId: string): () => void {
  const asked = logouts
  return () => {
    if (asked === logouts) setItem(leftKey, leftAliases(bbsUserId))
  }
}

export function addTags({ tags, success, fail }: Callbacks & { tags: string[] }) {
  push.call('addTags', { tags }, passOnOutcome({ success, fail: failed('添加标签失败', fail) }))
}

/** The push event that started the app, if one did. */
export function getNewPushMessage({ success, fail }: Callbacks<PushEvent | Empty> = {}) {
  push.call('getNewPushMessage', {}, passOnRecord({ success, fail }))
}

/** Calls `success` with every push event for as long as the app lives. */
export function addPushEventListener({ success, fail }: Callbacks<PushEvent | Empty> = {}) {
  push.call('addPushEventListener', {}, passOnRecord({ success, fail }))
}

/** The store from which the app was installed; the empty text where the shell cannot tell. */
export function getAppChannel({ success, fail }: Callbacks<string> = {}) {
  const plugin = push.plugin()
  if (!plugin) {
    console.log('PushPlugin未定义')
    success?.('')
  } else if (platformName() === 'ios') {
    success?.('App Store')
  } else if (plugin.getAppChannel) {
    push.call('getAppChannel', {}, passOn({ success, fail }))
  } else {
    success?.('')
  }
}

function changeAlias(method: string, failure: string, { success, fail }: Callbacks) {
  if (!push.plugin()) {
    console.log('PushPlugin未定义')
    return
  }
  const bbsUserId = getbbsUserId()
  // A login without this id is stored as "undefined"; as an alias that would join all such phones.
  if (checkEmpty(bbsUserId)) fail?.('bbsuserid不正确')
  else push.call(method, { bbsUserId }, passOnOutcome({ success, fail: failed(failure, fail) }))
}

function done(line: string, success?: () => void) {
  return () => {
    console.log(line)
    success?.()
  }
}

/** The caller hears the prefix as well. */
function failed(prefix: string, fail?: (message: string) => void) {
  return (message: string) => logged('', fail)(prefix + message)
}
