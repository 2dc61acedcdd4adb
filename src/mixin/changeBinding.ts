import { refreshToken } from '@/common/token'
import { hideLoading, showLoading } from '@/platform/dialogs'

/**
 * Sends a change of what is bound to the user, then fetches the token that tells of it: the app reads there whether a phone,
 * a meter or a counselor is bound. `send` leaves the loading indicator alone, which stands until both are done.
 */
export async function changeBinding(message: string, send: () => Promise<void>): Promise<void> {
  showLoading(message)
  try {
    await send()
    await new Promise<void>((success, fail) => refreshToken({ success, fail }))
  } finally {
    hideLoading()
  }
}
