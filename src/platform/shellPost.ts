import type { NativeBridge } from './shell'

/** How long an Android phone tries each address of a host, of which there are mostly two. */
const connectTimeout = 20_000

/** Longer than all time limits of the shell together, so the shell has ended by then. */
export const longestShellPost = 5 * 60_000

interface ShellAnswer {
  status: number
  headers: Record<string, string>
  /** Parsed if the server calls it JSON. */
  data?: unknown
}

/**
 * A native shell goes on with a request that the app has given up. Data that was sent in a dead spot could arrive
 * minutes later and undo what the user has saved since. So the shell has a time-out of its own, and the caller waits
 * until the shell has ended.
 */
export function postInShell(
  shell: NativeBridge,
  request: { url: string; headers?: Readonly<Record<string, string>>; data?: string },
  timeout: number,
): Promise<ShellAnswer> {
  return shell.nativePromise('CapacitorHttp', 'request', {
    ...request,
    method: 'POST',
    readTimeout: timeout,
    // An iPhone would take it for the time until the answer.
    ...(shell.getPlatform() === 'android' && { connectTimeout }),
  }) as Promise<ShellAnswer>
}
