import { registCounselor } from '@/api/registCounselor'
import { type WithdrawalRecord, withdrawalEndpoints, withdrawalKindOf, type WithdrawType } from '@/api/withdrawal'
import { onEvent } from '@/common/events'
import { networkProblem, orNone } from '@/common/failure'
import * as loading from '@/common/loading'
import { getStore, post } from '@/common/request'
import { getPhone } from '@/common/storage'
import * as toast from '@/common/toast'
import { usePagedRows } from '@/components/common/list/usePagedRows'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'
import { deleteRecords } from './useBooking'

/** The states of a counselor's review in which they may withdraw: no review was asked for, or it is passed. */
const mayWithdraw = [0, 2, 5]

/** The workload that can be withdrawn, and what became of earlier withdrawals. */
export function useWithdrawalPool(withdrawType: WithdrawType | undefined) {
  const type = withdrawalKindOf(withdrawType)
  const screen = useScreen()
  const balance = useLoaded(
    async () => {
      const [worth, { WorkloadPerMoney }] = await Promise.all([
        getStore(withdrawalEndpoints.GetWorkload, { type }),
        getStore(withdrawalEndpoints.GetWithdrawRatio, { type }),
      ])
      return { ...worth, WorkloadPerMoney }
    },
    { auto: false },
  )
  const records = usePagedRows<WithdrawalRecord>(
    async ({ num: page, size: pageSize }) => {
      void balance.reload() // the balance changes with the records
      const rows = await getStore(withdrawalEndpoints.GetWithdrawalList, { withdrawType: type, page, pageSize })
      return { rows, more: false }
    },
    { size: 1000, key: 'ID' },
  )

  const [withdraw] = useAction(async () => {
    const [review, isFresh] = await loading.show(
      '加载中',
      Promise.all([post(registCounselor.CertReviewProgress, { mobile: getPhone() }), balance.reload()]),
    )
    if (!review || !mayWithdraw.includes(review.state)) {
      const content = '您好，您的信息正在复审中，复审通过后可进行提取操作'
      await screen.showModal({ content, showCancel: false })
    } else if (!isFresh) toast.show(balance.refusal || networkProblem)
    else screen.open('/pages/doctor/withdraw/withdraw-apply', { workload: balance.data?.Workload, withdrawType })
  })

  const [deleteAll] = useAction(async () => {
    // The store can only delete every record. That includes the records of the other kind, which the counselor does not
    // see here.
    const otherKind = { withdrawType: type === 1 ? 2 : 1, page: 1, pageSize: 1 } as const
    const others = await loading.show('加载中', orNone(getStore(withdrawalEndpoints.GetWithdrawalList, otherKind)))
    const alsoGone = `\n${type === 1 ? '团队工作量' : '我的工作量'}的提取明细也会一起删除。`
    const content = `确定删除全部提取明细吗？${others?.length ? alsoGone : ''}`
    if (!(await screen.showModal({ content, danger: true }))) return
    try {
      await loading.show('', deleteRecords(''))
      records.update(() => [])
    } catch (failure) {
      records.reload() // some may be gone
      throw failure
    }
  })

  onEvent(['EVENT_WORKLOAD_CHANGE', 'EVENT_WORKLOAD_DELETE_SUCCESS'], records.reload)

  return { balance, records, withdraw, deleteAll }
}
