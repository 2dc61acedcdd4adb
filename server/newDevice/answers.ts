import { newDevice, type NewDeviceOrder } from '@/api/newDevice'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { careOf } from '../patientGroup/care'
import { perOwner } from '../world/collections'
import { type Counselor, isNew } from '../world/users'

type State = Pick<NewDeviceOrder, 'IsReturn' | 'IsMachine' | 'UploadDataNum' | 'IsReward' | 'RewardPrice'>
const state = (IsMachine: number, UploadDataNum: number, RewardPrice = 0, IsReturn = 0): State => ({
  IsReturn,
  IsMachine,
  UploadDataNum,
  IsReward: Number(RewardPrice > 0),
  RewardPrice,
})
/** The states of the orders. The first buyer has the first state, and so on; after the last one it begins again. */
const states = [state(1, 15, 200), state(1, 7), state(0, 0), state(1, 12, 345), state(0, 0, 0, 2), state(1, 10, 100)]

const ordersOf = perOwner((counselor: Counselor, world): NewDeviceOrder[] =>
  (isNew(counselor) ? [] : world.users.patientsOf(counselor).slice(0, 14)).map((patient, index) => ({
    Photo: patient.avatar,
    Name: patient.name,
    NameRemark: careOf(patient).remark,
    Mobile: patient.phone,
    ...(states[index % states.length] ?? state(0, 0)),
  })),
)

/** Red packets for counselors whose patients have bought the new meter. */
export default function newDeviceActivity({ store }: LocalServers) {
  store.counselors.onGet(newDevice.GetOrderActivity, ({ pageIndex, pageSize }, counselor) =>
    pageOf(ordersOf(counselor), pageIndex, pageSize),
  )
}
