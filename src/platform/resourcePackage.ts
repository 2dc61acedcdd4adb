import { appVersion } from './appVersion'
import { sendHttp, withinTime } from './http'
import { isNewShell, started, timesTried } from './runtime'
import { nativeShell } from './shell'

/*
 * A native shell can run a newer version of the app's files in place of those that it came with. They come as a
 * package, "….wgt", with the company's signatures in a file beside it (`npm run package` writes both). The shell checks
 * the first signature, that of the package. The second one proves which version the package is: else an old package
 * could come back under a new name.
 */
const shellPackages = () => import('@capawesome/capacitor-live-update')

/** A version that has failed to start this often is given up: it would end the app each time. */
const mostTries = 3

/** Always false in a browser, whose server has the newest files. */
export const isResourcePackage = (url: string): boolean => !!nativeShell() && /\.wgt([?#]|$)/i.test(url)

/** "3.6.0" for "https://host/tangxiaofan-3.6.0.wgt?sign=1" */
export const packageVersion = (url: string): string | undefined => /-(\d[\d.]*)\.wgt([?#]|$)/i.exec(url)?.[1]

/** Whether this device can install the package of this name or address. */
export const canInstall = async (url: string): Promise<boolean> => !nativeShell() || isNewShell(url) || canRun(url)

/**
 * Refuses every package if there is no key to check it. Also refuses the running version and versions that failed to
 * start: the app would restart for ever.
 */
async function canRun(url: string): Promise<boolean> {
  const version = isResourcePackage(url) && packageVersion(url)
  if (!version || version === appVersion.name || !import.meta.env.VITE_UPDATE_PUBLIC_KEY) return false
  await started
  const { LiveUpdate } = await shellPackages()
  const { bundleIds: failed } = await LiveUpdate.getBlockedBundles()
  return !failed.includes(version) && timesTried(version) < mostTries
}

interface PackageDownload {
  /** The address of the signatures. If left out, it is the package's address with ".sig" after ".wgt". */
  signatureUrl?: string
  /** How long the caller waits, in ms. The download goes on after that, so that the next try finds it done. */
  timeout: number
  signal?: AbortSignal
  /** Only called where the server says how large the package is. */
  onProgress?: (percent: number) => void
}

/**
 * The running downloads by version. The shell does not stop a download when its caller gives up. A second download of
 * the same version would run beside the first and then be refused.
 */
const downloads = new Map<string, Promise<void>>()

/** Downloads a package, which `restartApp` can then run. Rejects when it has not come in time. */
export async function fetchResources(url: string, { timeout, signal, ...download }: PackageDownload): Promise<void> {
  const version = packageVersion(url)
  if (!version || !(await canRun(url))) throw new Error('install:fail not a package for this device')
  await withinTime('downloadFile', timeout, signal, (stopped) => fetchPackage(version, url, download, stopped))
  await removeOthers(version).catch(console.warn)
}

/** What the next start runs has to stay, or an iPhone would end the app at every start. */
async function removeOthers(version: string): Promise<void> {
  const { LiveUpdate } = await shellPackages()
  const { bundleId: running } = await LiveUpdate.getCurrentBundle()
  const { bundleId: next } = await LiveUpdate.getNextBundle()
  const { bundleIds } = await LiveUpdate.getDownloadedBundles()
  for (const bundleId of bundleIds)
    if (![version, running, next].includes(bundleId)) await LiveUpdate.deleteBundle({ bundleId })
}

async function fetchPackage(
  version: string,
  url: string,
  { signatureUrl = url.replace(/\.wgt/i, '$&.sig'), onProgress }: Pick<PackageDownload, 'signatureUrl' | 'onProgress'>,
  stopped: AbortSignal,
): Promise<void> {
  const { LiveUpdate } = await shellPackages()
  const isOnPhone = async () => (await LiveUpdate.getDownloadedBundles()).bundleIds.includes(version)
  if (await isOnPhone()) return // an earlier download went on after the user had left
  const { statusCode, data } = await sendHttp({ url: signatureUrl, signal: stopped })
  const [signature = '', ofVersion = ''] = String(data).split('\n')
  if (statusCode !== 200 || !(await isSigned(`${version} ${signature}`, ofVersion)))
    throw new Error('install:fail no signature for this version')
  const listener = await LiveUpdate.addListener('downloadBundleProgress', ({ bundleId, progress }) => {
    if (bundleId === version && progress >= 0) onProgress?.(Math.floor(progress * 100))
  })
  const download = downloads.get(version) ?? LiveUpdate.downloadBundle({ bundleId: version, url, signature })
  downloads.set(version, download)
  try {
    await download
  } catch (error) {
    if (!(await isOnPhone())) throw error // the download of an earlier try may have ended first
  } finally {
    downloads.delete(version)
    void listener.remove()
  }
}

/** Whether the text was signed with the company's key. */
async function isSigned(text: string, signature: string): Promise<boolean> {
  const bytes = (base64: string) => Uint8Array.from(atob(base64), (byte) => byte.charCodeAt(0))
  const kind = { name: 'RSASSA-PKCS1-v1_5', hash: 'SHA-256' }
  const key = await crypto.subtle.importKey('spki', bytes(import.meta.env.VITE_UPDATE_PUBLIC_KEY), kind, false, [
    'verify',
  ])
  return crypto.subtle.verify(kind, key, bytes(signature), new TextEncoder().encode(text))
}
