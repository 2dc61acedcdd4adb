import { generateKeyPairSync, verify } from 'node:crypto'
import { signPackage } from '../scripts/signPackage'

type Plugin = (typeof import('@capawesome/capacitor-live-update'))['LiveUpdate']
type Started = (version: string) => unknown

const { privateKey, publicKey } = generateKeyPairSync('rsa', { modulusLength: 2048 })
/** With this key the app checks that a package is the company's. */
export const packageKey = publicKey.export({ type: 'spki', format: 'der' }).toString('base64')
export const foreignKey = generateKeyPairSync('rsa', { modulusLength: 2048 }).privateKey
export const signed = (content: string, version: string, key = privateKey) =>
  signPackage(Buffer.from(content), version, key)

/**
 * The part of a native shell that runs the app's files. It fetches packages, checks and keeps them, and starts the app with one.
 * If a version does not say within 30 s that it has started, the shell goes back to its own files. `started` hears of every start.
 */
export function createShellPackages(own: string, started: Started = () => undefined) {
  const kept = new Set<string>()
  const blocked = new Set<string>()
  let running = own
  let next = own
  let waiting: ReturnType<typeof setTimeout> | undefined
  let left: string | undefined

  const plugin = {
    async downloadBundle({ bundleId, url, signature = '' }) {
      if (kept.has(bundleId)) throw new Error('bundle already exists.')
      const answer = await fetch(url)
      if (!answer.ok) throw new Error('Bundle could not be downloaded.')
      const content = Buffer.from(await answer.text())
      if (!verify('sha256', content, publicKey, Buffer.from(signature, 'base64')))
        throw new Error('Signature verification failed.')
      if (kept.has(bundleId)) throw new Error('Bundle could not be moved.')
      kept.add(bundleId)
    },
    async setNextBundle({ bundleId }) {
      if (bundleId && !kept.has(bundleId)) throw new Error('bundle not found.')
      next = bundleId ?? own
    },
    reload: async () => run(next),
    async ready() {
      clearTimeout(waiting)
      await new Promise(setImmediate) // a phone is busy at its start
      if (left) blocked.add(left)
      const result = {
        currentBundleId: running === own ? null : running,
        previousBundleId: left ?? null,
        rollback: !!left,
      }
      left = undefined
      return result
    },
    getCurrentBundle: async () => ({ bundleId: running === own ? null : running }),
    getNextBundle: async () => ({ bundleId: next === own ? null : next }),
    async deleteBundle({ bundleId }) {
      if (!kept.delete(bundleId)) throw new Error('bundle not found.')
    },
    getBlockedBundles: async () => ({ bundleIds: [...blocked] }),
    getDownloadedBundles: async () => ({ bundleIds: [...kept] }),
    addListener: async () => ({ remove: async () => undefined }),
  } satisfies Partial<Plugin>

  function run(version: string): void {
    running = version
    clearTimeout(waiting)
    waiting = setTimeout(() => {
      if (version === own) return
      left = version
      next = own
      run(own)
    }, 30_000)
    started(version)
  }
  return {
    plugin,
    kept,
    get running() {
      return running
    },
  }
}
