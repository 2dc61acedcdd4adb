import { onScopeDispose, ref } from 'vue'

const seconds = 60

/** Counts down to the moment at which another SMS code may be asked for: 60 … 0, then `isCountDown` ends. */
export function useCountDown() {
  const isCountDown = ref(false)
  const countDownText = ref(seconds)
  let timer: ReturnType<typeof setInterval> | undefined

  function startCountDown(): void {
    clearInterval(timer)
    const startedAt = Date.now()
    isCountDown.value = true
    countDownText.value = seconds
    timer = setInterval(() => {
      // Timers stand still while the user looks for the code in his messages, and his clock may be set back.
      const byClock = seconds - Math.round((Date.now() - startedAt) / 1_000)
      const left = Math.min(countDownText.value - 1, byClock)
      if (left < 0) stop()
      else countDownText.value = left
    }, 1_000)
  }

  function stop(): void {
    clearInterval(timer)
    isCountDown.value = false
  }

  onScopeDispose(stop)
  return { isCountDown, countDownText, startCountDown }
}
