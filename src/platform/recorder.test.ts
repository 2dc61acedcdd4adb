import { beforeEach, expect, it, vi } from 'vitest'
import { readFile } from './files'
import { openMicrophone, type Samples } from './media/microphone'
import { startMp3Encoder } from './media/mp3Encoder'
import { startRecording } from './recorder'

vi.mock('./media/microphone')
vi.mock('./media/mp3Encoder')

const sampleRate = 1000
const seconds = (count: number): Samples => new Float32Array(count * sampleRate)

let speak: (samples: Samples) => void
let loseMicrophone: () => void
const closeMicrophone = vi.fn()

beforeEach(() => {
  closeMicrophone.mockReset()
  vi.mocked(openMicrophone).mockResolvedValue({
    sampleRate,
    listen(onSamples, onLost) {
      speak = onSamples
      loseMicrophone = onLost
    },
    close: closeMicrophone,
  })
  let encoded = 0
  vi.mocked(startMp3Encoder).mockReturnValue({
    add: (samples) => {
      encoded += samples.length
    },
    finish: async () => new Blob([`${encoded} samples`], { type: 'audio/mpeg' }),
    close: vi.fn(),
  })
})

it('gives what was spoken, with its length, and switches the microphone off', async () => {
  const recording = await startRecording()
  speak(seconds(1))
  speak(seconds(0.5))
  const note = await recording.stop()
  expect(note.durationMs).toBe(1500)
  expect(await (await readFile(note.tempFilePath)).text()).toBe('1500 samples')
  expect(closeMicrophone).toHaveBeenCalled()
  expect(await recording.stop()).toBe(note)
})

it.each([
  ['after its longest time', () => speak(seconds(3))],
  ['when a call takes the microphone', () => loseMicrophone()],
])('ends by itself %s and keeps the note', async (_, end) => {
  const onEnded = vi.fn()
  const recording = await startRecording({ maxSeconds: 3, onEnded })
  speak(seconds(1))
  expect(onEnded).not.toHaveBeenCalled()
  end()
  expect(onEnded).toHaveBeenCalledOnce()
  expect(closeMicrophone).toHaveBeenCalled()
  expect((await recording.stop()).durationMs).toBeGreaterThanOrEqual(1000)
})

it('drops a cancelled note', async () => {
  const recording = await startRecording()
  speak(seconds(1))
  recording.cancel()
  expect(closeMicrophone).toHaveBeenCalled()
  await expect(recording.stop()).rejects.toMatchObject({ name: 'Cancelled' })
})
