import { homeEndpoints } from '@/api/home'
import { post } from '@/common/request'
import { getAccount, isDoctor } from '@/common/storage'

const ask = () => post(homeEndpoints.GetPatientMainGlusoce)
let early: { account: string; answer: ReturnType<typeof ask> } | undefined

/** The latest reading is what a patient opens the app for, so it is on its way before anything is drawn. Ends when it is there, or cannot come. */
export async function askForLatestReading(): Promise<void> {
  if (isDoctor()) return
  early = { account: getAccount(), answer: ask() }
  await early.answer.catch(() => undefined) // whoever takes it hears of the failure
}

/** The answer that is on its way to this user, or a new one. */
export function latestReading(): ReturnType<typeof ask> {
  const asked = early
  early = undefined
  return asked?.account === getAccount() ? asked.answer : ask()
}
