import type { World } from '../world/world'
import { posts } from './posts'

/** Who writes in the community and is nobody else. */
export default function people({ users }: World) {
  const known = new Set(users.all.map(({ name }) => name))
  for (const name of new Set(posts.map(([author]) => author)))
    if (!known.has(name)) users.addPatient({ name, diabetesType: '2型' })
}
