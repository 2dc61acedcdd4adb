import { refreshToken } from '@/common/token'
import { hideLoading, showLoading } from '@/platform/dialogs'

/**
 * A change of what is bound to the user: `send` tells the server, then the fresh token tells the app, which reads there
 * whether a phone, a meter or a counselor is bound. `send` leaves the loading indicator alone, which stands until both are
 * done. Where only the token has failed to come, the next try fetches it without sending the change again.
 */
export function useBindingChange<Given = void>(send: (given: Given) => Promise<void>) {
  let accepted: { given: Given } | undefined

  return async function changeBinding(message: string, given: Given): Promise<void> {
    showLoading(message)
    try {
      if (!accepted || accepted.given !== given) await send(given)
      accepted = { given }
      await new Promise<void>((success, fail) => refreshToken({ success, fail }))
    } finally {
      hideLoading()
    }
  }
}
