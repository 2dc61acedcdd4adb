import { computed, onScopeDispose, ref, watch } from 'vue'
import type { ModalOptions } from '@/platform/dialogs'
import { useScreen } from '@/platform/page'

/** What the buyer is asked and told while his order is prepared, one after the other. */
export function useQuestions() {
  const screen = useScreen()
  const unanswered = ref(0)
  const areOpen = computed(() => unanswered.value > 0)
  onScopeDispose(() => unanswered.value++) // who has left answers nothing any more

  async function ask(question: ModalOptions): Promise<boolean> {
    unanswered.value++
    const endTurn = await screen.takeTurn()
    const answer = await screen.showModal(question)
    endTurn()
    unanswered.value--
    return answer
  }

  /** Ends with true once this is known; at once with false where the buyer is asked anything before, or leaves. */
  async function isUnasked(known: Promise<unknown>): Promise<boolean> {
    let stop = (): void => {}
    const asked = new Promise<false>((resolve) => {
      stop = watch(areOpen, (isOpen) => isOpen && resolve(false), { immediate: true, flush: 'sync' })
    })
    return Promise.race([known.then(() => true), asked]).finally(stop)
  }

  return { ask, isUnasked }
}
export type Ask = ReturnType<typeof useQuestions>['ask']
