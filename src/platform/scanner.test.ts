/*
 * Mounts the scanner component with and without a native shell and checks which way to a code it
 * offers: the page's camera, the shell's scanner or typing. Without a shell the tests decide how
 * `getUserMedia` answers; with one, `requestPermissions` and then `nativePromise` take its place.
 * The outcome is read from the `done` event and the alert.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import CodeScanner from './media/CodeScanner.vue'
import { nativeShell } from './shell'

vi.mock('./shell')
vi.mock('jsqr', () => ({ default: () => null }))
/**
 * `vi.mock` is moved above the imports, so what its factory uses has to be created there too.
 */
const requestPermissions = vi.hoisted(() => vi.fn(async () => ({ camera: 'granted' })))
vi.mock('@capacitor/camera', () => ({ Camera: { requestPermissions } }))

enableAutoUnmount(afterEach)

const getUserMedia = vi.fn<() => Promise<unknown>>()
beforeEach(() => {
  getUserMedia.mockReset()
  vi.stubGlobal('navigator', { ...navigator, mediaDevices: { getUserMedia } })
  vi.mocked(nativeShell).mockReturnValue(undefined)
})
afterEach(() => vi.unstubAllGlobals())

const open = () => mount(CodeScanner, { props: { kinds: ['qr'], album: true }, attachTo: document.body })

async function type(scanner: ReturnType<typeof open>, text: string) {
  await scanner.get('input').setValue(text)
  await scanner.get('form').trigger('submit')
}

it('offers typing at once where the camera is refused, and takes no empty code', async () => {
  getUserMedia.mockRejectedValue(new DOMException('', 'NotAllowedError'))
  const scanner = open()
  await vi.waitFor(() => expect(scanner.get('[role=alert]').text()).toContain('没有摄像头权限'))
  // Blanks alone are no code. Below, the blanks around are cut off while the leading zero stays,
  // as the code remains text.
  await type(scanner, '  ')
  expect(scanner.emitted('done')).toBeUndefined()
  await type(scanner, ' 0123456 ')
  expect(scanner.emitted('done')).toEqual([['0123456']])
})

it('switches off a camera that is granted only after the scanner was closed', async () => {
  let grant = (_camera: unknown) => {}
  getUserMedia.mockReturnValue(
    new Promise((resolve) => {
      grant = resolve
    }),
  )
  const scanner = open()
  await vi.waitFor(() => expect(getUserMedia).toHaveBeenCalled())
  // Closing has to come before the grant: the camera then arrives with nobody left to show it, and
  // its track must still be stopped.
  scanner.unmount()
  const stop = vi.fn()
  grant({ getTracks: () => [{ stop }] })
  await flushPromises()
  expect(stop).toHaveBeenCalled()
})

it("uses the shell's scanner, and typing when the user left that one", async () => {
  const nativePromise = vi.fn().mockResolvedValueOnce({ ScanResult: 'SF123' })
  vi.mocked(nativeShell).mockReturnValue({ nativePromise } as never)
  const scanner = open()
  await flushPromises()
  expect(scanner.emitted('done')).toEqual([['SF123']])
  expect(getUserMedia).not.toHaveBeenCalled()

  // The shell reports the user's leaving as a rejection with this code. It must raise no alert,
  // and typing must still work.
  nativePromise.mockRejectedValueOnce(Object.assign(new Error('cancelled'), { code: 'OS-PLUG-BARC-0006' }))
  const left = open()
  await flushPromises()
  expect(left.find('[role=alert]').exists()).toBe(false)
  await type(left, 'SF456')
  expect(left.emitted('done')).toEqual([['SF456']])
})

it('says in Chinese that the phone does not allow the camera, and opens no scanner that would say it in English', async () => {
  const nativePromise = vi.fn()
  vi.mocked(nativeShell).mockReturnValue({ nativePromise } as never)
  requestPermissions.mockResolvedValueOnce({ camera: 'denied' })
  const scanner = open()
  await vi.waitFor(() => expect(scanner.get('[role=alert]').text()).toContain('没有摄像头权限'))
  expect(nativePromise).not.toHaveBeenCalled()
})

it('opens no scanner once the user types, though the phone allows the camera then', async () => {
  const nativePromise = vi.fn()
  vi.mocked(nativeShell).mockReturnValue({ nativePromise } as never)
  let allow = (_: { camera: string }) => {}
  requestPermissions.mockReturnValueOnce(new Promise((resolve) => (allow = resolve)))
  const scanner = open()
  // Makes sure the question is pending, so that the click falls between asking and the late
  // answer.
  await vi.waitFor(() => expect(requestPermissions).toHaveBeenCalled())
  await scanner.get('.code-scanner__actions button:last-child').trigger('click')
  allow({ camera: 'granted' })
  await flushPromises()
  expect(nativePromise).not.toHaveBeenCalled()
})
