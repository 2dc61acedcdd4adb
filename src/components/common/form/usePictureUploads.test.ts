import { expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { readFile, saveTemporaryFile } from '@/platform/files'
import { chooseImages } from '@/platform/pictures'
import { usePictureUploads } from './usePictureUploads'

// Replaces the chooser alone; the rest of the module stays real, as the first test depends on how
// it rewrites a file.
vi.mock('@/platform/pictures', async (original) => ({ ...(await original<object>()), chooseImages: vi.fn() }))

const hex = (text: string) => Buffer.from(text.replaceAll(' ', ''), 'hex')

it.each([
  [
    'a photo without its place',
    'ffd8 ffe00004 0101 ffe10008 457869660000 ffdb0003 07 ffda 45ff',
    'ffd8 ffe00004 0101 ffdb0003 07 ffda 45ff',
  ],
  ['a photo that is cut off as it is', 'ffd8 ffe10008 4578', 'ffd8 ffe10008 4578'],
  ['another picture as it is', '89504e47 ffe10008', '89504e47 ffe10008'],
])('sends %s', async (_, chosen, sent) => {
  const file = await saveTemporaryFile(new Blob([hex(chosen)], { type: 'image/jpeg' }), 'meal.jpg')
  vi.mocked(chooseImages).mockResolvedValue([file])
  const send = vi.fn(async (path: string) => path)
  const addresses = ref<string[]>([])
  await effectScope()
    .run(() => usePictureUploads(addresses, send))
    ?.add()
  // `add` does not wait for the transfer, so the address may come later.
  await vi.waitFor(() => expect(addresses.value).toHaveLength(1))
  const [path = ''] = addresses.value
  expect(path).toMatch(/#meal\.jpg$/)
  expect(Buffer.from(await (await readFile(path)).arrayBuffer())).toEqual(hex(sent))
})

it('gives no number as long as the phone does not say how much has been sent', async () => {
  const file = await saveTemporaryFile(new Blob(['pixels'], { type: 'image/png' }))
  let tell: ((percent: number) => void) | undefined
  const uploads = effectScope().run(() =>
    usePictureUploads(ref([]), (_, { onProgress }) => {
      tell = onProgress
      // A promise that does not settle keeps the picture in transfer.
      return new Promise(() => {})
    }),
  )
  await uploads?.take(file)
  const [picture] = uploads?.pictures ?? []
  expect(picture?.progress).toBeUndefined()
  // `take` has already called `send` when it resolves, so `tell` is set by now.
  tell?.(40)
  expect(picture?.progress).toBe(40)
})
