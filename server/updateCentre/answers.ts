/*
 * Plays an update centre for the app. The state held by updateOf(world) selects the answer at each
 * request, so a scenario can change it while the servers run. The check at start offers a package
 * by its cloud name, which the files route turns into an address, while the native check gives the
 * address at once; both addresses lead to the package route at the end.
 */
import type { UpdateAnswer } from '@/platform/updateCentre'
import type { LocalServers } from '../core/localServers'
import { updateOf } from './data'

const packages = '/local/update/packages'
const packageName = 'tangxiaofan-3.6.0.wgt'

/** `updateOf(world)` decides what the checks find. */
export default function updateCentre({ app, world }: LocalServers) {
  const news = { message: '', platform: 'Android', version: '3.6.0', contents: '1. 修复已知问题\n2. 优化使用体验' }
  const none: UpdateAnswer = { result: { code: 0, message: '已经是最新版本' } }

  app.post('/local/update/start', (context) => {
    // A native update is no news for this check, just as the other kinds are none for the native
    // one.
    if (!['silent', 'prompt'].includes(updateOf(world).kind)) return context.json(none)
    return context.json({
      result: {
        ...news,
        code: 101,
        type: 'wgt',
        is_silently: updateOf(world).kind === 'silent',
        url: `cloud://${packageName}`,
      },
    })
  })

  app.post('/local/update/native', (context) => {
    if (updateOf(world).kind !== 'native') return context.json(none)
    // Building on the request's own URL keeps the host and port by which the caller reached the
    // server.
    const url = new URL(`${packages}/${packageName}`, context.req.url).href
    return context.json({ result: { ...news, code: 102, type: 'native_app', is_silently: false, url } })
  })

  // Trades names in the cloud file store for addresses.
  app.post('/local/update/files', (context) => {
    const { fileList } = context.env.payload as { fileList: string[] }
    const addressOf = (name: string) => new URL(`${packages}/${name.replace('cloud://', '')}`, context.req.url).href
    return context.json({ fileList: fileList.map((name) => ({ tempFileURL: addressOf(name) })) })
  })

  app.get(`${packages}/${packageName}`, (context) => context.body('sample package'))
}
