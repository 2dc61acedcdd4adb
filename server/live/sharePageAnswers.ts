/*
 * Serves a plain web page that plays a live room's video, found by the id in the address. An
 * unknown room gets the not-found reply.
 */
import { html } from 'hono/html'
import type { LocalServers } from '../core/localServers'
import { findLiveRoom } from './data'

/** Where a shared live room is watched without the app. */
export default function sharePage({ app, world }: LocalServers) {
  app.get('/local/community/live', (context) => {
    const room = findLiveRoom(world, context.req.query('id') ?? '')
    if (!room) return context.notFound()
    // Hono's html tag escapes the values put into it, so a room's name appears as text and not as
    // markup.
    return context.html(
      html`<!doctype html>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <link rel="stylesheet" href="/static/html/page.css" />
        <title>${room.Name}</title>
        <h1>${room.Name}</h1>
        <video src="${room.Path}" poster="${room.CoverImg}" controls playsinline style="width: 100%"></video>`,
    )
  })
}
