import { sendHttp } from './http'
import { DeviceFailure, type FailureReason, pluginErrorCode } from './media/deviceFailure'
import { toGcj02 } from './media/gcj02'
import { nativeShell } from './shell'

/** Where the phone is, in GCJ-02 coordinates. A name that the geocoder does not give is empty. */
interface Place {
  latitude: number
  longitude: number
  province: string
  city: string
}

/** Province and city need no satellite fix, and one of the last minutes is as good as a new one. */
const positionOptions: PositionOptions = { enableHighAccuracy: false, timeout: 15_000, maximumAge: 5 * 60_000 }
const geocoderTimeoutMs = 10_000

/** Asks the phone for its position and the geocoder for the names. Rejects with a `DeviceFailure`. */
export async function currentPlace(): Promise<Place> {
  const { latitude, longitude } = await currentPosition()
  const position = toGcj02(latitude, longitude)
  return { ...position, ...(await namesOf(position)) }
}

async function currentPosition(): Promise<{ latitude: number; longitude: number }> {
  try {
    return await (nativeShell() ? positionOfShell() : positionOfBrowser())
  } catch (error) {
    if (error instanceof DeviceFailure) throw error
    const reason = reasonOf(error)
    throw new DeviceFailure(reason, messages[reason], { cause: error })
  }
}

async function positionOfShell(): Promise<{ latitude: number; longitude: number }> {
  const { Geolocation } = await import('@capacitor/geolocation')
  try {
    return (await Geolocation.getCurrentPosition(positionOptions)).coords
  } catch (error) {
    if (reasonOf(error) !== 'timeout' || nativeShell()?.getPlatform() !== 'android') throw error
    // Without Google's services the plug-in hears satellites alone, and none indoors. The web view knows networks, too.
    return positionOfBrowser()
  }
}

async function positionOfBrowser(): Promise<{ latitude: number; longitude: number }> {
  if (!('geolocation' in navigator)) throw new DeviceFailure('missing', messages.missing)
  const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, positionOptions),
  )
  return coords
}

const messages = {
  refused: '没有定位权限，请在系统设置中允许使用位置信息',
  missing: '当前环境不支持定位',
  timeout: '定位超时，请稍后再试',
  failed: '暂时无法获取位置信息',
}

/** The browser's codes, and those of the native plug-in (not allowed, switched off, switching on refused, too late). */
const reasonByCode: Partial<Record<string, Exclude<FailureReason, 'tooLong'>>> = {
  1: 'refused',
  3: 'timeout',
  'OS-PLUG-GLOC-0003': 'refused',
  'OS-PLUG-GLOC-0007': 'refused',
  'OS-PLUG-GLOC-0008': 'refused',
  'OS-PLUG-GLOC-0009': 'refused',
  'OS-PLUG-GLOC-0010': 'timeout',
  'OS-PLUG-GLOC-0017': 'refused',
}
const reasonOf = (error: unknown) => reasonByCode[pluginErrorCode(error)] ?? 'failed'

async function namesOf(position: { latitude: number; longitude: number }): Promise<{ province: string; city: string }> {
  const answer = await sendHttp({
    url: import.meta.env.VITE_GEOCODER_URL,
    data: position,
    timeout: geocoderTimeoutMs,
  }).catch((error: unknown) => {
    throw new DeviceFailure('failed', messages.failed, { cause: error })
  })
  const names = answer.statusCode === 200 ? (answer.data as { province?: unknown; city?: unknown } | null) : null
  const province = typeof names?.province === 'string' ? names.province : ''
  const city = typeof names?.city === 'string' ? names.city : ''
  if (!province && !city) throw new DeviceFailure('failed', messages.failed)
  return { province, city }
}
