import type { Off } from './events'
import { nativeShell } from './shell'

export interface SystemInfo {
  platform: 'android' | 'ios'
  /** The phone's model and its maker in small letters; empty where a browser does not tell. */
  model: string
  brand: string
  deviceType: 'phone' | 'pad' | 'pc'
  /** The system with its version, such as "Android 14", and the version alone. */
  system: string
  version: string
  /** Only on Android. */
  androidApiLevel?: number
  statusBarHeight: number
  screenWidth: number
  screenHeight: number
  windowWidth: number
  windowHeight: number
  pixelRatio: number
}

export type NetworkType = 'wifi' | 'cellular' | 'none' | 'unknown'

/** What is neither an iPhone nor an iPad counts as Android, a desktop browser too. */
export function platformName(): 'android' | 'ios' {
  const native = nativeShell()?.getPlatform()
  if (native === 'ios' || native === 'android') return native
  return /iPhone|iPod/.test(navigator.userAgent) || isPad() ? 'ios' : 'android'
}

export async function systemInfo(): Promise<SystemInfo> {
  return {
    platform: platformName(),
    ...(nativeShell() ? await deviceOfShell() : deviceOfBrowser()),
    statusBarHeight: statusBarHeight(),
    screenWidth: screen.width,
    screenHeight: screen.height,
    windowWidth: innerWidth,
    windowHeight: innerHeight,
    pixelRatio: devicePixelRatio,
  }
}

export async function networkType(): Promise<NetworkType> {
  if (nativeShell()) {
    const { Network } = await import('@capacitor/network')
    return (await Network.getStatus()).connectionType
  }
  if (!navigator.onLine) return 'none'
  const type = connection()?.type
  if (type === 'wifi' || type === 'ethernet') return 'wifi'
  return type === 'cellular' ? 'cellular' : 'unknown'
}

export function onNetworkChange(listener: (type: NetworkType) => void): Off {
  if (nativeShell()) {
    const handle = import('@capacitor/network').then(({ Network }) =>
      Network.addListener('networkStatusChange', ({ connectionType }) => listener(connectionType)),
    )
    return () => void handle.then(({ remove }) => remove())
  }
  const stop = new AbortController()
  let last: NetworkType | undefined
  const tell = async () => {
    const type = await networkType()
    if (type === last || stop.signal.aborted) return // the browser's events overlap
    last = type
    listener(type)
  }
  void networkType().then((type) => {
    last ??= type
  })
  for (const event of ['online', 'offline']) addEventListener(event, tell, stop)
  connection()?.addEventListener('change', tell, stop)
  return () => stop.abort()
}

/** Known to Chromium only. */
const connection = () => (navigator as { connection?: EventTarget & { type?: string } }).connection

/** An iPad's browser calls itself a Mac; no Mac has a touch screen. */
const isPad = () =>
  /iPad/.test(navigator.userAgent) || (/Macintosh/.test(navigator.userAgent) && navigator.maxTouchPoints > 1)

type Device = Pick<SystemInfo, 'model' | 'brand' | 'deviceType' | 'system' | 'version' | 'androidApiLevel'>

async function deviceOfShell(): Promise<Device> {
  const { Device } = await import('@capacitor/device')
  const { model, manufacturer, operatingSystem, osVersion, androidSDKVersion } = await Device.getInfo()
  return {
    model,
    brand: manufacturer.toLowerCase(),
    deviceType: isPad() || Math.min(screen.width, screen.height) >= 600 ? 'pad' : 'phone',
    system: `${operatingSystem === 'ios' ? 'iOS' : 'Android'} ${osVersion}`,
    version: osVersion,
    androidApiLevel: androidSDKVersion,
  }
}

function deviceOfBrowser(): Device {
  const [, android, androidModel = ''] =
    /Android ([\d.]+)(?:; ([^;)]+?))?(?: Build|[;)])/.exec(navigator.userAgent) ?? []
  if (android) {
    const deviceType = /Mobile/.test(navigator.userAgent) ? 'phone' : 'pad'
    return { model: androidModel, brand: '', deviceType, system: `Android ${android}`, version: android }
  }
  if (platformName() === 'ios') {
    const version = (/OS (\d+(?:_\d+)*)/.exec(navigator.userAgent)?.[1] ?? '').replaceAll('_', '.')
    const [model, deviceType] = isPad() ? (['iPad', 'pad'] as const) : (['iPhone', 'phone'] as const)
    return { model, brand: 'apple', deviceType, system: `iOS ${version}`.trim(), version }
  }
  return { model: '', brand: '', deviceType: 'pc', system: '', version: '' }
}

/** How far the status bar lies over the page. Android web views older than 140 begin below it. */
export function statusBarHeight(): number {
  // Measuring an element would lay out the whole page at the start of the app.
  return parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--safe-top')) || 0
}
