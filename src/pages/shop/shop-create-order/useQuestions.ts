import { computed, ref } from 'vue'
import type { ModalOptions } from '@/platform/dialogs'
import { useScreen } from '@/platform/page'

/** What the buyer is asked and told while his order is prepared, one after the other. Until he has answered, none goes out. */
export function useQuestions() {
  const screen = useScreen()
  const unanswered = ref(0)

  async function ask(question: ModalOptions): Promise<boolean> {
    unanswered.value++
    const endTurn = await screen.takeTurn()
    const answer = await screen.showModal(question)
    endTurn()
    unanswered.value--
    return answer
  }

  return { ask, areOpen: computed(() => unanswered.value > 0) }
}
export type Ask = ReturnType<typeof useQuestions>['ask']
