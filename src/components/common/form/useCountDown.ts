import { onScopeDispose, ref } from 'vue'

const seconds = 60

/** Counts the seconds until the user can ask for another SMS code: 60 … 0, then `isCountDown` ends. */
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
      // Timers stop while the user reads the message in another app, so the clock counts too. The clock may be set
      // back, so each tick takes off at least a second.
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
