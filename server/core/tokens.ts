import { createHmac, timingSafeEqual } from 'node:crypto'
import type { TokenClaims as AppClaims } from '@/common/storage'
import { meterOf } from '../glucoseMeter/data'
import { readTime, timeText } from '../world/times'
import type { User } from '../world/users'
import type { World } from '../world/world'

/** The claims that the app reads; ids of things that are not bound are empty. */
export type TokenClaims = Partial<Record<keyof AppClaims, string | number>>

const signingKey = 'local sample servers'
/** Short, so that developers who work with the app for a day also see the token being refreshed. */
const validForMs = 2 * 60 * 60_000

/** The claims of a user's current state; without a user those of a logged-out phone. */
export function claimsOf(user: User | undefined, world: World): TokenClaims {
  const text = (id: number | undefined) => (id ? String(id) : '')
  const phoneBound = !!user?.phone
  const deviceBound = user?.role === '1' || (!!user && !!meterOf(user))
  const counselor = user?.role === '3' ? world.users.counselorOf(user) : undefined
  return {
    userid: deviceBound ? text(user?.userNumber) : '',
    hosid: text(user?.role === '1' ? user.hospitalId : counselor?.hospitalId),
    docid: text(counselor?.userNumber),
    shopusername: user && phoneBound ? `糖小帆${user.id}` : '',
    phone: user?.phone ?? '',
    bbsuserid: text(user?.id),
    shopuserid: phoneBound ? text(user?.shopUserId) : '',
    roleid: user?.role ?? '3',
    Sso_id: phoneBound ? text(user?.ssoId) : '',
  }
}

/** Signs a token with these claims. It is valid for two hours, unless the claims say when it ends. */
export function signToken(claims: TokenClaims, now: Date): string {
  const hasEnd = 'accessExpire' in claims || 'ExpireTime' in claims
  const expiry = hasEnd ? {} : { accessExpire: timeText(new Date(now.getTime() + validForMs)) }
  const signed = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode({ ...claims, ...expiry })}`
  return `${signed}.${signature(signed).toString('base64url')}`
}

/** The claims of a token that these servers signed; undefined for any other text. */
export function readToken(token: string): TokenClaims | undefined {
  const [header, payload, given, ...rest] = token.split('.')
  if (!header || !payload || !given || rest.length) return undefined
  const expected = signature(`${header}.${payload}`)
  const received = Buffer.from(given, 'base64url')
  if (received.length !== expected.length || !timingSafeEqual(received, expected)) return undefined
  return JSON.parse(Buffer.from(payload, 'base64url').toString()) as TokenClaims
}

export function isExpired({ accessExpire, ExpireTime }: TokenClaims, now: Date): boolean {
  if (accessExpire) return readTime(String(accessExpire)) < now
  return !ExpireTime || Number(ExpireTime) * 1000 < now.getTime()
}

function encode(part: object): string {
  return Buffer.from(JSON.stringify(part)).toString('base64url')
}

function signature(text: string): Buffer {
  return createHmac('sha256', signingKey).update(text).digest()
}
