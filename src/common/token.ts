import { showToast } from '@/platform/dialogs'
import { appEndpoints } from './appEndpoints'
import { getTimeStamp } from './dateFormat'
import * as storage from './storage'
import { getAPPVersion } from './version'

export { setToken } from './storage'

export interface RefreshOptions {
  success?: () => void
  fail?: () => void
  /** Further tries after a failed first one. */
  time?: number
}

const pauseMs = 500
/** What the user reads, and what the requests that waited are rejected with. */
export const refreshFailed = '验证失败,请重新打开APP'

type PostToken = (endpoint: typeof appEndpoints.RefreshToken, payload: { version: string }) => Promise<string>
let postToken: PostToken

/** The request layer, which needs this module for its headers, hands over the call that fetches a token. */
export function refreshThrough(post: PostToken): void {
  postToken = post
}

/** The token that requests carry: the stored one, else the guest's. */
export function getToken(): string {
  return storage.getToken().replace(/^token/, '') || storage.emptyToken
}

/** A token that names no end counts as expired. Throws when the token cannot be read. */
export function isTokenExpired(token: string): boolean {
  const { accessExpire, ExpireTime } = storage.getTokenInfo(token)
  if (!storage.checkEmpty(accessExpire)) return getTimeStamp(String(accessExpire)) < Date.now()
  return storage.checkEmpty(ExpireTime) || Number(ExpireTime) * 1000 < Date.now()
}

/** Fetches a fresh token, which also brings what the server has changed of the user: a bound phone, meter or counselor. */
export function refreshToken({ success, fail, time = 3 }: RefreshOptions = {}): void {
  fetchToken(time).then(
    () => success?.(),
    () => {
      showToast(refreshFailed)
      if (fail) setTimeout(fail, pauseMs)
    },
  )
}

async function fetchToken(triesLeft: number): Promise<void> {
  const version = await getAPPVersion()
  await new Promise((resolve) => setTimeout(resolve, pauseMs))
  const account = storage.getAccount()
  try {
    const token = await postToken(appEndpoints.RefreshToken, { version })
    if (!token) throw new Error('The server sent no token')
    storage.getTokenInfo(token) // one that cannot be read would stop every request, the login's too
    // Who logged out meanwhile must not come back, and who logged in must not be replaced. The next try is for the present user.
    if (storage.getAccount() !== account) throw new Error('The user has changed')
    storage.setToken(token)
  } catch (failure) {
    if (triesLeft <= 0) throw failure
    await fetchToken(triesLeft - 1)
  }
}
