import { computed, shallowRef, watch } from 'vue'
import { pressuresFault } from '@/api/bodyLimits'
import type { CaseRecord } from '@/api/caseRecord'
import type { WrittenDrug } from '@/api/drug'
import { offeredIllnesses } from '@/api/illnesses'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { events, onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import type { BbsuserId } from '@/common/ids'
import * as loading from '@/common/loading'
import { isSame } from '@/common/plainData'
import { post, upload } from '@/common/request'
import { state } from '@/common/stateStore'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { usePictureUploads } from '@/components/common/form/usePictureUploads'
import { usePlanRecord } from '@/components/pages/doctor/patient/usePlanRecord'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { useEditedRecord } from '@/mixin/useEditedRecord'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { Cancelled } from '@/platform/cancelled'
import { useScreen } from '@/platform/page'
import {
  type CaseForm,
  changedPlan,
  correctedRecord,
  editableRecord,
  hasDrug,
  injectedDrug,
  oralDrug,
  pastIllnesses,
  recordOf,
  wholeBodyIndex,
  wholesIn,
  withDrug,
  withSharedDrugs,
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

  /** What the form has begun with. For a record to correct, that is what the server has. */
  const stored = shallowRef<Partial<CaseRecord> | null>()

  const load = () => post(patientDetailEndpoints.binglixiangqing, { bbsuserid: bbsUserId, nid: caseId })
  const { record, save: saveChanges } = useEditedRecord(
    async () => {
      if (caseId !== '') stored.value = await load()
      else stored.value ??= (await load().catch(beginEmpty)) ?? {} // what a new record begins with stays
      return stored.value ?? undefined // an empty form would be saved over the record
    },
    {
      read: (answer: Partial<CaseRecord>) => editableRecord(bbsUserId, answer),
      shareRows: withSharedDrugs,
      freeTexts: ['binglibeizhu', 'kou_fu_bei_zhu', 'zhu_she_bei_zhu'],
      wholes: wholesIn,
    },
  )
  const illnesses = computed(() => {
    const known = [stored.value, record.data].map((one) => one?.yiwanglishi?.bingfazheng)
    return offeredIllnesses(pastIllnesses, known.join())
  })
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

  onEvent('ADD_ORAL_DRUG', (drug) =>
    takeOver(drug, (form) => {
      form.kou_fu_list = withDrug(form.kou_fu_list, oralDrug(drug))
    }),
  )
  onEvent('ADD_INJECTION_DRUG', (drug) =>
    takeOver(drug, (form) => {
      form.zhu_she_list = withDrug(form.zhu_she_list, injectedDrug(drug))
    }),
  )

  /**
   * If the phone has ended the app behind the drug's page, the record below it is read anew. So it may still be on its way, and
   * may have another dose than that page knows.
   */
  function takeOver(drug: WrittenDrug, put: (form: CaseForm) => void): void {
    if (!screen.hasOpenedTop()) return
    const take = (form: CaseForm) => {
      if (!drug.opened || hasDrug(form, drug.opened)) return put(form)
      const content = `其他人已修改“${drug.opened.YPMC}”，您填写的内容没有保留`
      void screen.showModal({ title: '', content, showCancel: false })
    }
    if (record.data) return take(record.data)
    const loaded = () => record.data
    // The draft is filled in first, since it would overwrite the drug.
    watch(loaded, (form) => form && take(form), { once: true, flush: 'post' })
  }

  const changes = useRecordChanges(() => events.emit('SAVE_CASE_RECORD_SUCCESS', {}), draft)
  const newCase: NewRecord<CaseRecord, string | number> = {
    ...caseByContent,
    // Two visits may well have the same result.
    earlier: caseId === '' ? useEarlierIds(() => latestIds(bbsUserId, 50)) : undefined,
  }
  if (caseId === '') void changes.lookBack(newCase)

  const planTakesOver = usePlanRecord(bbsUserId, changedPlan, wholeBodyIndex)
  let isInPlan = false
  /** The record counts, whatever becomes of the plan. */
  async function updatePlan(written: CaseForm, opened?: CaseForm): Promise<void> {
    try {
      // An old record says nothing of the patient's present state.
      if (!isInPlan && opened && (isSame(written, opened) || !(await isNewest()))) return
      isInPlan = true
      if (await planTakesOver(written, opened)) events.emit('refreshDoctorPatientDetailGroups', {})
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

  async function enter(): Promise<void> {
    if (!record.data || !check()) throw new Cancelled()
    await updatePlan(record.data)
    await changes.enter(recordOf(record.data), newCase)
    draft.discard()
  }

  const correct = () =>
    saveChanges(
      async (written, present) => {
        await updatePlan(written, editableRecord(bbsUserId, present))
        const corrected = correctedRecord(written, present)
        await changes.change(() => post(patientDetailEndpoints.updatebingli, { nid: caseId, ...corrected }))
      },
      { check },
    )

  const [save, isSaving] = useAction(async () => {
    if (pictures.isSending) {
      await screen.showModal({ title: '', content: '图片正在上传中，请稍后保存', showCancel: false })
      return
    }
    if (pictures.hasFailed && !(await screen.showModal({ title: '', content: '存在上传失败的图片，是否仍然保存？' })))
      return

    await (caseId === '' ? loading.show('保存中', enter) : loading.show('修改中', correct))
    toast.show(caseId === '' ? '保存成功' : '修改成功')
    events.emit(caseId === '' ? 'SAVE_CASE_RECORD_SUCCESS' : 'UPDATE_CASE_RECORD_SUCCESS', {})
    screen.close()
  })

  return { record, stored, draft, faults, illnesses, pictures, isEditable, save, isSaving }
}

/** A new record can begin without the values that the server would fill in. */
function beginEmpty(failure: unknown): Partial<CaseRecord> {
  if (!(failure instanceof RequestFailure)) throw failure
  return {}
}

const pressuresOf = (record: Partial<CaseRecord | CaseForm> | null | undefined) =>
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
    return ids.filter(
      (_, index) => contentOf(recordOf(editableRecord(bbsuserid, records[index] ?? {}))) === contentOf(sent),
    )
  },
  idOf: (nid) => nid,
  withdraw: (nid) => post(patientDetailEndpoints.removebingli, { nid }),
}

/**
 * Servers write a record in their own way: a number as a text or with more zeros, nothing as 0, a text without the blanks at its
 * ends. And they may give the drugs other ids.
 */
const contentOf = (record: CaseRecord): string =>
  JSON.stringify(record, (name, value: unknown) => {
    if (name === 'id') return undefined
    if (typeof value === 'object' && value) return value
    const text = String(value ?? '').trim()
    return Number.isNaN(Number(text)) ? text : Number(text) || ''
  })
