import { beforeEach } from 'vitest'
import { setToken } from '@/common/storage'
import { createLocalServers, type LocalServers } from '../server/core/localServers'
import type { SampleAccountName } from '../server/world/sampleAccounts'
import type { WorldOptions } from '../server/world/world'

interface TestServers extends LocalServers {
  /** Logs the app in as a ready account, without a login screen or a request. */
  signIn(name: SampleAccountName): void
}

/**
 * A fresh set of local servers for every test of the file. Whatever the app sends (`fetch` and uploads alike) reaches them
 * in this process, and nothing reaches the network:
 *
 *     const servers = useLocalServers()
 *     it('shows the failure', async () => {
 *       servers.signIn('patient')
 *       servers.faults.next(glucoseEndpoints.getInputSugarDataState, { status: 500 })
 */
export function useLocalServers(options?: WorldOptions): TestServers {
  const servers = {} as TestServers
  const { settings } = (window as unknown as { happyDOM: HappyDom }).happyDOM

  beforeEach(() => {
    Object.assign(servers, createLocalServers(options))
    servers.signIn = (name) => setToken(servers.issueToken(servers.world.users.sample(name)))
    settings.fetch.interceptor = { beforeAsyncRequest: ({ request }) => route(servers, request) }
  })
  return servers
}

/** The part of the test browser through which all its requests pass. */
interface HappyDom {
  settings: { fetch: { interceptor: { beforeAsyncRequest(context: { request: Request }): Promise<Response | void> } } }
}

async function route(servers: LocalServers, request: Request): Promise<Response | void> {
  const { protocol, pathname } = new URL(request.url)
  if (pathname.startsWith('/local/')) return servers.fetch(request)
  if (protocol.startsWith('http')) throw new TypeError(`A test has asked for ${request.url}`)
}
