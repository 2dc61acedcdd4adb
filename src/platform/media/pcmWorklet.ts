/** Runs on the browser's audio thread and hands the microphone's samples on in blocks. */

interface AudioProcessor {
  readonly port: MessagePort
  process(inputs: Float32Array[][]): boolean
}
declare const AudioWorkletProcessor: new () => Pick<AudioProcessor, 'port'>
declare function registerProcessor(name: string, processor: new () => AudioProcessor): void

/** A multiple of the 128 samples that the browser gives at a time; what is short of a block at the end is dropped. */
const blockSize = 512

registerProcessor(
  'pcm-blocks',
  class extends AudioWorkletProcessor implements AudioProcessor {
    private block = new Float32Array(blockSize)
    private filled = 0

    process([input]: Float32Array[][]): boolean {
      const samples = input?.[0] // none while the microphone is not connected
      if (!samples) return true
      this.block.set(samples, this.filled)
      this.filled += samples.length
      if (this.filled === blockSize) {
        this.port.postMessage(this.block, [this.block.buffer])
        this.block = new Float32Array(blockSize)
        this.filled = 0
      }
      return true
    }
  },
)
