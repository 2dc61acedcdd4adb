/*
 * Runs the photo functions against a mocked camera plug-in and a fake native shell, checking how
 * results are trimmed and how failures become a `Cancelled` or a `DeviceFailure` with a reason.
 * Saving is tested through `nativePromise`, whose recorded calls show what reached the `Media`
 * plug-in. Since the camera and shell mocks are shared, each test sets the answers it needs before
 * calling.
 */
import { Camera } from '@capacitor/camera'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { nativeShell } from '../shell'
import { pickPhotos, saveToGallery, takePhoto } from './shellPictures'

vi.mock('@capacitor/camera', () => ({
  Camera: { getPhoto: vi.fn(), pickImages: vi.fn() },
  CameraSource: {},
  CameraResultType: {},
}))
vi.mock('../shell')
vi.mock('../files', () => ({ readDataUrl: async () => 'data:image/png;base64,AA==' }))

it('takes no more pictures than asked for, also on phones that do not know the limit', async () => {
  const photos = ['a', 'b', 'c'].map((name) => ({ path: `file:///${name}.jpg`, webPath: '', format: 'jpeg' }))
  vi.mocked(Camera.pickImages).mockResolvedValue({ photos })
  expect(await pickPhotos(2)).toEqual(['file:///a.jpg', 'file:///b.jpg'])
})

it.each([
  ['User cancelled photos app', { name: 'Cancelled' }],
  ['User denied access to camera', { reason: 'refused' }],
  ['Unable to process image', { reason: 'failed' }],
])('"%s"', async (text, failure) => {
  // The message text alone decides the outcome, and case is ignored: `cancel` is looked for first,
  // then `denied`, and anything else becomes `failed`.
  vi.mocked(Camera.getPhoto).mockRejectedValue(new Error(text))
  await expect(takePhoto()).rejects.toMatchObject(failure)
})

describe('saving to the gallery', () => {
  const nativePromise = vi.fn<(plugin: string, method: string, options: object) => Promise<unknown>>()
  const shellOf = (platform: string, plugins: string[]) =>
    vi.mocked(nativeShell).mockReturnValue({
      getPlatform: () => platform,
      PluginHeaders: plugins.map((name) => ({ name, methods: [] })),
      nativePromise,
    } as never)

  beforeEach(() => {
    nativePromise.mockReset().mockImplementation(async (_, method) => {
      // An existing album makes `createAlbum` reject; saving must go on all the same.
      if (method === 'createAlbum') throw new Error('Album already exists')
      return { path: '/media' }
    })
  })

  it.each([
    ['android', { albumIdentifier: '/media/糖小帆' }],
    ['ios', {}],
  ])('on %s', async (platform, album) => {
    shellOf(platform, ['Media'])
    await saveToGallery('file:///a.png')
    expect(nativePromise).toHaveBeenLastCalledWith('Media', 'savePhoto', {
      path: 'data:image/png;base64,AA==',
      ...album,
    })
  })

  it('never reports a picture as saved that was not', async () => {
    shellOf('ios', [])
    await expect(saveToGallery('file:///a.png')).rejects.toMatchObject({ reason: 'missing' })
    shellOf('ios', ['Media'])
    // The code decides here, as the message `no` tells nothing.
    nativePromise.mockRejectedValue(Object.assign(new Error('no'), { code: 'accessDenied' }))
    await expect(saveToGallery('file:///a.png')).rejects.toMatchObject({ reason: 'refused' })
  })
})
