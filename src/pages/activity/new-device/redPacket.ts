import type { NewDeviceOrder } from '@/api/newDevice'

/** Counselors must not recruit patients for an activity that is over. */
export const endNotice = '活动已结束，在结束前产生的全返订单依然可获得奖励'

/** Readings that the new meter must have uploaded. */
const readingsNeeded = 10

/** The steps from a patient's purchase to the red packet. Undefined if the meter was returned before that was paid. */
export function stepsOf({ IsReturn, IsMachine, UploadDataNum, IsReward }: NewDeviceOrder) {
  const isPaid = IsReward === 1
  if (![0, 1].includes(IsReturn) && !isPaid) return undefined
  return [
    { text: '已购买', isDone: true },
    { text: '绑定新血糖仪', isDone: IsMachine === 1 },
    {
      text: `上传数据\n${Math.min(UploadDataNum, readingsNeeded)}/${readingsNeeded}`,
      isDone: UploadDataNum >= readingsNeeded,
    },
    { text: '红包到手', isDone: isPaid },
  ]
}
