import type { BbsuserId } from '@/common/ids'
import { checkEmpty } from '@/common/storage'
import { useLoaded } from '@/mixin/useLoaded'

/** Whether a test is planned on this day, at this time of it; both are counted from 0. */
type Choice = [day: number, time: number, isPlanned: boolean]

/**
 * What a patient is to measure in a week. A tap changes one test while the server takes the plan whole: what another phone
 * has planned meanwhile stays. `put` writes a choice into a plan. Who has no account has no plan. To be taken in setup.
 */
export function useSharedPlan<Plan extends object>(
  patient: BbsuserId,
  load: () => Promise<Plan>,
  put: (plan: Plan, ...choice: Choice) => void,
) {
  const card = useLoaded(async () => (checkEmpty(patient) ? null : { plan: await load(), choices: [] as Choice[] }), {
    editable: true,
  })

  function choose(...choice: Choice): void {
    if (!card.data) return
    put(card.data.plan as Plan, ...choice)
    card.data.choices.push(choice)
  }

  async function save(send: (plan: Plan) => Promise<unknown>): Promise<void> {
    const { data } = card
    if (!data) return
    const plan = await load()
    for (const choice of data.choices) put(plan, ...choice)
    await send(plan)
    Object.assign(data, { plan, choices: [] })
  }

  return { card, choose, save }
}
