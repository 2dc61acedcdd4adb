import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { events } from '@/common/events'
import { type BbsuserId, numeric, type UserId } from '@/common/ids'
import { getNew, postNew } from '@/common/request'
import type { useDraft } from '@/mixin/useDraft'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'

declare module '@/common/events' {
  interface AppEvents {
    /** A piece of advice was added for a patient. */
    SUGGEST_ADD: NoPayload
  }
}

interface AdvisedPatient {
  BbsuserId: BbsuserId
  UserId?: UserId
}

interface Advice {
  suggesTypeID: number
  content: string
}

/** Adds and deletes a patient's advice so that a lost answer does no harm. To be taken in setup, with the draft of a form. */
export function useAdviceChanges(draft?: ReturnType<typeof useDraft>) {
  const changes = useRecordChanges(() => events.emit('SUGGEST_ADD', {}), draft)

  const all = async ({ BbsuserId: bbsid, UserId: yhbh }: AdvisedPatient) =>
    (await getNew(sugarPlanEndpoints.DailySuggest, { yhbh, bbsid })).flatMap(({ SuggesTypeID, DailySugges }) =>
      DailySugges.map((advice) => ({ ...advice, SuggesTypeID })),
    )
  const remove = ({ BbsuserId, UserId: userid }: AdvisedPatient, id: number) =>
    postNew(sugarPlanEndpoints.DelDailySuggest, { id, userid, bbsid: numeric(BbsuserId) })

  const newAdvice = (patient: AdvisedPatient): NewRecord<Advice, { ID: number }> => ({
    send: (advice) => postNew(sugarPlanEndpoints.SetDailySuggest, { bbsid: numeric(patient.BbsuserId), ...advice }),
    find: async ({ suggesTypeID, content }) =>
      (await all(patient))
        .filter(({ SuggesTypeID, Content }) => SuggesTypeID === suggesTypeID && Content === content)
        .reverse(),
    idOf: ({ ID }) => ID,
    withdraw: ({ ID }) => remove(patient, ID),
  })

  return {
    lookBack: (patient: AdvisedPatient) => changes.lookBack(newAdvice(patient)),
    async add(patient: AdvisedPatient, advice: Advice): Promise<void> {
      await changes.enter(advice, newAdvice(patient))
      events.emit('SUGGEST_ADD', {})
    },
    remove: (patient: AdvisedPatient, id: number): Promise<void> =>
      changes.remove(
        () => remove(patient, id),
        async () => (await all(patient)).some(({ ID }) => ID === id),
      ),
  }
}
