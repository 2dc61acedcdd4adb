import type { World } from '../world/world'
import { questions } from './texts'

/** Who asks and is nobody else. */
export default function people({ users }: World) {
  for (const name of new Set(questions.map(({ author }) => author)))
    if (!users.all.some((user) => user.name === name)) users.addPatient({ name, diabetesType: '2型' })
}
