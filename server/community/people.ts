import type { World } from '../world/world'
import { posts } from './posts'

/** Authors who appear only in the community. */
export default function people({ users }: World) {
  const known = new Set(users.all.map(({ name }) => name))
  for (const name of new Set(posts.map(([author]) => author)))
    if (!known.has(name)) users.addPatient({ name, diabetesType: '2型' })
}
