import type { Off } from './events'
import { displayUrl } from './files'
import { DeviceFailure } from './media/deviceFailure'

export interface Sound {
  /**
   * Plays from the start, or on from where it is playing. Resolves when it is heard, and also when the browser keeps
   * it silent because the user has not touched the page yet (the sound then counts as ended). Rejects when the sound
   * cannot be loaded.
   */
  play(): Promise<void>
  stop(): void
  /** Stops it for good and lets go of its data. */
  destroy(): void
  onEnded(listener: () => void): Off
}

/** A sound by its address or by the path of an app-local file. It is loaded with its first play. */
export function createSound(src: string): Sound {
  const audio = new Audio()
  audio.preload = 'none'
  audio.src = displayUrl(src)
  const endedListeners = new Set<() => void>()
  const tellEnded = () => [...endedListeners].forEach((listener) => listener())
  audio.addEventListener('ended', tellEnded)

  async function play(): Promise<void> {
    if (audio.error) audio.load() // the network may be back
    try {
      await audio.play()
    } catch (error) {
      const name = error instanceof Error || error instanceof DOMException ? error.name : ''
      if (name === 'AbortError') return // stopped before it was heard
      if (name !== 'NotAllowedError') throw new DeviceFailure('failed', '声音无法播放', { cause: error })
      tellEnded()
    }
  }

  return {
    play() {
      const heard = play()
      heard.catch(() => {}) // a caller who does not care (a notice tone) need not handle it
      return heard
    },
    stop() {
      audio.pause()
      audio.currentTime = 0
    },
    destroy() {
      endedListeners.clear()
      audio.pause()
      audio.removeAttribute('src')
      audio.load()
    },
    onEnded(listener) {
      endedListeners.add(listener)
      return () => endedListeners.delete(listener)
    },
  }
}
