import type { Counselor, Patient, User } from '../world/users'
import type { World } from '../world/world'

/** A sample query with which a counselor opens something about the patient; nobody else can. */
export const counselorSees =
  <Query>(query: (patient: Patient, counselor: Counselor) => Query) =>
  (user: User | undefined, { users }: World): Query | undefined =>
    user?.role === '1' ? query(users.sample('patient'), user) : undefined
