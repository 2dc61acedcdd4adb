/*
 * Loads a question, passes on whether the user has collected it, and lets its asker adopt one
 * answer. The same detail request serves to show the question, to look up the collection and to
 * check an adoption. After each try to adopt, the question is loaded again, so the page follows
 * the server and not the outcome of the try.
 */
import { computed } from 'vue'
import { questionEndpoints, type QuestionId } from '@/api/question'
import { umaAppQuestionEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import { sameId } from '@/common/ids'
import * as loading from '@/common/loading'
import { makeSure } from '@/common/makeSure'
import { getNew, postNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { createSwitches } from '@/components/pages/community/switches'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'

export const questionCollections = createSwitches<QuestionId>({
  idOf: (id) => id,
  turn: (id) => postNew(questionEndpoints.setCollectionState, { articleId: String(id) }),
  // The count is a fixed 0, here and after loading: of a collection only on or off is known.
  look: async (id) => ({ isOn: (await getNew(questionEndpoints.questionDetail, { id })).isCollection, count: 0 }),
  atOnce: true,
})

/** A question, and the one answer to it that its asker may adopt. */
export function useQuestion(id: QuestionId, onAdopted: () => void) {
  const question = useLoaded(async () => {
    const hear = questionCollections.listen()
    const answer = await getNew(questionEndpoints.questionDetail, { id })
    hear(id, { isOn: answer.isCollection, count: 0 })
    return answer
  })
  const canAdopt = computed(() => {
    // Until the question is loaded, or if the server leaves out isAdopt, it counts as adopted, so
    // nobody is offered the adoption too early.
    const { authorId, isAdopt = true } = question.data ?? {}
    return !isAdopt && sameId(authorId, getbbsUserId())
  })

  let hasTried = false
  const isAdopted = async () => (await getNew(questionEndpoints.questionDetail, { id }, { quiet: true })).isAdopt

  /** The reward may be given only once, so a second try first asks the server whether the first one has worked. */
  async function sendAdoption(commentId: number): Promise<void> {
    // Returning counts as success: the caller then shows the same message as after sending.
    if (hasTried && (await isAdopted())) return
    // Set before sending and not reset, so that a try that fails or gets no answer also makes the
    // next one ask first.
    hasTried = true
    await makeSure(() => postNew(questionEndpoints.setAcceptComment, { articleId: String(id), commentId }), isAdopted)
  }

  const [adopt] = useAction(async (commentId: number) => {
    trigger(umaAppQuestionEvent.question_detail_accept)
    try {
      await loading.show('采纳中', sendAdoption(commentId))
      toast.show('已采纳')
      events.emit('questionChange', {})
    } finally {
      // Also runs after a failure, and nobody waits for it.
      void question.reload() // it may have been done on another phone
      onAdopted()
    }
  })

  return { question, canAdopt, adopt }
}
