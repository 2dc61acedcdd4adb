import { sendHttp, withinTime } from './http'
import { nativeShell } from './shell'

/*
 * A native shell can run a newer version of the app's files in place of those that it came with. They come as a package,
 * "….wgt", with the company's signature in a file beside it (`npm run package` writes both). The shell checks the signature.
 */
const shellPackages = () => import('@capawesome/capacitor-live-update')

/** A browser has no use for them: its server has the newest files. */
export const isResourcePackage = (url: string): boolean => !!nativeShell() && /\.wgt([?#]|$)/i.test(url)

/** "3.6.0" for "https://host/tangxiaofan-3.6.0.wgt?sign=1" */
export const packageVersion = (url: string): string | undefined => /-(\d[\d.]*)\.wgt([?#]|$)/i.exec(url)?.[1]

/**
 * Not without a key to check it. And neither the version that runs, whatever it calls itself, nor one that did not start: the
 * app would restart for ever.
 */
export async function canRun(url: string): Promise<boolean> {
  const version = isResourcePackage(url) && packageVersion(url)
  if (!version || !import.meta.env.VITE_UPDATE_PUBLIC_KEY) return false
  await started
  const { LiveUpdate } = await shellPackages()
  const [running, failed] = await Promise.all([LiveUpdate.getCurrentBundle(), LiveUpdate.getBlockedBundles()])
  return running.bundleId !== version && !failed.bundleIds.includes(version)
}

interface PackageDownload {
  /** Where the signature lies, if not under the package's address and ".sig". */
  signatureUrl?: string
  /** Milliseconds until nothing is installed any more. The shell itself goes on with the download. */
  timeout: number
  signal?: AbortSignal
  /** Only called where the server says how large the package is. */
  onProgress?: (percent: number) => void
}

/** Downloads a package. The next restart runs it. Rejects when the present version stays. */
export async function installResources(url: string, { timeout, signal, ...download }: PackageDownload): Promise<void> {
  const version = packageVersion(url)
  if (!version || !(await canRun(url))) throw new Error('install:fail not a package for this device')
  const { LiveUpdate } = await shellPackages()
  await withinTime('downloadFile', timeout, signal, (stopped) => fetchPackage(version, url, download, stopped))
  await LiveUpdate.setNextBundle({ bundleId: version })
}

async function fetchPackage(
  version: string,
  url: string,
  { signatureUrl = url.replace(/\.wgt/i, '$&.sig'), onProgress }: Pick<PackageDownload, 'signatureUrl' | 'onProgress'>,
  stopped: AbortSignal,
): Promise<void> {
  const { LiveUpdate } = await shellPackages()
  const { bundleIds } = await LiveUpdate.getDownloadedBundles()
  if (bundleIds.includes(version)) return // the last try ended before it had come
  const { statusCode, data } = await sendHttp({ url: signatureUrl, signal: stopped })
  if (statusCode !== 200) throw new Error('install:fail no signature')
  const listener = await LiveUpdate.addListener('downloadBundleProgress', ({ bundleId, progress }) => {
    if (bundleId === version && progress >= 0) onProgress?.(Math.floor(progress * 100))
  })
  try {
    await LiveUpdate.downloadBundle({ bundleId: version, url, signature: String(data).trim() })
  } finally {
    void listener.remove()
  }
}

/** Only then does the shell know the version that it has just gone back from. */
let started: Promise<unknown> | undefined

/**
 * Tells the native shell that this version of the app has started. A shell that does not hear it within `readyTimeout`
 * (capacitor.config.ts) goes back to the files that it came with.
 */
export function confirmStart(): void {
  if (!nativeShell()) return
  started = shellPackages()
    .then(({ LiveUpdate }) => LiveUpdate.ready())
    .catch(console.warn)
}
