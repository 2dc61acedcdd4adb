/*
 * Checks how `createSound` sorts the ways in which the browser's `play()` can be rejected.
 * `playing` replaces that method for all media elements, and the name of each rejection's
 * `DOMException` decides the outcome.
 */
import { expect, it, vi } from 'vitest'
import { createSound } from './sound'

const playing = (answer: () => Promise<void>) => vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(answer)

it('counts a sound that the browser keeps silent as ended, not as failed', async () => {
  playing(() => Promise.reject(new DOMException('', 'NotAllowedError')))
  const sound = createSound('/static/tone.mp3')
  const onEnded = vi.fn()
  sound.onEnded(onEnded)
  await sound.play()
  // The listener has been called by the time `play()` resolves, so no further wait is needed.
  expect(onEnded).toHaveBeenCalledOnce()
})

it('tells a sound that cannot be loaded', async () => {
  playing(() => Promise.reject(new DOMException('', 'NotSupportedError')))
  await expect(createSound('/missing.mp3').play()).rejects.toMatchObject({ name: 'DeviceFailure' })
})

it('may be stopped before it is heard', async () => {
  playing(() => Promise.reject(new DOMException('', 'AbortError')))
  const sound = createSound('/static/tone.mp3')
  const onEnded = vi.fn()
  sound.onEnded(onEnded)
  await sound.play()
  expect(onEnded).not.toHaveBeenCalled()
})
