import type { World } from '../world/world'
import { hostile, posts } from './posts'

/** Who writes in the community and is nobody else. */
export default function people({ users }: World) {
  const known = new Set(users.all.map(({ name }) => name))
  const authors = new Set([...posts.map(([author]) => author), hostile.name])
  for (const name of authors) if (!known.has(name)) users.addPatient({ name, diabetesType: '2型' })
}
