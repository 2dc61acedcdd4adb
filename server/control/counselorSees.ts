import type { Counselor, Patient, User } from '../world/users'
import type { World } from '../world/world'

/** A sample query for a screen on which a counselor looks at a patient. Nobody else can open it. */
export const counselorSees =
  <Query>(query: (patient: Patient, counselor: Counselor) => Query) =>
  (user: User | undefined, { users }: World): Query | undefined =>
    user?.role === '1' ? query(users.sample('patient'), user) : undefined
