import { addressFromOutside } from '@/platform/navigation'
import { type ScreenHandle, seenScreen } from '@/platform/screenHandle'
import { checkLogin } from './loginUtil'

/**
 * What a server may ask the app to do when a picture, a tile or a notice is tapped. It comes as JSON text, such as
 * `{"kind":"openPage","route":"pages/shop/shop-detail/shop-detail","query":{"proId":12}}`.
 */
export type ServerAction =
  | { kind: 'openPage'; route: string; query: Readonly<Record<string, unknown>> }
  /** An address of the web, and the colour of the title bar above it. */
  | { kind: 'openWebPage'; url: string; color?: string }
  /** The chat with the patient's counselor. */
  | { kind: 'toChatMessage' }
  /** The Wi-Fi set-up of the patient's glucose meter. */
  | { kind: 'openConfigNetworkPage' }
  | { kind: 'openLiveRoom'; liveId: number | string }
  /** The readings taken on a hospital ward, after the patient's identity card where the ward needs it. */
  | { kind: 'openWardGlucose' }

/** The actions that need requests and helpers of higher layers. `screen` is the one with the tap. */
interface ServerActionRoads {
  toChatMessage(screen: ScreenHandle): unknown
  openConfigNetworkPage(screen: ScreenHandle): unknown
  openLiveRoom(screen: ScreenHandle, liveId: number | string): unknown
  openWardGlucose(screen: ScreenHandle): unknown
}

let loadRoads: () => Promise<ServerActionRoads>

/** The app hands these in at its start; they are loaded with the first action that needs them. */
export function provideServerActionRoads(load: () => Promise<ServerActionRoads>): void {
  loadRoads = load
}

/** Carries out the action of a server's text in the background. A text that names no action does nothing. */
export function runServerAction(text?: string): void {
  if (!text) return
  const action = parseServerAction(text)
  if (!action) return console.log('no server action:', text)
  run(action, seenScreen()).catch((error: unknown) => console.log('server action', action.kind, error))
}

export function parseServerAction(text: string): ServerAction | undefined {
  const given = readRecord(text)
  switch (given?.kind) {
    case 'openPage': {
      const { route, query = {} } = given
      return isRoute(route) && isRecord(query) ? { kind: 'openPage', route, query } : undefined
    }
    case 'openWebPage': {
      const { url, color } = given
      if (typeof url !== 'string' || !/^https?:\/\//i.test(url)) return undefined
      return { kind: 'openWebPage', url, ...(typeof color === 'string' && { color }) }
    }
    case 'openLiveRoom': {
      const { liveId } = given
      return liveId && (typeof liveId === 'string' || typeof liveId === 'number')
        ? { kind: 'openLiveRoom', liveId }
        : undefined
    }
    case 'toChatMessage':
    case 'openConfigNetworkPage':
    case 'openWardGlucose':
      return { kind: given.kind }
    default:
      return undefined
  }
}

/** Areas whose screens show the user's own records. A guest logs in first, since the servers refuse guests. */
const ownRecords = /^\/pages\/(patient|glucose|bite|sport|body-physical|ppscale|vexapump|doctor)\//

async function run(action: ServerAction, screen: ScreenHandle): Promise<unknown> {
  switch (action.kind) {
    case 'openPage': {
      const address = addressFromOutside(action.route, action.query)
      if (!ownRecords.test(address)) return screen.open(address)
      return checkLogin({ success: () => screen.open(address) })
    }
    case 'openWebPage':
      return screen.open('/pages/web/zeph-share/index', { url: action.url, color: action.color })
    case 'openLiveRoom':
      return (await loadRoads()).openLiveRoom(screen, action.liveId)
    default:
      return (await loadRoads())[action.kind](screen)
  }
}

const isRoute = (value: unknown): value is string => typeof value === 'string' && /^\/?pages\/[\w/-]+$/.test(value)
const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

function readRecord(text: string): Record<string, unknown> | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return isRecord(value) ? value : undefined
  } catch {
    return undefined
  }
}
