import { recordPrivacyAgreement } from '@/platform/runtime'
import { clear, setItem, setToken } from '@/common/storage'

/**
 * The app's entry in development: `?as=patient` (any ready account, or guest) starts it signed in, with the agreement
 * given and without the prompts of a first visit; then come the simulated devices, and the app itself.
 */
const account = new URLSearchParams(location.search).get('as')
if (account) {
  recordPrivacyAgreement()
  setItem('isNewComerPackageShow', true)
  if (account === 'guest') clear()
  else {
    const answer = await fetch('/local/control', { method: 'POST', body: JSON.stringify({ signIn: account }) })
    const { token, msg } = (await answer.json()) as { token?: string; msg?: string }
    if (token) setToken(token)
    else console.error(msg)
  }
}
const { simulators } = await import('./index')
await import('./main')
if (account) simulators.permission.next.notification = 'granted'
await import('@/main')
