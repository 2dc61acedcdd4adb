import { perOwner } from '../world/collections'
import type { Patient } from '../world/users'

/** The number of the identity card, empty while the patient has given none. */
export const identityOf = perOwner((_: Patient) => ({ idCard: '' }))

/** Illnesses that patients have described in their own words. */
export const otherIllnessesOf = perOwner((_: Patient) => ({ text: '' }))
