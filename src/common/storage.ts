import { removeTemporaryFiles } from '@/platform/files'
import { keepSecret, readValue, removeUserValues, removeValue, writeValue, writeValueLater } from '@/platform/keyValue'
import { formatPhoneNumber } from './commonUtil'
import { envConfig } from './envConfig'
import type { BbsuserId, SsoId, UserId } from './ids'

/** What a token says about its user: texts or numbers. */
export interface TokenClaims {
  /** Only with a bound glucose meter. */
  userid?: unknown
  hosid?: unknown
  /** The bound counselor. */
  docid?: unknown
  shopusername?: unknown
  phone?: unknown
  /** The community user id, also the chat id. */
  bbsuserid?: unknown
  shopuserid?: unknown
  /** 1 counselor, 3 patient. */
  roleid?: unknown
  /** Only with a bound phone. */
  Sso_id?: unknown
  /** When the token expires: "yyyy-MM-dd hh:mm:ss", or else seconds since 1970. */
  accessExpire?: unknown
  ExpireTime?: unknown
}

/* These keys are removed at a logout. The lists do not grow: new values of a user are stored by `setUserItem`. */
/** Token, user record and the user's own caches; four keys are left from earlier versions of the app. */
const userStorageKeys = [
  'Token',
  'quorvel_userid',
  'quorvel_shopid',
  'quorvel_hosid',
  'quorvel_docid',
  'quorvel_username',
  'quorvel_password',
  'quorvel_phone',
  'quorvel_bbsuserid',
  'quorvel_role',
  'main_message',
  'main_area',
  'main_bbs',
  'quorvel_shopusername',
  'quorvel_ssoid',
]
const cacheStorageKeys = [
  'main_patientStatics',
  'main_glucose',
  'main_function_area_patient',
  'main_function_area_doctor',
  'main_advertisearea',
  'main_glucoseStatistics',
  'doc_admin_userid',
]

/** The key of `doubts.ts`. Its values stay after a logout and are left out of backups. */
export const doubtsKey = 'money in doubt'

keepSecret([...userStorageKeys.filter((key) => !key.startsWith('main_')), doubtsKey])

/** The token of a logged-out phone. It always counts as expired, so that the first request fetches a fresh one. */
export const emptyToken = envConfig.guestToken

export function setItem(key: string, value: unknown): void {
  write(key, value)
}

/**
 * As `setItem`, for what belongs to the logged-in user, such as health data, drafts and pictures. It is removed when
 * they log out.
 */
export function setUserItem(key: string, value: unknown): void {
  write(key, value, { ofUser: true })
}

/** A key never stored reads as the empty text. */
export function getItem(key: string): unknown {
  try {
    const value = readValue(key)
    return value === undefined ? '' : value
  } catch (error) {
    console.error('获取缓存数据错误:', error)
    return ''
  }
}

/** The stored token; empty for a guest. (Requests get theirs from `token.ts`, also as a guest.) */
export const getToken = () => getText('Token')

/**
 * Stores the token and what it says about the user. Gives false if the phone has no room: then both last until the app ends.
 */
export function setToken(token: string): boolean {
  const isKept = write('Token', token)
  try {
    const claims = getTokenInfo(token)
    const counselor = presentCounselor()
    const text = (claim: unknown) => String(claim ?? '') // a missing id would travel as "undefined"
    setItem('quorvel_userid', text(claims.userid))
    setItem('quorvel_hosid', text(claims.hosid))
    setItem('quorvel_docid', text(claims.docid))
    setItem('quorvel_shopusername', `${text(claims.shopusername)}_APP`)
    setItem('quorvel_phone', text(claims.phone))
    setItem('quorvel_bbsuserid', text(claims.bbsuserid))
    setItem('quorvel_shopid', text(claims.shopuserid))
    setItem('quorvel_role', text(claims.roleid))
    setItem('quorvel_ssoid', text(claims.Sso_id))
    if (!checkEmpty(claims.bbsuserid)) setUserItem(ownerKey, String(claims.bbsuserid))
    if (presentCounselor() !== counselor) removeValue('doc_admin_userid')
  } catch (error) {
    console.error('设置Token数据错误:', error)
  }
  return isKept
}

/**
 * Stands for the logged-in counselor, or for the counselor of the logged-in patient. When this text changes, the
 * stored `doc_admin_userid` may be somebody else's.
 */
const presentCounselor = () => [getbbsUserId(), getRole(), getDocid()].join()

/** The claims read last. Every request asks for those of the same token, and reading them takes time. */
let lastRead: { token: string; claims: TokenClaims } | undefined

