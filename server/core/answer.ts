import { bbsuserId } from '@/common/ids'
import type { Call } from './calls'
import type { Route } from './family'
import { Refusal, refusalCode, refuse } from './refuse'
import { isExpired } from './tokens'
import type { User } from '../world/users'
import type { World } from '../world/world'

interface Answer {
  status: 200 | 401 | 404 | 405
  body: object
}

/** Carries out one call of a server family: tests method and token, runs the handler, wraps what it answers or refuses. */
export async function answer(call: Call, route: Route | undefined, world: World): Promise<Answer> {
  if (!route) return { status: 404, body: { Message: `No local server answers ${call.path} (${call.family})` } }
  if (route.method !== call.method) return { status: 405, body: { Message: `${call.path} takes ${route.method}` } }

  const { envelope, check } = route.family
  // The app's uploads bypass its request layer and send the token in one header only.
  const isTokenComplete = route.isUpload || call.headers.get('Authorization') === `Bearer ${call.headers.get('Token')}`
  if (!call.claims || !isTokenComplete) return { status: 401, body: { Message: 'No valid token' } }
  try {
    const user = callerOf(call, route, world)
    check?.(call)
    return { status: 200, body: envelope.success((await route.handler(call.payload, user, call)) ?? null) }
  } catch (error) {
    if (error instanceof Refusal) return { status: 200, body: envelope.refusal(error.code, error.message) }
    throw error
  }
}

function callerOf({ claims = {} }: Call, { admits, family: { envelope } }: Route, world: World): User | undefined {
  const user = world.users.get(bbsuserId(claims.bbsuserid ?? ''))
  if (admits === 'expired') return user
  // Users who signed up before a restart are unknown now. "Expired" makes the app fetch a logged-out token.
  const isForgotten = !!claims.bbsuserid && !user
  if (isForgotten || isExpired(claims, world.now())) refuse(envelope.tokenExpired, '登录已过期')
  if (!user && admits !== 'anyone') refuse(envelope.loginNeeded, '请先登录')
  if (user?.role === '1' && admits === 'patients') refuse(refusalCode.refused, '该功能仅供患者使用')
  if (user?.role === '3' && admits === 'counselors') refuse(refusalCode.refused, '该功能仅供咨询师使用')
  return user
}
