import { onScopeDispose, shallowRef } from 'vue'
import type { ChatMessage } from '@/common/chatTypes'
import { tellFailure } from '@/common/failure'
import { createSound, type Sound } from '@/platform/sound'

/** Plays the voice notes of a conversation, one at a time. */
export function useVoicePlayer() {
  const playing = shallowRef<ChatMessage>()
  let sound: Sound | undefined

  function stopAudio(): void {
    sound?.destroy()
    sound = undefined
    playing.value = undefined
  }

  function playAudio(note: ChatMessage): void {
    const started = createSound(note.FileUrl ?? '')
    sound = started
    playing.value = note
    started.onEnded(stopAudio)
    started.play().catch((failure: unknown) => {
      if (sound !== started) return
      stopAudio()
      tellFailure(failure)
    })
  }

  /** A tap on a note: while one plays, it only stops that. */
  function handleAudio(note: ChatMessage): void {
    if (playing.value) stopAudio()
    else playAudio(note)
  }

  onScopeDispose(stopAudio)
  return { playing, handleAudio, stopAudio }
}
