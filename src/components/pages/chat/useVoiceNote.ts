import { computed, onScopeDispose, reactive } from 'vue'
import { tellFailure } from '@/common/failure'
import * as toast from '@/common/toast'
import { lastingPath } from '@/platform/files'
import { type Recording, startRecording } from '@/platform/recorder'
import { onAppHide } from '@/platform/runtime'

/**
 * How far the finger slides up until the note is dropped, or until a hint tells how to drop it. In units of a screen
 * 750 wide.
 */
const slide = { drops: 120, hints: 60 }

interface Note {
  path: string
  seconds: number
}

/** Records while the finger holds the button. Sliding up drops the note. */
export function useVoiceNote(send: (note: Note) => void) {
  const voice = reactive({
    /** `starting`: the microphone does not run yet. */
    status: 'idle' as 'idle' | 'starting' | 'recording',
    slidUnits: 0,
    seconds: 0,
  })
  const isDropping = computed(() => voice.slidUnits > slide.drops)
  const hint = computed(() => {
    if (isDropping.value) return '松开手指 取消发送 '
    return voice.slidUnits > slide.hints ? '手指上滑 取消发送 ' : '正在录音... '
  })
  let startY = 0
  /** The recording, once it runs. Undefined while no finger is down. */
  let recording: Promise<Recording> | undefined
  let counter: ReturnType<typeof setInterval> | undefined

  async function startVoice(event: PointerEvent): Promise<void> {
    if (recording) return
    const button = event.currentTarget as HTMLElement
    button.setPointerCapture(event.pointerId)
    startY = event.clientY
    Object.assign(voice, { status: 'starting', slidUnits: 0, seconds: 0 })
    const started = startRecording({
      onEnded: () => {
        if (recording === started) void endVoice()
      },
    })
    recording = started
    try {
      await started
      if (recording !== started) return
      voice.status = 'recording'
      counter = setInterval(() => voice.seconds++, 1000)
    } catch (failure) {
      if (recording === started) void leave()
      tellFailure(failure)
    }
  }

  function moveVoice({ clientY }: PointerEvent): void {
    if (recording) voice.slidUnits = ((startY - clientY) * 750) / Math.min(innerWidth, innerHeight)
  }

  /** The finger has left the button, or the note has its greatest length. */
  async function endVoice(): Promise<void> {
    const isDropped = isDropping.value
    const running = leave()
    if (!running) return
    try {
      const ended = await running
      if (isDropped) return ended.cancel()
      const { tempFilePath, durationMs } = await ended.stop()
      const seconds = Math.floor(durationMs / 1000) + 1
      if (seconds === 1) return toast.show('时间过短')
      send({ path: await lastingPath(tempFilePath), seconds })
    } catch (failure) {
      console.log('voice note', failure)
      if (voice.status === 'idle' && !isDropped) tellFailure(failure)
    }
  }

  /** The phone has ended the touch, say for a call. */
  function cancelVoice(): void {
    if (voice.status === 'recording') toast.show('录音已中断，没有发送') // else the user may think that the note was sent
    leave()?.then(
      (ended) => ended.cancel(),
      () => {},
    )
  }

  function leave(): typeof recording {
    const running = recording
    recording = undefined
    clearInterval(counter)
    voice.status = 'idle'
    return running
  }

  onScopeDispose(cancelVoice)
  onScopeDispose(onAppHide(cancelVoice)) // some phones do not end the touch
  return { voice, hint, isDropping, startVoice, moveVoice, endVoice, cancelVoice }
}
