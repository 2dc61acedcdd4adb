import type { Counselor, Patient } from './users'

/** The code of every SMS. */
export const sampleCode = '246810'

/** The password of every ready account. */
export const samplePassword = 'sample123'

/** Accounts to try the app with, one for each state of a user; `login` is a phone number or an account name. */
export const sampleAccounts = {
  newUser: { login: '13800000001', about: 'a new user: no profile, no meter, no counselor' },
  patient: { login: '13800000002', about: 'a patient with a glucose meter and a counselor' },
  patientWithoutPhone: { login: 'tangyou03', about: 'a patient whose phone is not bound (password login only)' },
  counselor: { login: '13800000004', about: 'a counselor with more than eighty patients' },
  counselorUnderReview: { login: '13800000005', about: 'a counselor whose application is under review' },
} as const

/** The users who can be logged in by name. A subject adds its own here, from its `people.ts`. */
export interface SampleAccounts {
  newUser: Patient
  patient: Patient
  patientWithoutPhone: Patient
  counselor: Counselor
  counselorUnderReview: Counselor
}

export type SampleAccountName = keyof SampleAccounts

/** Glucose meters that nobody has bound yet, to scan or type on the binding page. */
export const spareMeterNumbers = ['ZQ947000001', 'ZQRT3000002', 'ZQRT2000003'] as const
