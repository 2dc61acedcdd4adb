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
 * Writes answers, and replies to what others have answered. Each text stays until it is published, with whom it is for.
 * `onAnswered` hears below which answer a reply stands; 0 for an answer to the question.
 */
export function useAnswering(question: QuestionId, onAnswered: (answerId: number) => void) {
  const articleId = String(question)
  /** Who is answered; without one it is the question. */
  const target = shallowRef<Said>()
  const isOpen = ref(false)
  /** By the id of what is answered, 0 for the question. */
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

  /** What already stands where this one will stand. */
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
    // Others may have said the same.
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
    // Meanwhile the user may have gone on writing, to this one or another.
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
