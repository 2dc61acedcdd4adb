import { onScopeDispose, ref } from 'vue'

const seconds = 60

/** Counts down to the moment at which another SMS code may be asked for: 60 … 0, then `isCountDown` ends. */
export function useCountDown() {
  const isCountDown = ref(false)
  const countDownText = ref(seconds)
  let timer: ReturnType<typeof setInterval> | undefined

  function startCountDown(): void {
    clearInterval(timer)
    isCountDown.value = true
    countDownText.value = seconds
    timer = setInterval(() => {
      if (countDownText.value > 0) countDownText.value--
      else stop()
    }, 1_000)
  }

  function stop(): void {
    clearInterval(timer)
    isCountDown.value = false
  }

  onScopeDispose(stop)
  return { isCountDown, countDownText, startCountDown }
}
