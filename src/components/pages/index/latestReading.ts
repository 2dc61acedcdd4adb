import { homeEndpoints } from '@/api/home'
import { post } from '@/common/request'
import { getAccount, isDoctor } from '@/common/storage'

const ask = () => post(homeEndpoints.GetPatientMainGlusoce)
let early: { account: string; answer: ReturnType<typeof ask> } | undefined

/**
 * Asks for the latest reading before anything is drawn, since patients open the app to see it. Ends with the answer or
 * its failure.
 */
export async function askForLatestReading(): Promise<void> {
  if (isDoctor()) return
  early = { account: getAccount(), answer: ask() }
  await early.answer.catch(() => undefined) // whoever calls `latestReading` gets the failure
}

/** The answer that is on its way to this user, or a new one. */
export function latestReading(): ReturnType<typeof ask> {
  const asked = early
  early = undefined
  return asked?.account === getAccount() ? asked.answer : ask()
}
