/*
 * Opens the whole app and counts the token requests that two tabs cause together.
 */
import { expect, it } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { eventually, openApp, servers } from '../../testing/app'
import { accountEndpoints } from '@/api/account'
import { appEndpoints } from './appEndpoints'
import { events } from './events'
import { getToken, getTokenInfo, setToken } from './storage'

it('needs one refresh for the home and the account tab on an expired token', async () => {
  const app = await openApp('/pages/index/index/index', { as: 'patient' })
  await eventually(() => expect(servers.sentTo(appEndpoints.RefreshToken)).toHaveLength(1))
  // Stored past `token.ts`, whose latest token it no longer matches, so it cannot pass for one
  // that came a moment ago.
  setToken(signToken({ ...(getTokenInfo(getToken()) as object), accessExpire: '2024-03-05 09:00:00' }, new Date()))

  events.emit('refreshIndexPage', {})
  await app.tap('我的')
  await eventually(() => expect(servers.sentTo(accountEndpoints.getUserInfo)).toHaveLength(1))
  // One from the opening, one shared by both tabs.
  expect(servers.sentTo(appEndpoints.RefreshToken)).toHaveLength(2)
})
