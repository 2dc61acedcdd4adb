import { type InsulinDrugorder, type InsulinDrugorderPayload, insulinPlanEndpoints } from '@/api/insulinPlan'
import { getServerTimeStamp } from '@/common/dateFormat'
import { events } from '@/common/events'
import type { BbsuserId } from '@/common/ids'
import { getNew, postNew } from '@/common/request'
import { findInPages } from '@/mixin/findInPages'
import type { useDraft } from '@/mixin/useDraft'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import './events'

/**
 * Records and deletes the doses that a patient was given, so that a lost answer does no harm. To be called in setup; a
 * form gives its draft, too.
 */
export function useInsulinChanges(patbbsid: BbsuserId, draft?: ReturnType<typeof useDraft>) {
  const changes = useRecordChanges(() => events.emit('EVENT_SAVE_INSULIN', {}), draft)

  const search = (isIt: (order: InsulinDrugorder) => boolean) =>
    findInPages((page) => getNew(insulinPlanEndpoints.getInsulinDrugorders, { patbbsid, page, size: 50 }), {
      isIt,
      idOf: ({ id }) => id,
    })
  const remove = (id: number) => postNew(insulinPlanEndpoints.delInsulinDrugorder, { id, patbbsid })

  const newOrder: NewRecord<InsulinDrugorderPayload, InsulinDrugorder> = {
    send: (order) => postNew(insulinPlanEndpoints.createInsulinDrugorder, order),
    find: (sent) =>
      search(
        (order) =>
          order.InsulinName === sent.insulinName
          && Number(order.DosagePerUse) === sent.dosagePerUse
          && order.Unit === sent.unit
          && getServerTimeStamp(order.PrescribedTime) === getServerTimeStamp(sent.prescribedTime)
          && getServerTimeStamp(order.StartTime) === getServerTimeStamp(sent.startTime)
          && getServerTimeStamp(order.EndTime) === getServerTimeStamp(sent.endTime),
      ),
    idOf: ({ id }) => id,
    withdraw: ({ id }) => remove(id),
  }
  if (draft) void changes.lookBack(newOrder)

  return {
    async enter(order: InsulinDrugorderPayload): Promise<void> {
      events.emit('EVENT_SAVE_INSULIN', await changes.enter(order, newOrder))
    },
    remove: (id: number) =>
      changes.remove(
        () => remove(id),
        async () => (await search((order) => order.id === id)).length > 0,
      ),
  }
}
