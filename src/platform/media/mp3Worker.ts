import { Mp3Encoder } from '@breezystack/lamejs'

/** In this order: the format, the samples block by block, and "end", which the worker answers with the whole file. */
export type ToMp3Worker = { sampleRate: number; kbps: number } | Float32Array | 'end'

let encoder: Mp3Encoder
const parts: Uint8Array[] = []

self.onmessage = ({ data }: MessageEvent<ToMp3Worker>) => {
  if (data === 'end') {
    parts.push(encoder.flush())
    self.postMessage(new Blob(parts as BlobPart[], { type: 'audio/mpeg' }))
  } else if (data instanceof Float32Array) {
    parts.push(encoder.encodeBuffer(toInt16(data)))
  } else {
    encoder = new Mp3Encoder(1, data.sampleRate, data.kbps)
  }
}

function toInt16(samples: Float32Array): Int16Array {
  return Int16Array.from(samples, (sample) => Math.round(Math.max(-1, Math.min(1, sample)) * 32_767))
}
