import { ref } from 'vue'
import type { CaseRecordSummary } from '@/api/caseRecord'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { formatDate } from '@/common/dateFormat'
import type { BbsuserId } from '@/common/ids'
import * as loading from '@/common/loading'
import { post } from '@/common/request'
import * as toast from '@/common/toast'
import { usePagedRows } from '@/components/common/list/usePagedRows'
import { useAction } from '@/mixin/useAction'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'

/** A patient's case records, all of them or those of one day. */
export function useCaseRecords(bbsuserid: BbsuserId) {
  const screen = useScreen()
  const changes = useRecordChanges()
  /** "yyyy-MM-dd", or empty for all days. */
  const day = ref('')
  const records = usePagedRows(({ num, size }) => getCaseRecord(day.value, num, size), { key: 'nid' })

  function getCaseRecord(on: string, page: number, pagesize: number): Promise<CaseRecordSummary[]> {
    const days = { start: on && `${on} 00:00:00`, end: on && `${on} 23:59:59` }
    return post(patientDetailEndpoints.binglijilu, { bbsuserid, page, pagesize, ...days })
  }

  async function isThere({ nid, date }: CaseRecordSummary): Promise<boolean> {
    const ofDay = await getCaseRecord(date && formatDate(date, 'yyyy-MM-dd'), 1, 1000)
    return ofDay.some((record) => record.nid === nid)
  }

  const [remove] = useAction(async (record: CaseRecordSummary) => {
    const { nid } = record
    const question = { title: '', content: '是否确认删除这条病历记录？', confirmText: '确认', danger: true }
    if (!(await screen.showModal(question))) return
    await loading.show(
      '删除中',
      changes.remove(
        () => post(patientDetailEndpoints.removebingli, { nid }),
        () => isThere(record),
      ),
    )
    records.update((rows) => rows.filter((row) => row.nid !== nid))
    toast.show('删除成功')
  })

  return { records, day, remove }
}
