import type { ToMp3Worker } from './mp3Worker'
import type { Samples } from './microphone'

interface Mp3Encoder {
  /** Takes the samples over: their sender can no longer read them. */
  add(samples: Samples): void
  /** Ends the recording and gives the whole file. */
  finish(): Promise<Blob>
  close(): void
}

/** Encodes one channel in a thread of its own, while the samples come in. */
export function startMp3Encoder(sampleRate: number): Mp3Encoder {
  const worker = new Worker(new URL('./mp3Worker.ts', import.meta.url), { type: 'module' })
  const file = new Promise<Blob>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<Blob>) => resolve(data)
    worker.onerror = ({ message }) => reject(new Error(message))
  })
  file.catch(() => {}) // `finish` reports the failure
  const send = (message: ToMp3Worker, transfer: Transferable[] = []) => worker.postMessage(message, transfer)
  send({ sampleRate, kbps: sampleRate > 24_000 ? 64 : 32 })
  return {
    add: (samples) => send(samples, [samples.buffer]),
    finish() {
      send('end')
      return file.finally(() => worker.terminate())
    },
    close: () => worker.terminate(),
  }
}
