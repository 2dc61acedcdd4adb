import { type InsulinDrugorder, type InsulinDrugorderPayload, insulinPlanEndpoints } from '@/api/insulinPlan'
import { getTimeStamp } from '@/common/dateFormat'
import { events } from '@/common/events'
import type { BbsuserId } from '@/common/ids'
import { getNew, postNew } from '@/common/request'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import './events'

const pageSize = 50

/** Records and deletes the doses that a patient was given, so that a lost answer does no harm. To be taken in setup. */
export function useInsulinChanges(patbbsid: BbsuserId) {
  const changes = useRecordChanges(() => events.emit('EVENT_SAVE_INSULIN', {}))

  async function search(isIt: (order: InsulinDrugorder) => boolean): Promise<InsulinDrugorder | undefined> {
    for (let page = 1; ; page++) {
      const orders = await getNew(insulinPlanEndpoints.getInsulinDrugorders, { patbbsid, page, size: pageSize })
      const found = orders.find(isIt)
      if (found || orders.length < pageSize) return found
    }
  }
  const remove = (id: number) => postNew(insulinPlanEndpoints.delInsulinDrugorder, { id, patbbsid })

  /** What the server has made of the latest order. */
  let answer: unknown
  const newOrder: NewRecord<InsulinDrugorderPayload, InsulinDrugorder> = {
    async send(order) {
      answer = await postNew(insulinPlanEndpoints.createInsulinDrugorder, order)
    },
    async find(sent) {
      const found = await search(
        (order) =>
          order.InsulinName === sent.insulinName
          && Number(order.DosagePerUse) === sent.dosagePerUse
          && order.Unit === sent.unit
          && getTimeStamp(order.PrescribedTime) === getTimeStamp(sent.prescribedTime)
          && getTimeStamp(order.StartTime) === getTimeStamp(sent.startTime)
          && getTimeStamp(order.EndTime) === getTimeStamp(sent.endTime),
      )
      answer = found
      return found
    },
    withdraw: ({ id }) => remove(id),
  }

  return {
    async enter(order: InsulinDrugorderPayload): Promise<void> {
      await changes.enter(order, newOrder)
      events.emit('EVENT_SAVE_INSULIN', answer)
    },
    remove: (id: number) =>
      changes.remove(
        () => remove(id),
        async () => !!(await search((order) => order.id === id)),
      ),
  }
}
