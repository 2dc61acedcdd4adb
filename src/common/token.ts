import { deleteAlias } from '@/nativeplugins/youMengPushPlugin'
import { showToast } from '@/platform/dialogs'
import { pause } from '@/platform/pause'
import { appEndpoints } from './appEndpoints'
import { getServerTimeStamp } from './dateFormat'
import { events } from './events'
import { RequestFailure } from './failure'
import * as storage from './storage'
import * as toast from './toast'
import { getAPPVersion } from './version'

interface RefreshOptions {
  success?: () => void
  fail?: () => void
  /** Further tries after a failed first one. */
  time?: number
  /**
   * Set by screens that refresh the token whenever they load. A token that came a moment ago is enough for them, and a
   * failure is not shown to the user.
   */
  isRoutine?: boolean
}

interface Refresh {
  /** The user waits for it. */
  isWanted: boolean
  /**
   * The server has been asked and has not answered. Its answer may not contain a change that was saved after the question.
   */
  isAsking: boolean
  done: Promise<void>
}

/** `ended`: the server no longer knows the user. */
type Outcome = 'fresh' | 'failed' | 'refused' | 'ended'

/** The codes with which a server refuses a token: the main server's own, and HTTP's. */
const endsLogin: readonly unknown[] = [4004, 401]
const pauseMs = 500
const momentMs = 10_000
/**
 * How long a new token is taken as valid when the phone cannot tell its end: it names none, or the phone's clock is ahead.
 */
const undatedMs = 10 * 60_000
const refreshFailed = '验证失败,请重新打开APP'

/** The refresh that began last. */
let running: Refresh | undefined
/** Whether the user has read that no token comes. They are not told again at every request until one does. */
let isFailureTold = false
/**
 * The latest token, and when it was asked for (by `performance.now()`): it contains what the server knew of the user then.
 */
let latest = { token: '', knownAt: -Infinity, isDated: true }

type PostToken = (
  endpoint: typeof appEndpoints.RefreshToken,
  payload: { version: string },
  options: { quiet: boolean },
) => Promise<string>
let postToken: PostToken

/**
 * Called once by `request.ts`, with the function that fetches a token. It cannot be imported, since `request.ts` imports
 * this file.
 */
export function refreshThrough(post: PostToken): void {
  postToken = post
}

/** The token that requests carry: the stored one, else the guest's. */
export function getToken(): string {
  return storage.getToken().replace(/^token/, '') || storage.emptyToken
}

/**
 * Stores the token of a new login. If the server has sent no proper token, the login has failed, and the present token
 * stays.
 */
export function setToken(token: string): void {
  if (!token || !isReadable(token)) throw new RequestFailure('refused', 'No token', { text: '登录失败，请重试' })
  const isNext = isOfAnother(token)
  if (isNext) {
    deleteAlias()
    storage.forgetUser()
  }
  if (!keep(token, performance.now())) toast.show('手机存储已满，下次打开需重新登录')
  if (isNext) forgetPump()
}

/** Removes the insulin pump's histories if they belong to the user before, whose login may have ended without a logout. */
function forgetPump(): void {
  import('./vexapumpUtil')
    .then(({ forgetHistoriesOfAnother }) => forgetHistoriesOfAnother())
    .catch((error: unknown) => console.error('forgetPump', error))
}

/**
 * Whether the new token belongs to somebody else than the values kept on the phone. This happens when a logged-in user
 * applies as a counselor with another phone number, and when another user logs in after a login that has ended by itself.
 */
function isOfAnother(token: string): boolean {
  const [owner, next] = [storage.getValuesOwner(), storage.getTokenInfo(token).bbsuserid]
  return !storage.checkEmpty(owner) && !storage.checkEmpty(next) && String(next) !== owner
}

/** A token without an expiry time counts as expired, and one that cannot be read as missing. */
export function isTokenExpired(token: string): boolean {
  if (!isReadable(token)) return true
  const { accessExpire, ExpireTime } = storage.getTokenInfo(token)
  if (!storage.checkEmpty(accessExpire)) return getServerTimeStamp(String(accessExpire)) < Date.now()
  return storage.checkEmpty(ExpireTime) || Number(ExpireTime) * 1000 < Date.now()
}

/** Whether a fresh token should be fetched before the next request. */
export const isTokenDue = (): boolean => isTokenExpired(getToken()) && (latest.isDated || ageOfToken() > undatedMs)

const ageOfToken = (): number => (storage.getToken() === latest.token ? performance.now() - latest.knownAt : Infinity)

