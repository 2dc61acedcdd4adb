/*
 * Checks the picture grid with the platform's picker, compression and file writing replaced by
 * mocks, so each test decides what is chosen, how long it takes and what fails. Pictures are told
 * apart by short names at the end of their data URLs. The tests tap tiles by their labels, wait
 * for the pending work, and then compare the shown pictures, the emitted events, the stored list
 * and the calls to the platform.
 */
import { enableAutoUnmount, flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { getItem } from '@/common/storage'
import { Cancelled } from '@/platform/cancelled'
import { saveTemporaryFile } from '@/platform/files'
import { chooseImages, compressImage, previewImages } from '@/platform/pictures'
import KelmarSaveimg from './kelmarSaveimg.vue'

// Vitest lifts these mocks above the imports, so the component already receives them when it
// loads.
vi.mock('@/platform/pictures', () => ({ chooseImages: vi.fn(), compressImage: vi.fn(), previewImages: vi.fn() }))
// The path goes into the data URL unchanged, which lets a test recognise the picture in the grid.
vi.mock('@/platform/files', () => ({
  readDataUrl: async (path: string) => `data:image/jpeg;base64,${path}`,
  readFile: async () => new Blob(),
  saveTemporaryFile: vi.fn(),
}))
// Unmounts each grid after its test, so none lives on into the next.
enableAutoUnmount(afterEach)

const picture = (name: string): string => `data:image/jpeg;base64,${name}`
/**
 * A source without a comma, such as 'a', is its own name.
 */
const names = (grid: VueWrapper): (string | undefined)[] =>
  grid.findAll('img').map((image) => image.attributes('src')?.split(',').at(-1))

/**
 * get() throws if no tile has the label, so a missing tile fails the test here.
 */
async function tap(grid: VueWrapper, label: string): Promise<void> {
  await grid.get(`[aria-label="${label}"]`).trigger('click')
  await flushPromises()
}

it('adds pictures in the order in which they are read and drops one that cannot be', async () => {
  vi.mocked(chooseImages).mockResolvedValue(['slow', 'broken', 'fast'])
  vi.mocked(compressImage).mockImplementation(async (file) => {
    if (file === 'broken') throw new Error('no picture')
    // A timer fires after the promises that are already settled, so 'slow' comes after 'fast'
    // although it was chosen first.
    if (file === 'slow') await new Promise((resolve) => setTimeout(resolve))
    return file
  })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const grid = mount(KelmarSaveimg, { props: { num: 6, imgListprop: ['a', 'b'] } })
  await tap(grid, '添加图片')
  await vi.waitFor(() => expect(names(grid)).toEqual(['a', 'b', 'fast', 'slow']))
  // There is room for 6 and 2 are shown, so the picker may offer 4.
  expect(chooseImages).toHaveBeenCalledWith({ count: 4, sources: ['album', 'camera'] })
  expect(compressImage).toHaveBeenCalledWith('fast', { quality: 80 })
  // One event for each picture, whose single argument is a list with just that picture.
  expect(grid.emitted('chooseImage')).toEqual([[[picture('fast')]], [[picture('slow')]]])
  expect(getItem('chooseImage')).toBe(`a,b,${picture('fast')},${picture('slow')}`)
})

it('takes no more pictures than it has room for, however quickly they are chosen', async () => {
  vi.mocked(chooseImages).mockResolvedValue(['slow'])
  // The third argument of setTimeout is handed to resolve, so the file comes back unchanged after
  // 5 ms.
  vi.mocked(compressImage).mockImplementation((file) => new Promise((resolve) => setTimeout(resolve, 5, file)))
  const grid = mount(KelmarSaveimg, { props: { num: 1 } })
  const add = grid.get('[aria-label="添加图片"]')
  // Neither click is awaited, so the second arrives before the first has brought its picture.
  void add.trigger('click')
  void add.trigger('click')
  await flushPromises()
  // The tile goes while the picture is still being compressed: the place is taken before there is
  // anything to show.
  expect(grid.find('[aria-label="添加图片"]').exists()).toBe(false)
  await vi.waitFor(() => expect(names(grid)).toEqual(['slow']))
  expect(grid.emitted('chooseImage')).toHaveLength(1)
})

it("has no tile for more once it is full, and none of the user's storage for large pictures", async () => {
  vi.mocked(chooseImages).mockResolvedValue(['x'.repeat(2_000_000)])
  vi.mocked(compressImage).mockImplementation(async (file) => file)
  const grid = mount(KelmarSaveimg, { props: { num: 1 } })
  await tap(grid, '添加图片')
  expect(grid.find('[aria-label="添加图片"]').exists()).toBe(false)
  // The picture has two million characters. It is shown, but the stored list stays empty.
  expect(getItem('chooseImage')).toBe('')
  // Labels count from 1, the event from 0.
  await tap(grid, '删除图片1')
  expect(grid.emitted('delImg')).toEqual([[0]])
  // Closing the picker without a choice rejects with Cancelled; the grid stays as it was.
  vi.mocked(chooseImages).mockRejectedValue(new Cancelled())
  await tap(grid, '添加图片')
  expect(names(grid)).toEqual([])
})

it('shows the list as its owner changes it, and only then', async () => {
  const grid = mount(KelmarSaveimg, { props: { imgListprop: ['a', 'b', 'c', 'd'] } })
  await tap(grid, '删除图片3')
  expect([grid.emitted('delImg'), names(grid)]).toEqual([[[2]], ['a', 'b', 'd']])
  // A new array with the same content must not bring the deleted 'c' back. What counts is a change
  // against the owner's former list, not against the pictures now shown.
  await grid.setProps({ imgListprop: ['a', 'b', 'c', 'd'] }) // drawn again, nothing changed
  expect(names(grid)).toEqual(['a', 'b', 'd'])
  await grid.setProps({ imgListprop: ['e'] })
  expect(names(grid)).toEqual(['e'])
})

it('writes the files of the preview once, and anew after a change', async () => {
  let files = 0
  vi.mocked(saveTemporaryFile).mockImplementation(async () => {
    // The first write, for picture 'a', fails. That picture is left out of the preview, and 'c'
    // becomes file2.
    if (++files === 1) throw new Error('disk full')
    return `file${files}`
  })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const grid = mount(KelmarSaveimg, {
    props: { imgListprop: [picture('a'), 'https://example.com/b.jpg', picture('c')] },
  })
  await tap(grid, '查看图片3')
  await tap(grid, '查看图片2')
  // Picture 3 opens at 1 rather than 2, because the failed one before it is missing. The second
  // preview reuses file2, and the web address is passed on without a file.
  expect(vi.mocked(previewImages).mock.calls).toEqual([
    [['https://example.com/b.jpg', 'file2'], 1],
    [['https://example.com/b.jpg', 'file2'], 0],
  ])
  await tap(grid, '删除图片1')
  await tap(grid, '查看图片1')
  // After the deletion 'c' is written again, as file3.
  expect(previewImages).toHaveBeenLastCalledWith(['https://example.com/b.jpg', 'file3'], 0)
})
