import { recordPrivacyAgreement } from '@/platform/runtime'
import { clear, setItem, setToken } from '@/common/storage'

/**
 * The app's entry in development. `?as=patient` (or any other sample account, or guest) starts it logged in, with the
 * agreement given and without the prompts of a first visit. `?date=2022-05-31T23:59` sets the phone's clock, for
 * activities on certain days. Then the simulated devices and the app are loaded.
 */
const parameters = new URLSearchParams(location.search)
const account = parameters.get('as')
const aheadMs = Date.parse(parameters.get('date') ?? '') - Date.now()
if (aheadMs) {
  const clock = Date.now
  Date.now = () => clock() + aheadMs
  window.Date = new Proxy(Date, {
    construct: (real, given: unknown[]) => Reflect.construct(real, given.length ? given : [real.now()]) as Date,
  })
}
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
