/*
 * Serves files under one path from three sources: uploads held by the file store, pictures drawn
 * from the address itself, and a folder on disk. The province list is built from the world's data.
 * What cannot be found gets a 404.
 */
import { readFile } from 'node:fs/promises'
import { join, normalize } from 'node:path'
import { getMimeType } from 'hono/utils/mime'
import { withOrigin } from '../core/fileStore'
import type { LocalServers } from '../core/localServers'
import { drawPicture } from '../core/pictures'
import { provinces } from '../world/provinces'

const folder = join(import.meta.dirname, '../files')

/** The static file and picture host: what users uploaded, pictures drawn on request, and the files in `server/files`. */
export default function fileHost({ app, files }: LocalServers) {
  app.get('/local/files/uploads/:name', (context) => {
    const file = files.read(context.req.param('name'))
    return file ? context.body(file.bytes, 200, { 'Content-Type': file.type }) : context.notFound()
  })

  // The pattern lets only names ending in `.svg` through; the ending is cut off before the text is
  // drawn.
  app.get('/local/files/drawn/:shape/:text{.+\\.svg}', (context) => {
    const picture = drawPicture(context.req.param('shape'), context.req.param('text').replace(/\.svg$/, ''))
    return picture ? context.body(picture, 200, { 'Content-Type': 'image/svg+xml' }) : context.notFound()
  })

  // Must stand before the wildcard route, which matches this path too and would look for a file
  // instead.
  app.get('/local/files/app/provinces.json', (context) =>
    context.json({
      code: 200,
      msg: '',
      data: provinces.map(({ name, cities }) => ({ province: name, citys: cities.map(([city]) => city) })),
    }),
  )

  app.get('/local/files/*', async (context) => {
    // Normalised from its root, a path cannot climb out of the folder.
    const path = normalize(decodeURIComponent(context.req.path).slice('/local/files'.length))
    // A failed read, be it a missing file or a folder, becomes undefined and then a 404.
    const bytes = await readFile(join(folder, path)).catch(() => undefined)
    if (!bytes) return context.notFound()
    const type = getMimeType(path) ?? 'application/octet-stream'
    // JSON goes through `withOrigin` as text, together with the request's address; other files go
    // out as unchanged bytes.
    const content = type.includes('json') ? withOrigin(bytes.toString(), context.req.url) : new Uint8Array(bytes)
    return context.body(content, 200, { 'Content-Type': type })
  })
}