/**
 * Fetches a fresh token. It also tells what is new about the user, such as a phone, meter or counselor that they have
 * bound before this call.
 */
export function refreshToken({ success, fail, time, isRoutine = false }: RefreshOptions = {}): void {
  const mayJoin = isRoutine || !running?.isAsking
  const isFresh = isRoutine && ageOfToken() < momentMs
  const refresh = isFresh ? Promise.resolve() : mayJoin ? join(!isRoutine, time) : begin(!isRoutine, time)
  refresh.then(
    () => success?.(),
    () => fail?.(), // the user has been told
  )
}

/**
 * For requests that need any valid token: one refresh serves them all. If it fails, this rejects. The first failure is
 * shown to the user, if they wait for one of the requests. Later ones are only shown for their own actions
 * (`useAction`), since screens that are seen again send requests by themselves.
 */
export const renewToken = ({ quiet = false } = {}): Promise<void> => join(!quiet && !isFailureTold)

function join(isWanted: boolean, furtherTries?: number): Promise<void> {
  if (!running) return begin(isWanted, furtherTries)
  running.isWanted ||= isWanted
  return running.done
}

function begin(isWanted: boolean, furtherTries = 3): Promise<void> {
  const refresh: Refresh = { isWanted, isAsking: false, done: Promise.resolve() }
  running = refresh
  refresh.done = fetchToken(refresh, furtherTries).finally(() => {
    if (running === refresh) running = undefined
  })
  return refresh.done
}

async function fetchToken(refresh: Refresh, furtherTries: number): Promise<void> {
  const version = await getAPPVersion()
  let outcome: Outcome = 'failed'
  for (let triesLeft = furtherTries; triesLeft >= 0 && outcome !== 'ended'; triesLeft--) {
    await pause(pauseMs)
    refresh.isAsking = true
    outcome = await askForToken(version, refresh)
    if (outcome === 'fresh') return
    refresh.isAsking = false
    if (running && running !== refresh) return running.done
  }
  running = undefined // from now on, callers start another refresh
  // A server that refuses again and again will do so for ever; only a new login helps.
  const hasEnded = outcome !== 'failed' && storage.isLogin()
  if (hasEnded) {
    events.emit('loginEnded', {}) // the user reads so when the login page opens
  } else if (refresh.isWanted) {
    isFailureTold = true
    showToast(refreshFailed)
    await pause(pauseMs)
  }
  throw new RequestFailure('unsent', refreshFailed, { text: refreshFailed, isTold: hasEnded || refresh.isWanted })
}

async function askForToken(version: string, { isWanted }: Refresh): Promise<Outcome> {
  if (storage.getToken() && !isReadable(storage.getToken())) storage.setToken('') // no server would take it
  const before = storage.getToken()
  const askedAt = performance.now()
  let failure: unknown
  const token = await postToken(appEndpoints.RefreshToken, { version }, { quiet: !isWanted }).catch(
    (error: unknown) => {
      failure = error
      return ''
    },
  )

  // Meanwhile a login or a later refresh may have stored a newer token, which then stays. After a logout this token is
  // not stored, since a guest needs one of their own.
  const present = storage.getToken()
  const isOfEarlierRefresh = present === latest.token && latest.knownAt < askedAt
  if (present !== before && !isOfEarlierRefresh) return present ? 'fresh' : 'failed'
  if (!token || !isReadable(token))
    return failure instanceof RequestFailure && endsLogin.includes(failure.code) ? 'refused' : 'failed'
  const account = storage.getAccount()
  if (account && isOfGuest(token)) return 'ended'
  if (String(storage.getTokenInfo(token).bbsuserid) !== storage.getbbsUserId()) deleteAlias()
  keep(token, askedAt)
  if (storage.getAccount() !== account) events.emit('tokenOfAnother', {})
  return 'fresh'
}

const isOfGuest = (token: string): boolean => {
  const { bbsuserid, Sso_id, userid } = storage.getTokenInfo(token)
  return [bbsuserid, Sso_id, userid].every(storage.checkEmpty)
}

/** Gives whether the phone has stored the token; if not, it lasts until the app ends. */
function keep(token: string, knownAt: number): boolean {
  isFailureTold = false
  latest = { token, knownAt, isDated: !isTokenExpired(token) }
  return storage.setToken(token)
}

function isReadable(token: string): boolean {
  try {
    return !!storage.getTokenInfo(token)
  } catch {
    return false
  }
}
