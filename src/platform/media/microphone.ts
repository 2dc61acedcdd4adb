import { captureFailure, DeviceFailure } from './deviceFailure'
import workletUrl from './pcmWorklet?worker&url'

export type Samples = Float32Array<ArrayBuffer>

interface Microphone {
  readonly sampleRate: number
  /** Gives every block of samples from the opening on, and tells when the phone takes the microphone away. */
  listen(onSamples: (samples: Samples) => void, onLost: () => void): void
  /** Switches it off. */
  close(): void
}

/** Samples per second; enough for speech. */
const speechRate = 16_000

/** Rejects with a `DeviceFailure`. */
export async function openMicrophone(): Promise<Microphone> {
  if (!navigator.mediaDevices) throw new DeviceFailure('missing', '当前环境不支持录音')
  const stream = await navigator.mediaDevices
    .getUserMedia({ audio: { channelCount: 1, echoCancellation: true, noiseSuppression: true, autoGainControl: true } })
    .catch((error: unknown) => {
      throw captureFailure(error, '麦克风')
    })
  const switchOff = () => stream.getTracks().forEach((track) => track.stop())
  try {
    const { context, source } = connect(stream)
    await context.audioWorklet.addModule(workletUrl)
    const tap = new AudioWorkletNode(context, 'pcm-blocks', { channelCount: 1, channelCountMode: 'explicit' })
    source.connect(tap).connect(context.destination) // silent, but without a way to the speaker it would not run
    await context.resume()
    return {
      sampleRate: context.sampleRate,
      listen(onSamples, onLost) {
        tap.port.onmessage = ({ data }: MessageEvent<Samples>) => onSamples(data)
        stream.getTracks().forEach((track) => track.addEventListener('ended', onLost))
      },
      close() {
        tap.port.onmessage = null
        switchOff()
        if (context.state !== 'closed') void context.close()
      },
    }
  } catch (error) {
    switchOff()
    throw captureFailure(error, '麦克风')
  }
}

function connect(stream: MediaStream): { context: AudioContext; source: AudioNode } {
  const context = new AudioContext({ sampleRate: speechRate })
  try {
    return { context, source: context.createMediaStreamSource(stream) }
  } catch {
    void context.close()
    const ownRate = new AudioContext() // some browsers give the microphone only at its own rate
    return { context: ownRate, source: ownRate.createMediaStreamSource(stream) }
  }
}
