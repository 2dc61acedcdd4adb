import { afterEach, describe, expect, it, vi } from 'vitest'
import { fileName } from './files'
import { drawnSize } from './media/canvas'
import { exifOrientation, withoutNotes } from './media/orientation'
import { videoFacts } from './media/video'
import sharp from 'sharp'
import { chooseImages, chooseVideo } from './pictures'

vi.mock('./media/video')

const dialog = (): HTMLInputElement => {
  const input = document.querySelector<HTMLInputElement>('input[type=file]')
  if (!input) throw new Error('no file dialog is open')
  return input
}

function choose(...files: File[]) {
  Object.defineProperty(dialog(), 'files', { value: files })
  dialog().dispatchEvent(new Event('change'))
}

const picture = (name: string) => new File(['pixels'], name, { type: 'image/png' })

afterEach(() => document.body.replaceChildren())

describe('choosing pictures', () => {
  it('takes no more than asked for, and pictures only', async () => {
    const chosen = chooseImages({ count: 2 })
    choose(
      new File(['text'], 'notes.txt', { type: 'text/plain' }),
      picture('a.png'),
      picture('b.png'),
      picture('c.png'),
    )
    expect((await chosen).map(fileName)).toEqual(['a.png', 'b.png'])
  })

  it('opens the camera when only that is wanted', async () => {
    const chosen = chooseImages({ count: 1, sources: ['camera'] })
    expect(dialog()).toMatchObject({ capture: 'environment', multiple: false })
    choose(picture('a.png'))
    await chosen
  })

  it('ends when the dialog is cancelled', async () => {
    const chosen = chooseImages()
    dialog().dispatchEvent(new Event('cancel'))
    await expect(chosen).rejects.toMatchObject({ name: 'Cancelled' })
    expect(document.querySelector('input')).toBeNull()
  })

  it('ends with the next touch in a browser that does not tell of the cancelling', async () => {
    vi.useFakeTimers()
    const chosen = chooseImages()
    const ended = expect(chosen).rejects.toMatchObject({ name: 'Cancelled' })
    dispatchEvent(new Event('pointerdown'))
    vi.runAllTimers()
    await ended
  })
})

it.each([
  [300, true],
  [300.5, false],
])('with 300 seconds allowed, a video of %d is taken: %s', async (durationSeconds, isTaken) => {
  vi.mocked(videoFacts).mockResolvedValue({ durationSeconds, width: 640, height: 360 })
  const chosen = chooseVideo({ maxSeconds: 300 })
  await Promise.resolve()
  choose(new File(['film'], 'walk.mp4', { type: 'video/mp4' }))
  if (isTaken) expect(await chosen).toMatchObject({ durationSeconds, size: 4, width: 640, height: 360 })
  else await expect(chosen).rejects.toMatchObject({ reason: 'tooLong' })
})

it.each([
  ['as it is', 800, 600, undefined, [800, 600]],
  ['at the widest allowed', 4000, 3000, 1000, [1000, 750]],
  ['never enlarged', 40, 30, 1000, [40, 30]],
  ['within what a phone can draw', 8064, 6048, undefined, [4729, 3547]],
  ['not away to nothing', 5000, 1, 100, [100, 1]],
])('a picture is drawn %s', (_, width, height, maxWidth, [drawnWidth, drawnHeight]) => {
  expect(drawnSize(width, height, maxWidth)).toEqual({ width: drawnWidth, height: drawnHeight })
})

describe('the orientation that a camera notes', () => {
  const hex = (text: string) => Uint8Array.from(text.match(/\w\w/g) ?? [], (byte) => parseInt(byte, 16)).buffer
  const exif = 'ffe1 0022 457869660000'
  const jfif = 'ffe0 0004 0000'

  it.each([
    ['turned, high byte first', `ffd8 ${exif} 4d4d002a00000008 0001 0112 0003 00000001 00060000`, 6],
    ['turned, low byte first', `ffd8 ${jfif} ${exif} 49492a0008000000 0100 1201 0300 01000000 03000000`, 3],
    ['another note only', `ffd8 ${exif} 4d4d002a00000008 0001 0110 0003 00000001 00060000 00000000`, 1],
    ['no note', `ffd8 ${jfif} ffda 0002 00`, 1],
    ['cut off', `ffd8 ${exif} 4d4d002a`, 1],
    ['no JPEG', '89504e470d0a1a0a', 1],
    ['empty', '', 1],
  ])('%s', (_, bytes, orientation) => {
    expect(exifOrientation(hex(bytes))).toBe(orientation)
  })
})

it.each([
  ['jpeg', {}],
  ['jpeg', { progressive: true }],
  ['png', {}],
  ['webp', {}],
] as const)(
  'a %s (%o) tells nobody where it was taken, takes no film along and shows the same',
  async (format, options) => {
    const noise = Buffer.from(Array.from({ length: 3 * 64 * 64 }, (_, index) => (index * index * 7919) % 251))
    const taken = await sharp(noise, { raw: { width: 64, height: 64, channels: 3 } })
      .withExif({ IFD0: { Copyright: '家' }, IFD3: { GPSLatitude: '23/1 7/1 0/1' } })
      .toFormat(format, options)
      .toBuffer()
    expect((await sharp(taken).metadata()).exif).toBeDefined()
    const film = Buffer.from('ffd9 ffe1 0004 66747970'.replaceAll(' ', ''), 'hex')
    const withFilm = Uint8Array.from(Buffer.concat([taken, film])).buffer
    const sent = Buffer.concat(withoutNotes(withFilm).map((part) => new Uint8Array(part)))
    expect(sent.includes('ftyp')).toBe(false)
    expect((await sharp(sent).metadata()).exif).toBeUndefined()
    expect(await sharp(sent).raw().toBuffer()).toEqual(await sharp(taken).raw().toBuffer())
  },
)
