import type { World } from '../world/world'
import { questions } from './texts'

/** Authors who appear only in the questions. */
export default function people({ users }: World) {
  for (const name of new Set(questions.map(({ author }) => author)))
    if (!users.all.some((user) => user.name === name)) users.addPatient({ name, diabetesType: '2型' })
}
