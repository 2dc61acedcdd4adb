/*
 * Holds the state of the question form and publishes it. Typed text lives in a reactive form that
 * the draft and the picture uploads share. Publishing passes the check first, then goes through
 * the record changes, which can recognise a question that arrived although its answer was lost.
 * Only after that succeeds are the draft dropped, the other pages told and the screen closed.
 */
import { reactive, toRef, watch } from 'vue'
import { questionEndpoints, type QuestionItem, type Reward } from '@/api/question'
import { umaAppQuestionEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew, postNew } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { smallDataUrl, usePictureUploads } from '@/components/common/form/usePictureUploads'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

interface NewQuestion {
  title: string
  content: string
  score: Reward
  imgs: string[]
}

/**
 * A score of 15 reports question_add_score15 and then the confirmation; 0 has no event of its own,
 * so only the confirmation is reported.
 */
const rewardEvents = {
  0: undefined,
  5: umaAppQuestionEvent.question_add_score5,
  10: umaAppQuestionEvent.question_add_score10,
  15: umaAppQuestionEvent.question_add_score15,
  20: umaAppQuestionEvent.question_add_score20,
} as const

/**
 * This first page of 20 feeds both the search by title and the list of earlier ids.
 */
const ownQuestions = (): Promise<QuestionItem[]> =>
  getNew(questionEndpoints.myquestionlist, { page: 1, pagesize: 20 }, { quiet: true })

/** The form for a question. Publishing it costs the user the reward, so it must not be published twice. */
export function useNewQuestion() {
  const screen = useScreen()
  const form = reactive<NewQuestion>({ title: '', content: '', score: 0, imgs: [] })
  const draft = useDraft('question', form)
  const pictures = usePictureUploads(
    toRef(form, 'imgs'),
    async (file) => postNew(questionEndpoints.updateImg, { picCode: await smallDataUrl(file) }),
    { most: 6 },
  )
  const { faults, check } = useForm({
    title: () => !form.title.trim() && '请输入您的问题',
    pictures: () => pictures.fault(''),
  })

  // Sending gives back no id, so a question that was just created can be recognised only through
  // the list of the user's own questions.
  const newQuestion: NewRecord<NewQuestion, QuestionItem> = {
    async send(question) {
      await postNew(questionEndpoints.createQuestion, question)
    },
    isFinal: () => true, // a question cannot be withdrawn, and a corrected one would cost the reward again
    // Only the title is compared, so a question is still found after its content was corrected
    // between two attempts.
    find: async ({ title }) => (await ownQuestions()).filter((question) => question.title === title),
    idOf: ({ articleId }) => articleId,
    earlier: useEarlierIds(async () => (await ownQuestions()).map(({ articleId }) => articleId)),
  }
  const changes = useRecordChanges(() => events.emit('questionChange', {}), draft)
  void changes.lookBack(newQuestion)

  const [publish, isPublishing] = useAction(async () => {
    if (!check()) return
    const rewardEvent = rewardEvents[form.score]
    if (rewardEvent) trigger(rewardEvent)
    trigger(umaAppQuestionEvent.question_add_confirm)
    // The copy keeps title, content and score as they were at the tap, even if the user types on.
    // If this fails, nothing below runs: the draft stays and the form remains open for another
    // attempt.
    const earlier = await loading.show('发布中', changes.enter({ ...form }, newQuestion))
    if (form.score) events.emit('refreshMyPage', {}) // it shows the user's points
    draft.discard()
    events.emit('questionChange', {})
    toast.show(earlier ? '上次提交的问题已发布' : '发布成功')
    screen.close()
  })

  // Going from 2 pictures to 3 reports a selected photo, from 3 to 2 a deleted one.
  watch(
    () => pictures.pictures.length,
    (count, before) =>
      trigger(umaAppQuestionEvent[count > before ? 'question_add_selectphoto' : 'question_add_deletephoto']),
  )

  return { form, draft, pictures, faults, publish, isPublishing }
}
