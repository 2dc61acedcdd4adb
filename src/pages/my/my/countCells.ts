/*
 * Holds, for each role, the counters shown on the user's own tab and what a tap on each one opens.
 * A tap gets the tab's records and screen along with the counter's id. The cells for readings and
 * for a patient's chats first use that id to report the counter as read, then check what the page
 * needs, a bound meter or a consultant, before they open it.
 */
import { myCountEndpoints } from '@/api/myCounts'
import { umaAppMyEvent } from '@/common/analytics/eventTables'
import { checkBindPhone } from '@/common/loginUtil'
import { postNew } from '@/common/request'
import { isBindDevice } from '@/common/storage'
import * as toast from '@/common/toast'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { known } from './taps'
import type { MyTab } from './useMyTab'

interface CountCell {
  /** The name of the servers' counter. */
  key: string
  name: string
  /** False: the cell is hidden unless the server wants it to show. */
  show: boolean
  /** Called for a logged-in user with the counter's id. */
  tap: (tab: MyTab, id: number) => unknown
}

/** The counts of each role in their order; a guest sees those of a patient. */
export const countCells: Readonly<Record<'counselor' | 'patient', readonly CountCell[]>> = {
  counselor: [
    { key: 'workloadCount', name: '工作量', show: false, tap: openWorkload },
    { key: 'notreadchat', name: '未读留言', show: true, tap: openMessages },
    {
      key: 'toDoCount',
      name: '我的订单',
      show: true,
      // The counselor's cell also reports the tap for analytics; the patient's uses `openOrders`
      // alone.
      tap(tab) {
        openOrders(tab)
        trigger(umaAppMyEvent.event_me_order)
      },
    },
    {
      key: 'counponCount',
      name: '优惠券',
      show: true,
      tap(tab) {
        openCoupons(tab)
        trigger(umaAppMyEvent.event_me_coupon)
      },
    },
  ],
  patient: [
    { key: 'notreadsugar', name: '未读血糖', show: true, tap: openReadings },
    { key: 'notreadchat', name: '未读留言', show: true, tap: openChats },
    { key: 'toDoCount', name: '我的订单', show: true, tap: openOrders },
    { key: 'counponCount', name: '优惠券', show: true, tap: openCoupons },
    {
      key: 'waitShareCount',
      name: '我的拼团',
      show: true,
      tap: ({ screen }) => screen.open('/pages/shop/order/order', { orderType: 6 }),
    },
  ],
}

function openMessages({ screen }: MyTab): void {
  screen.open('/pages/notify/notify-index')
}

function openOrders({ screen }: MyTab): void {
  screen.open('/pages/shop/order/order')
}

function openCoupons({ screen }: MyTab): void {
  screen.open('/pages/shop/user/coupon/coupon')
}

async function openWorkload({ screen, groupInfo }: MyTab): Promise<void> {
  // A team that cannot be loaded gives undefined, which the empty object absorbs: the page then
  // opens without a team.
  const { isAdmin, teamId } = (await known(groupInfo)) ?? {}
  screen.open('/pages/doctor/workload/workload-main/workload-main', {
    withdrawType: 'personalWithdraw',
    isGroupAdmin: isAdmin,
    teamId,
  })
  trigger(umaAppMyEvent.main_me_clickMyprofit)
}

function openReadings({ screen, loadAll }: MyTab, id: number): void {
  // Comes before the meter check, so the counter is reported as read for a patient without a meter
  // too.
  markRead(id)
  if (!isBindDevice()) return toast.show('未绑定血糖仪')
  screen.open('/pages/glucose/glucose-detail/glucose-detail')
  loadAll()
}

async function openChats(tab: MyTab, id: number): Promise<void> {
  markRead(id)
  const consultant = await known(tab.consultantInfo)
  // Null is a loaded answer without a consultant, so the user goes to choose one; undefined means
  // the load failed, and nothing opens.
  if (consultant === null) tab.screen.open('/pages/patient/patient-select-consultant/patient-select-consultant')
  // The user may have opened another screen during the wait; nothing is put on top of it.
  if (!consultant || !tab.screen.isOnTop()) return
  checkBindPhone({
    success() {
      if (Number(consultant.bbsId) === 0) toast.show('咨询师信息获取失败')
      else openMessages(tab)
    },
  })
}

function markRead(id: number): void {
  // The id is 0 while the counter is unknown, and then nothing is sent.
  if (id) postNew(myCountEndpoints.setIconState, { id }, { quiet: true }).catch(() => {}) // the red dot stays
}
