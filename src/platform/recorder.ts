import { Cancelled } from './cancelled'
import { saveTemporaryFile } from './files'
import { DeviceFailure } from './media/deviceFailure'
import { openMicrophone } from './media/microphone'
import { startMp3Encoder } from './media/mp3Encoder'

interface RecordedNote {
  /** An mp3 file. */
  tempFilePath: string
  durationMs: number
}

export interface Recording {
  /** Switches the microphone off and gives the note. After `cancel` it rejects with `Cancelled`. */
  stop(): Promise<RecordedNote>
  /** Switches the microphone off and drops the note. */
  cancel(): void
}

interface RecordingOptions {
  maxSeconds?: number
  /**
   * Called when the recording ends by itself: it is as long as allowed, or a phone call took the microphone. `stop`
   * gives the note.
   */
  onEnded?: () => void
}

/**
 * Records speech as mp3. Resolves once the microphone runs; without one, or without permission, it rejects with a
 * `DeviceFailure`.
 */
export async function startRecording({ maxSeconds = 60, onEnded }: RecordingOptions = {}): Promise<Recording> {
  const microphone = await openMicrophone()
  const { sampleRate } = microphone
  const encoder = startMp3Encoder(sampleRate)
  let length = 0
  let note: Promise<RecordedNote> | undefined
  let isCancelled = false

  const endByItself = () => {
    microphone.close()
    onEnded?.()
  }
  microphone.listen((samples) => {
    length += samples.length
    encoder.add(samples)
    if (length >= maxSeconds * sampleRate) endByItself()
  }, endByItself)

  async function finish(): Promise<RecordedNote> {
    const file = await encoder.finish().catch((error: unknown) => {
      throw new DeviceFailure('failed', '录音失败，请重试', { cause: error })
    })
    return {
      tempFilePath: await saveTemporaryFile(file, 'voice.mp3'),
      durationMs: Math.round((length / sampleRate) * 1000),
    }
  }

  return {
    async stop() {
      microphone.close()
      if (isCancelled) throw new Cancelled()
      return (note ??= finish())
    },
    cancel() {
      microphone.close()
      if (!note) encoder.close()
      isCancelled ||= !note
    },
  }
}