/** Reads the claims of a token; without one, those of the guest's token. Throws if the token has none. */
export function getTokenInfo(token?: string | null): TokenClaims {
  const text = token || emptyToken
  if (lastRead?.token !== text) lastRead = { token: text, claims: readClaims(text) }
  return { ...lastRead.claims }
}

function readClaims(token: string): TokenClaims {
  const payload = token.split('.')[1]?.trim() ?? ''
  let claims: unknown
  try {
    const bytes = Uint8Array.from(atob(payload.replaceAll('-', '+').replaceAll('_', '/')), (byte) => byte.charCodeAt(0))
    claims = JSON.parse(new TextDecoder().decode(bytes))
  } catch {
    // The parser's own message would quote the token.
  }
  if (typeof claims !== 'object' || claims === null) throw new Error('The token cannot be read')
  return claims
}

/**
 * The key that says whose values `setUserItem` has stored. They stay when a login ends by itself, so the next user may be
 * somebody else.
 */
const ownerKey = 'user_values_owner'
export const getValuesOwner = () => getText(ownerKey)

export const getUserId = () => getText('quorvel_userid') as UserId & string
export const getbbsUserId = () => getText('quorvel_bbsuserid') as BbsuserId & string
export const getSsoId = () => getText('quorvel_ssoid') as SsoId & string
export const getShopUserId = () => getText('quorvel_shopid')
export const getRole = () => getText('quorvel_role')
export const getHosid = () => getText('quorvel_hosid')
export const getDocid = () => getText('quorvel_docid') as UserId & string
export const getPhone = () => getText('quorvel_phone')
export const getShopUserName = () => getText('quorvel_shopusername')
export const getFormatPhone = () => formatPhoneNumber(getPhone())
export const getRoleName = () => (isDoctor() ? '咨询师' : '患者')

/** Ids come as numbers or texts, and an absent one also as "0", "null" or "undefined". */
export function checkEmpty(value: unknown): boolean {
  if (typeof value === 'string') return value === 'undefined' || value === 'null' || Number(value) === 0
  return value === undefined || value === null || value === 0 || value === false
}

let lastUser = { account: '', ids: {} as Readonly<Record<string, string>> }

/**
 * The account of the logged-in user, for comparing it with an earlier one; the empty text for a guest. A user has up to
 * three kinds of id, and binding a phone or a meter adds or removes one. The first kind that was there before and is
 * there now decides whether this is still the same user. Then the account keeps its name. The number of the meter's
 * user comes last, since people who share a meter may share it.
 */
export function getAccount(): string {
  const kinds = { bbs: getbbsUserId(), sso: getSsoId(), user: getUserId() }
  const ids = Object.entries(kinds).filter(([, id]) => !checkEmpty(id))
  if (!ids[0]) return ''
  const common = ids.find(([kind]) => kind in lastUser.ids)
  const isSameUser = !!common && common[1] === lastUser.ids[common[0]]
  lastUser = { account: isSameUser ? lastUser.account : ids[0].join(' '), ids: Object.fromEntries(ids) }
  return lastUser.account
}

export const isLogin = () => getAccount() !== ''
export const isBindPhone = () => !checkEmpty(getSsoId())
export const isBindDevice = () => !checkEmpty(getUserId())
export function isBindDoctor(): boolean {
  const docid = getDocid()
  console.debug('docid', docid)
  return !checkEmpty(docid)
}
export const isDoctor = () => getRole() === '1'
export const isPatient = () => getRole() === '3'

/** Removes the login and its caches. `success` is called when this has been stored. */
export function clear({ success }: { success?: () => void } = {}): void {
  for (const key of [...userStorageKeys, ...cacheStorageKeys]) {
    try {
      removeValue(key)
    } catch (error) {
      console.error('设置缓存数据错误:', error)
    }
  }
  writeValueLater('quorvel_role', '3').then(
    () => success?.(),
    (error: unknown) => console.error('设置缓存数据错误:', error),
  )
}

/** Gives whether the phone has stored the value; if there is no room for it, it lasts until the app ends. */
function write(key: string, value: unknown, options?: { ofUser: boolean }): boolean {
  try {
    writeValue(key, value, options)
    return true
  } catch (error) {
    console.error('设置缓存数据错误:', error)
    return false
  }
}

/** Removes everything that `setUserItem` has stored, and the user's temporary pictures and recordings. */
export function forgetUser(): void {
  try {
    removeUserValues()
  } catch (error) {
    console.error('设置缓存数据错误:', error)
  }
  removeTemporaryFiles()
}

function getText(key: string): string {
  return String(getItem(key))
}
