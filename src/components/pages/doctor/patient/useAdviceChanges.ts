import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { events } from '@/common/events'
import { type BbsuserId, numeric, type UserId } from '@/common/ids'
import { getNew, postNew } from '@/common/request'
import type { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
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

/**
 * Adds and deletes a patient's advice so that a lost answer does no harm. To be called in setup; a form gives its
 * draft, too.
 */
export function useAdviceChanges({ BbsuserId, UserId }: AdvisedPatient, draft?: ReturnType<typeof useDraft>) {
  const bbsid = numeric(BbsuserId)
  const changes = useRecordChanges(() => events.emit('SUGGEST_ADD', {}), draft)

  const all = async () =>
    (await getNew(sugarPlanEndpoints.DailySuggest, { yhbh: UserId, bbsid: BbsuserId })).flatMap(
      ({ SuggesTypeID, DailySugges }) => DailySugges.map((advice) => ({ ...advice, SuggesTypeID })),
    )
  const withdraw = ({ ID: id }: { ID: number }) =>
    postNew(sugarPlanEndpoints.DelDailySuggest, { id, userid: UserId, bbsid })

  const newAdvice: NewRecord<Advice, { ID: number }> = {
    send: (advice) => postNew(sugarPlanEndpoints.SetDailySuggest, { bbsid, ...advice }),
    find: async ({ suggesTypeID, content }) =>
      (await all()).filter(({ SuggesTypeID, Content }) => SuggesTypeID === suggesTypeID && Content === content),
    idOf: ({ ID }) => ID,
    // Tells the new advice from an older one with the same common phrase.
    earlier: draft && useEarlierIds(async () => (await all()).map(({ ID }) => ID)),
    withdraw,
  }
  if (draft) void changes.lookBack(newAdvice)

  return {
    async add(advice: Advice): Promise<void> {
      await changes.enter(advice, newAdvice)
      events.emit('SUGGEST_ADD', {})
    },
    remove: (id: number): Promise<void> =>
      changes.remove(
        () => withdraw({ ID: id }),
        async () => (await all()).some(({ ID }) => ID === id),
      ),
  }
}
