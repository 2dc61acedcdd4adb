import { perOwner } from '../world/collections'
import type { Patient } from '../world/users'

/** The number of the identity card, empty while the patient has given none. */
export const identityOf = perOwner((_: Patient) => ({ idCard: '' }))

/** What the patient tells of his health in his own words. */
export const otherIllnessesOf = perOwner((_: Patient) => ({ text: '' }))
