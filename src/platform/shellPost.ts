import type { NativeBridge } from './shell'

/** How long an Android phone tries each address of a host, of which there are mostly two. */
const connectTimeout = 20_000

/** By then the shell has ended, with all its limits one after the other. */
export const longestShellPost = 5 * 60_000

interface ShellAnswer {
  status: number
  headers: Record<string, string>
  /** Parsed if the server calls it JSON. */
  data?: unknown
}

/**
 * A native shell does not hear when a request is given up. What was sent in a dead spot would arrive minutes later and undo
 * what its user has saved since. So the shell has a time-out of its own, and whoever posts waits until it has ended.
 */
export function postInShell(
  shell: NativeBridge,
  { url, ...request }: { url: string; headers?: Readonly<Record<string, string>>; data?: string },
  timeout: number,
): Promise<ShellAnswer> {
  return shell.nativePromise('CapacitorHttp', 'request', {
    ...request,
    url: new URL(url, location.href).href,
    method: 'POST',
    readTimeout: timeout,
    // An iPhone would take it for the time until the answer.
    ...(shell.getPlatform() === 'android' && { connectTimeout }),
  }) as Promise<ShellAnswer>
}
