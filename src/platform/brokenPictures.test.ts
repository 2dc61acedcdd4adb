/*
 * Lets one of two pictures fail while offline, then goes online and expects that only the failed
 * one has its address set again.
 */
import { expect, it, vi } from 'vitest'
import { followBrokenPictures } from './brokenPictures'

it('asks again for what could not be loaded once there is a network', async () => {
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  // The spy still sets the address. Markup given through `innerHTML` does not use this setter, so
  // only retries are counted.
  const asked = vi.spyOn(HTMLImageElement.prototype, 'src', 'set')
  document.body.innerHTML = '<img src="https://example.com/broken.png" /><img src="https://example.com/seen.png" />'
  followBrokenPictures()
  document.querySelector('img')?.dispatchEvent(new Event('error'))
  await Promise.resolve()
  online.mockReturnValue(true)
  dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(asked.mock.calls).toEqual([['https://example.com/broken.png']]))
})
