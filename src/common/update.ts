import { downloadFile } from '@/platform/http'
import { readValue, removeValue, writeValue, writeValueLater } from '@/platform/keyValue'
import { openPage, pageUrl } from '@/platform/navigation'
import { canInstall, fetchResources, isResourcePackage, packageVersion } from '@/platform/resourcePackage'
import { closeSplash, installPackage, mayRestart, restartApp } from '@/platform/runtime'
import { checkStartUpdate, temporaryFileUrls, type UpdateAnswer, type UpdateResult } from '@/platform/updateCentre'
import { envConfig } from './envConfig'
import { compare, getAPPVersion } from './version'

/** Under this key the upgrade prompt finds the update that it offers. */
export const packageInfoKey = '__package_info__'
/** Under this key stands the package for which the user has waited behind the opening picture. */
const awaitedKey = 'awaitedPackage'
const momentMs = 3_000

/**
 * Checks for an update at the start of the app. Ends when the upgrade prompt opens, and rejects if there is nothing that
 * this device can install or a step has failed. Before either, it closes the opening picture. After a silent installation
 * the app restarts instead, unless somebody uses it already.
 */
export async function update(check = checkStartUpdate()): Promise<UpdateAnswer> {
  try {
    const answer = await check
    const { result } = answer
    if (!result || !(result.code > 0)) {
      if (result?.code) console.error('update', result.message)
      throw answer
    }
    const { url = '' } = result
    if (await canInstall(url)) {
      const [file, signature] = await temporaryFileUrls(isResourcePackage(url) ? [url, `${url}.sig`] : [url])
      if (!file?.tempFileURL) throw new Error('The update has no package')
      result.url = file.tempFileURL
      if (signature) result.signatureUrl = signature.tempFileURL
      if (result.is_silently) {
        if (isResourcePackage(url)) waitOnce(url)
        await installUpdate(result.url, { force: false, signatureUrl: result.signatureUrl, timeout: 90_000 })
        return await new Promise<never>(() => {}) // the restart ends everything
      }
    } else if (!isStorePage(url)) throw answer
    closeSplash()
    offerUpdate(result)
    return answer
  } catch (failure) {
    if (failure instanceof Error) console.error('update', failure.message)
    closeSplash()
    throw failure
  }
}

/**
 * The user waits for a package only once. On a slow line they would otherwise wait at every start, and never long
 * enough if they soon leave. The second time the opening picture closes, and the package comes while they use the app.
 */
function waitOnce(name: string): void {
  if (readValue(awaitedKey) === name) setTimeout(closeSplash, momentMs)
  else writeValueLater(awaitedKey, name).catch(console.warn)
}

/** Whether the address is that of a file to install. An update may name the app's page in a store instead. */
export const isPackage = (url: string): boolean => /\.(apk|wgt)([?#]|$)/i.test(url)
export const isStorePage = (url: string): boolean =>
  !isPackage(url) && (isSafeAddress(url) || /^(itms-appss?|market):/i.test(url)) // the stores of iPhones and Android phones

/** Hands an update to the upgrade prompt. */
export function offerUpdate(result: UpdateResult): void {
  writeValue(packageInfoKey, result)
  openPage(pageUrl('/pages/update/upgrade-popup', { local_storage_key: packageInfoKey })).catch(() => {
    console.error('更新弹框跳转失败')
    removeValue(packageInfoKey)
  })
}

interface Installation {
  /** The user wants it: the package may be older than the present version, and the app restarts under their eyes. */
  force: boolean
  signatureUrl?: string
  timeout: number
  signal?: AbortSignal
  /** How much of the package is there, in per cent. */
  onProgress?: (percent: number) => void
}

/** Downloads and installs a package, after which the app restarts. Rejects when the present version goes on. */
export async function installUpdate(url: string, { force, signatureUrl, ...transfer }: Installation): Promise<void> {
  if (!isSafeAddress(url)) throw new Error('A package must come from an https address')
  let newVersion: string | undefined
  if (isResourcePackage(url)) {
    newVersion = packageVersion(url)
    if (!force && compare(newVersion, await getAPPVersion()) !== 1) throw new Error('install:fail no newer version')
    await fetchResources(url, { signatureUrl, ...transfer })
  } else {
    const { statusCode, tempFilePath } = await downloadFile({ url, ...transfer })
    if (statusCode !== 200) throw new Error(`downloadFile:fail status ${statusCode}`)
    transfer.signal?.throwIfAborted()
    await installPackage(tempFilePath, { force })
  }
  if (!force && !mayRestart()) throw new Error('The next start runs the new version')
  setTimeout(restartApp, 300, newVersion)
}

/**
 * Whether an address can be trusted with a package: without https, anybody between phone and server could exchange it. A
 * developer's own servers have no https and are trusted.
 */
export function isSafeAddress(url: string): boolean {
  return /^https:\/\//i.test(url) || (envConfig.environment === 'development' && /^(\/|http:\/\/)/i.test(url))
}
