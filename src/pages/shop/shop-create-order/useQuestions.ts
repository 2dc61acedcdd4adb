import { computed, onScopeDispose, ref, watch } from 'vue'
import type { ModalOptions } from '@/platform/dialogs'
import { useScreen } from '@/platform/page'

/** What the buyer is asked and told while the order is prepared, one after the other. */
export function useQuestions() {
  const screen = useScreen()
  const unanswered = ref(0)
  /** The buyer reads a reminder of their coupon, and is asked whether they leave. */
  const closeTipsShow = ref(false)
  const areOpen = computed(() => closeTipsShow.value || unanswered.value > 0)
  onScopeDispose(() => unanswered.value++) // whoever has left answers nothing any more

  /** The buyer may be on another screen until a question's turn comes; then it may no longer be due. */
  async function ask(question: ModalOptions, isDue = () => true): Promise<boolean> {
    unanswered.value++
    const endTurn = await screen.takeTurn()
    const answer = isDue() && (await screen.showModal(question))
    endTurn()
    unanswered.value--
    return answer
  }

  /** Gives true once `known` has ended, but false as soon as the buyer is asked something before that, or leaves. */
  async function isUnasked(known: Promise<unknown>): Promise<boolean> {
    let stop = (): void => {}
    const asked = new Promise<false>((resolve) => {
      stop = watch(areOpen, (isOpen) => isOpen && resolve(false), { immediate: true, flush: 'sync' })
    })
    return Promise.race([known.then(() => true), asked]).finally(stop)
  }

  return { ask, areOpen, isUnasked, closeTipsShow }
}
export type Ask = ReturnType<typeof useQuestions>['ask']
