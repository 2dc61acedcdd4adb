import { computed, reactive, ref, shallowRef } from 'vue'
import { type Answer, questionEndpoints, type QuestionId, type QuestionReply } from '@/api/question'
import { umaAppQuestionEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { checkLogin } from '@/common/loginUtil'
import { getNew, postNew } from '@/common/request'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { trigger } from '@/nativeplugins/dataEventPlugin'

type Said = Answer | QuestionReply
interface Entry {
  commentId: number
  rootCommentId: number
  content: string
}

const quiet = { quiet: true }

/**
 * Writes answers to a question and replies to others' answers. An unfinished text is kept for each person answered.
 * `onAnswered` gets the id of the answer below which a reply stands, or 0 for an answer to the question.
 */
export function useAnswering(question: QuestionId, onAnswered: (answerId: number) => void) {
  const articleId = String(question)
  /** The answer or reply to which the user replies; undefined while they answer the question itself. */
  const target = shallowRef<Said>()
  const isOpen = ref(false)
  /** Unfinished texts by the id of what they answer; 0 is the question. */
  const drafts = reactive<{ texts: Record<string, string> }>({ texts: {} })
  const draft = useDraft(`answers ${articleId}`, drafts)
  const changes = useRecordChanges(() => events.emit('questionChange', {}), draft)

  const targetId = computed(() => target.value?.commentId ?? 0)

  function keep(id: number, typed: string): void {
    const { [id]: _, ...others } = drafts.texts
    drafts.texts = typed ? { ...others, [id]: typed } : others
  }

  const text = computed({
    get: () => drafts.texts[targetId.value] ?? '',
    set: (typed) => keep(targetId.value, typed),
  })

  /** What others and the user have already written in the place of this entry. */
  async function saidThere({ commentId, rootCommentId }: Entry): Promise<Said[]> {
    if (commentId)
      return getNew(
        questionEndpoints.questionCommentReplylist,
        { articleId, commentId: rootCommentId || commentId },
        quiet,
      )
    const answers = await getNew(questionEndpoints.questionCommentlist, { articleId, page: 1 }, quiet)
    return answers.map(({ comment }) => comment)
  }

  const newAnswer = (entry: Entry): NewRecord<Entry, Said> => ({
    send: (sent) => postNew(questionEndpoints.createComment, { articleId, ...sent }),
    find: async (sent) => (await saidThere(sent)).filter(({ content }) => content === sent.content),
    idOf: ({ commentId }) => commentId,
    // Others may have written the same words: what stood there before is not the user's entry.
    earlier: () =>
      saidThere(entry).then(
        (said) => said.map(({ commentId }) => commentId),
        () => undefined,
      ),
  })

  const [publish, isPublishing] = useAction(async () => {
    const content = text.value
    if (!content) return toast.show('请输入内容')
    const { commentId = 0, rootCommentid: rootCommentId = 0 } = target.value ?? {}
    const entry = { commentId, rootCommentId, content }
    trigger(umaAppQuestionEvent.question_answer_confirm)
    await loading.show('发表中', changes.enter(entry, newAnswer(entry)))
    // Meanwhile the user may have gone on writing, here or to somebody else.
    if (drafts.texts[commentId] === content) keep(commentId, '')
    draft.keep()
    if (targetId.value === commentId && !text.value) isOpen.value = false
    toast.show('发表成功')
    onAnswered(rootCommentId || commentId)
  })

  function write(to?: Said): void {
    if (to) trigger(umaAppQuestionEvent.question_detail_comment)
    trigger(umaAppQuestionEvent.question_detail_answer)
    const open = (): void => {
      target.value = to
      isOpen.value = true
    }
    checkLogin({ success: open })
  }

  return reactive({ target, isOpen, text, isPublishing, write, publish })
}
