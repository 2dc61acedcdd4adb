import { computed, shallowRef } from 'vue'
import { pressuresFault } from '@/api/bodyLimits'
import type { CaseRecord } from '@/api/caseRecord'
import { offeredIllnesses } from '@/api/illnesses'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientInfo } from '@/api/patientInfo'
import { events, onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import type { BbsuserId } from '@/common/ids'
import * as loading from '@/common/loading'
import { readOnce } from '@/common/readOnce'
import { getNew, post, postNew, upload } from '@/common/request'
import { state } from '@/common/stateStore'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { usePictureUploads } from '@/components/common/form/usePictureUploads'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { useLoaded } from '@/mixin/useLoaded'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'
import {
  chosenIllnesses,
  correctedPlan,
  correctedRecord,
  editableRecord,
  injectedDrug,
  oralDrug,
  pastIllnesses,
  planValues,
  withDrug,
} from './caseRecord'

declare module '@/common/events' {
  interface AppEvents {
    /** A case record was written, or changed. */
    SAVE_CASE_RECORD_SUCCESS: NoPayload
    UPDATE_CASE_RECORD_SUCCESS: NoPayload
  }
}

interface Opened {
  bbsUserId: BbsuserId
  /** Empty for a new record. */
  caseId?: string | number
}

/** One case record of a patient while it is read or written. */
export function useCaseRecord({ bbsUserId, caseId = '' }: Opened) {
  const screen = useScreen()
  const isEditable = computed(() => !state.isGroupModePageOpen || state.doctorPatientDetailPermisson.permission_cases)

  /** With what the form has begun; of a record to correct, what the server has. */
  const stored = shallowRef<CaseRecord | null>()
  /** The form before anybody wrote in it; a birth date makes another age of it after New Year. */
  let untouched = editableRecord(bbsUserId)
  const illnesses = computed(() => offeredIllnesses(pastIllnesses, stored.value?.yiwanglishi?.bingfazheng))

  const load = () => post(patientDetailEndpoints.binglixiangqing, { bbsuserid: bbsUserId, nid: caseId })
  const record = useLoaded(
    async () => {
      if (caseId !== '') {
        stored.value = await load()
        untouched = editableRecord(bbsUserId, stored.value)
        return stored.value ? structuredClone(untouched) : undefined // an empty form would be saved over the record
      }
      // A new record needs no answer: it begins empty then.
      stored.value = await load().catch((failure: unknown) => {
        if (!(failure instanceof RequestFailure)) throw failure
        return null
      })
      return editableRecord(bbsUserId, stored.value)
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

  onEvent('ADD_ORAL_DRUG', (drug) => {
    if (record.data && screen.hasOpenedTop())
      record.data.kou_fu_list = withDrug(record.data.kou_fu_list, oralDrug(drug))
  })
  onEvent('ADD_INJECTION_DRUG', (drug) => {
    if (record.data && screen.hasOpenedTop())
      record.data.zhu_she_list = withDrug(record.data.zhu_she_list, injectedDrug(drug))
  })

  const changes = useRecordChanges(() => events.emit('SAVE_CASE_RECORD_SUCCESS', {}), draft)
  const newCase: NewRecord<CaseRecord, string | number> = {
    ...caseByContent,
    // Two visits may well have the same result.
    earlier: caseId === '' ? useEarlierIds(() => latestIds(bbsUserId, 50)) : undefined,
  }
  if (caseId === '') void changes.lookBack(newCase)

  /** Both before this form wrote in them: a slip that is mended before the record can be saved goes from there, too. */
  const recordBefore = readOnce(load)
  const planBefore = readOnce(() => getNew(patientInfo.SugarManagerPlanGetPatientInfo, { bbsid: bbsUserId }))
  let isInPlan = false
  /** The record counts, whatever becomes of the plan. */
  async function updatePlan(written: CaseRecord): Promise<void> {
    const opened = caseId === '' ? undefined : untouched
    try {
      // An old record says nothing of the patient's present state.
      if (!isInPlan && opened && (contentOf(opened) === contentOf(written) || !(await isNewest()))) return
      const plan = await planBefore()
      if (!plan) return
      isInPlan = true
      const values = opened ? correctedPlan(written, opened, plan) : planValues(written, plan)
      await postNew(patientInfo.SugarManagerPlanSet, values)
      events.emit('refreshDoctorPatientDetailGroups', {})
    } catch (failure) {
      console.warn('The plan did not take over the case record', failure)
    }
  }

  async function isNewest(): Promise<boolean> {
    const [newest] = await latestCases(bbsUserId, 1)
    return String(newest?.nid) === String(caseId)
  }

  const { faults, check } = useForm({
    shousuoya: () => pressuresFault(pressuresOf(record.data), pressuresOf(stored.value)),
  })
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
      else {
        const corrected = correctedRecord({ form: written, untouched, stored: (await recordBefore()) ?? {} })
        await changes.change(() => post(patientDetailEndpoints.updatebingli, { nid: caseId, ...corrected }))
      }
    })
    draft.discard()
    toast.show(caseId === '' ? '保存成功' : '修改成功')
    events.emit(caseId === '' ? 'SAVE_CASE_RECORD_SUCCESS' : 'UPDATE_CASE_RECORD_SUCCESS', {})
    screen.close()
  })

  return { record, stored, draft, faults, illnesses, pictures, isEditable, save, isSaving }
}

const pressuresOf = (record: Partial<CaseRecord> | null | undefined) =>
  [record?.shentizhibiao?.shousuoya, record?.shentizhibiao?.shuzhangya] as const

const latestCases = (bbsuserid: BbsuserId, pagesize: number) =>
  post(patientDetailEndpoints.binglijilu, { bbsuserid, page: 1, pagesize, start: '', end: '' })

const latestIds = async (bbsuserid: BbsuserId, size: number) =>
  (await latestCases(bbsuserid, size)).map(({ nid }) => nid)

const caseByContent: NewRecord<CaseRecord, string | number> = {
  send: (record) => post(patientDetailEndpoints.savebingli, record),
  async find(sent) {
    const { bbsuserid } = sent
    const ids = await latestIds(bbsuserid, 5)
    const records = await Promise.all(
      ids.map((nid) => post(patientDetailEndpoints.binglixiangqing, { bbsuserid, nid })),
    )
    return ids.filter((_, index) => contentOf(editableRecord(bbsuserid, records[index])) === contentOf(sent))
  },
  idOf: (nid) => nid,
  withdraw: (nid) => post(patientDetailEndpoints.removebingli, { nid }),
}

/** Whether a server writes a value as a number or as a text, it is the same. */
const contentOf = (record: CaseRecord): string =>
  JSON.stringify(record, (_, value: unknown) => (typeof value === 'number' ? String(value) : value))
