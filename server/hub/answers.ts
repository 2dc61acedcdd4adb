/*
 * Handles the negotiate step of the chat hub. A token that belongs to no user gets a 401;
 * otherwise the client receives a fresh id and the offer of WebSockets with text frames as the
 * only transport.
 */
import { randomUUID } from 'node:crypto'
import type { LocalServers } from '../core/localServers'

/** What a SignalR client asks before it opens its socket. */
export default function chatHub({ app, userOf }: LocalServers) {
  app.post('/local/chathub/negotiate', (context) => {
    const token = context.req.header('Authorization')?.replace(/^Bearer /, '') ?? ''
    if (!userOf(token)) return context.body(null, 401)
    const id = randomUUID()
    return context.json({
      negotiateVersion: 1,
      connectionId: id,
      connectionToken: id,
      availableTransports: [{ transport: 'WebSockets', transferFormats: ['Text'] }],
    })
  })
}
