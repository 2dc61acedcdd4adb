import { chatGroup, type ChatKind } from '@/api/chatGroup'
import { type FollowUpField, type FollowUpRecord, followUpReportEndpoints } from '@/api/followUpReport'
import { answerOf, type FollowUpAnswer, isUnanswered, withAnswer } from '@/api/followUpRules'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import type { PayloadOf } from '@/common/endpoint'
import { get, getNew, post } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { useLoaded } from '@/mixin/useLoaded'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

/** The answers by their questions' texts: a draft must not answer another question if the questionnaire has changed. */
type Answers = Record<string, FollowUpAnswer>

export const keyOf = ({ ZDMC }: FollowUpField, index: number): string => `${index + 1}.${ZDMC}`

type Filling = PayloadOf<typeof followUpReportEndpoints.SavePatientReport>
const questionsOf = (fields: readonly FollowUpField[] = []): string => JSON.stringify(fields.map(({ ZDMC }) => ZDMC))

/** The questions of one questionnaire with their answers, for `StateView`. */
export function useQuestions(load: () => Promise<FollowUpField[]>) {
  return useLoaded(
    async () => {
      const fields = await load()
      const answers: Answers = Object.fromEntries(fields.map((field, index) => [keyOf(field, index), answerOf(field)]))
      return { fields, answers }
    },
    { editable: true, isEmpty: ({ fields }) => !fields.length },
  )
}

/** Fills in a questionnaire. */
export function useFilling(reportId: number | string, report: ReturnType<typeof useQuestions>) {
  const screen = useScreen()
  const draft = useDraft(`questionnaire ${reportId}`, () => report.data?.answers)
  const changes = useRecordChanges(undefined, draft) // the lists load again on return
  let chatType: ChatKind = 0

  const ownLatest = (): Promise<FollowUpRecord[]> =>
    get(followUpReportEndpoints.GetPatientReportList, { bbsUserId: getbbsUserId(), pageSize: 20, pageIndex: 1 })
  const newFilling: NewRecord<Filling, FollowUpRecord> = {
    send: (filling) => post(followUpReportEndpoints.SavePatientReport, filling),
    /** The latest records may belong to other questionnaires, so the questions are compared. */
    async find({ reportData }) {
      const latest = (await ownLatest()).slice(0, 3)
      const contents = await Promise.all(
        latest.map(({ SJBH }) => get(followUpReportEndpoints.GetPatientReportInfo, { dataId: SJBH })),
      )
      return latest.filter((_, index) => questionsOf(contents[index]) === questionsOf(reportData))
    },
    idOf: ({ SJBH }) => SJBH,
    earlier: useEarlierIds(async () => (await ownLatest()).map(({ SJBH }) => SJBH)),
  }
  void changes.lookBack(newFilling)

  async function getChatType(): Promise<void> {
    try {
      chatType = (await getNew(chatGroup.getChatType, {})) ?? 0
    } catch (error) {
      console.log('chat type', error)
    }
  }
  void getChatType()

  const filled = (): FollowUpField[] =>
    (report.data?.fields ?? []).map((field, index) =>
      withAnswer(field, report.data?.answers[keyOf(field, index)] ?? answerOf(field)),
    )
  const { faults, check } = useForm(() =>
    Object.fromEntries(
      filled().map((field, index) => [
        keyOf(field, index),
        () => isUnanswered(field) && `${field.ZDMC}为必填项，请完善信息后保存`,
      ]),
    ),
  )

  const [selectSaveReport, isSaving] = useAction(async () => {
    if (!chatType) {
      toast.show('信息获取失败')
      return getChatType()
    }
    if (!check()) return
    trigger(umaAppDoctorEvent.patient_report_submit)
    await changes.enter({ reportId, reportData: filled(), type: chatType }, newFilling)
    draft.discard()
    screen.close()
  })

  return { draft, faults, selectSaveReport, isSaving }
}
