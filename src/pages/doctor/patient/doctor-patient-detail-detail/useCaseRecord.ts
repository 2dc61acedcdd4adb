import { computed } from 'vue'
import type { CaseRecord } from '@/api/caseRecord'
import type { DrugRecord } from '@/api/drug'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientInfo } from '@/api/patientInfo'
import { events, onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import type { BbsuserId, UserId } from '@/common/ids'
import * as loading from '@/common/loading'
import { getNew, post, postNew, upload } from '@/common/request'
import { state } from '@/common/stateStore'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { usePictureUploads } from '@/components/common/form/usePictureUploads'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useLoaded } from '@/mixin/useLoaded'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'
import { chosenIllnesses, editableRecord, injectedDrug, oralDrug, planValues, withDrug } from './caseRecord'

declare module '@/common/events' {
  interface AppEvents {
    /** A case record was written, or changed. */
    SAVE_CASE_RECORD_SUCCESS: NoPayload
    UPDATE_CASE_RECORD_SUCCESS: NoPayload
  }
}

interface Opened {
  bbsUserId: BbsuserId
  userId?: UserId
  /** Empty for a new record. */
  caseId?: string | number
}

/** One case record of a patient while it is read or written. */
export function useCaseRecord({ bbsUserId, userId, caseId = '' }: Opened) {
  const screen = useScreen()
  const isEditable = computed(() => !state.isGroupModePageOpen || state.doctorPatientDetailPermisson.permission_cases)

  const record = useLoaded(
    async () => {
      const asked = post(patientDetailEndpoints.binglixiangqing, { bbsuserid: bbsUserId, nid: caseId })
      if (caseId !== '') {
        const stored = await asked
        return stored ? editableRecord(bbsUserId, stored) : undefined // an empty form would be saved over the record
      }
      // A new record needs no answer: it begins empty then.
      const known = await asked.catch((failure: unknown) => {
        if (!(failure instanceof RequestFailure)) throw failure
        return null
      })
      return editableRecord(bbsUserId, known)
    },
    { editable: true },
  )
  const draft = useDraft(`case record ${bbsUserId} ${caseId}`, () => (isEditable.value ? record.data : undefined))

  const pictures = usePictureUploads(
    computed({
      get: () => record.data?.blimgs ?? [],
      set(blimgs) {
        if (record.data) record.data.blimgs = [...blimgs]
      },
    }),
    (file, options) => upload(patientDetailEndpoints.uploadbingliImg, file, options),
  )

  /** The drug pages tell everybody of what they hand on; another patient's record may be open below. */
  const isMine = ({ YHBH }: DrugRecord): boolean => String(YHBH) === String(userId ?? 0)

  onEvent('ADD_ORAL_DRUG', (drug) => {
    if (record.data && isMine(drug)) record.data.kou_fu_list = withDrug(record.data.kou_fu_list, oralDrug(drug))
  })
  onEvent('ADD_INJECTION_DRUG', (drug) => {
    if (record.data && isMine(drug)) record.data.zhu_she_list = withDrug(record.data.zhu_she_list, injectedDrug(drug))
  })

  const changes = useRecordChanges(() => events.emit('SAVE_CASE_RECORD_SUCCESS', {}), draft)
  if (caseId === '') void changes.lookBack(newCase)

  /** The record counts, whatever becomes of the plan. */
  async function updatePlan(written: CaseRecord): Promise<void> {
    try {
      const stored = await getNew(patientInfo.SugarManagerPlanGetPatientInfo, { bbsid: bbsUserId })
      if (!stored) return
      await postNew(patientInfo.SugarManagerPlanSet, planValues(written, stored))
      events.emit('refreshDoctorPatientDetailGroups', {})
    } catch (failure) {
      console.warn('The plan did not take over the case record', failure)
    }
  }

  const { check } = useForm({})
  const [save, isSaving] = useAction(async () => {
    if (!record.data || !check()) return
    if (pictures.isSending) {
      await screen.showModal({ title: '', content: '图片正在上传中，请稍后保存', showCancel: false })
      return
    }
    if (pictures.hasFailed && !(await screen.showModal({ title: '', content: '存在上传失败的图片，是否仍然保存？' })))
      return

    const bingfazheng = chosenIllnesses(record.data.yiwanglishi.bingfazheng).join()
    const written = { ...record.data, yiwanglishi: { ...record.data.yiwanglishi, bingfazheng } }
    await loading.show(caseId === '' ? '保存中' : '修改中', async () => {
      await updatePlan(written)
      if (caseId === '') await changes.enter(written, newCase)
      else await changes.change(() => post(patientDetailEndpoints.updatebingli, { nid: caseId, ...written }))
    })
    draft.discard()
    toast.show(caseId === '' ? '保存成功' : '修改成功')
    events.emit(caseId === '' ? 'SAVE_CASE_RECORD_SUCCESS' : 'UPDATE_CASE_RECORD_SUCCESS', {})
    screen.close()
  })

  return { record, draft, pictures, isEditable, save, isSaving }
}

const newCase: NewRecord<CaseRecord, string | number> = {
  send: (record) => post(patientDetailEndpoints.savebingli, record),
  async find(sent) {
    const { bbsuserid } = sent
    const latest = await post(patientDetailEndpoints.binglijilu, {
      bbsuserid,
      page: 1,
      pagesize: 5,
      start: '',
      end: '',
    })
    const records = await Promise.all(
      latest.map(({ nid }) => post(patientDetailEndpoints.binglixiangqing, { bbsuserid, nid })),
    )
    return latest
      .map(({ nid }) => nid)
      .filter((_, index) => contentOf(editableRecord(bbsuserid, records[index])) === contentOf(sent))
  },
  idOf: (nid) => nid,
  withdraw: (nid) => post(patientDetailEndpoints.removebingli, { nid }),
}

/** Whether a server writes a value as a number or as a text, it is the same. */
const contentOf = (record: CaseRecord): string =>
  JSON.stringify(record, (_, value: unknown) => (typeof value === 'number' ? String(value) : value))
