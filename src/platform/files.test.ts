/*
 * Runs the temporary files through three settings in turn: a browser, an Android shell and an
 * iPhone's shell, the shells played by mocks. The Filesystem mock keeps its files in a map and
 * logs deletions, so a test saves through the real functions and then looks at what is stored or
 * gone. Neither the map, the log nor the state inside `./files` is reset between tests, so their
 * order matters: the browser tests need `nativeShell` still without a return value, and the
 * large-file test reads the map's first entry.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import {
  displayUrl,
  fileName,
  findFiles,
  fullPath,
  readDataUrl,
  readFile,
  removeLeftFiles,
  removeTemporaryFile,
  removeTemporaryFiles,
  saveTemporaryFile,
} from './files'
import { writeValue } from './keyValue'
import { nativeShell } from './shell'

vi.mock('./shell', () => ({ nativeShell: vi.fn() }))

const written = new Map<string, string>()
const deleted: string[] = []
vi.mock('@capacitor/filesystem', () => ({
  Directory: { Cache: 'CACHE', External: 'EXTERNAL' },
  Filesystem: {
    // Stands for the folder after an update: "2" is the present place, while the stored path in
    // the voice message test still says "1".
    getUri: async ({ path }: { path: string }) => ({ uri: `file:///Application/2/Library/Caches/${path}` }),
    async writeFile({ path, data }: { path: string; data: string }) {
      written.set(path, atob(data))
      return { uri: `file:///cache/${encodeURIComponent(path)}` }
    },
    async appendFile({ path, data }: { path: string; data: string }) {
      written.set(path, (written.get(path) ?? '') + atob(data))
    },
    async readdir({ path, directory }: { path: string; directory: string }) {
      // An `mtime` of 0 is older than any start of the page, so age alone never saves a mocked
      // file from `removeLeftFiles`.
      if (directory === 'EXTERNAL') return { files: [{ name: 'JPEG_1.jpg', type: 'file', mtime: 0 }] }
      if (!path) return { files: [{ name: 'WebView', type: 'directory' }] }
      return {
        files: [...written.keys()].map((name) => ({ name: name.replace(`${path}/`, ''), type: 'file', mtime: 0 })),
      }
    },
    async deleteFile({ path }: { path: string }) {
      written.delete(path)
      deleted.push(path)
    },
  },
}))

describe('in a browser', () => {
  it('keeps a file under a path that shows, reads and names it', async () => {
    const path = await saveTemporaryFile(new Blob(['pixels'], { type: 'image/png' }), '早餐 1.png')
    expect(displayUrl(path)).toBe(path)
    expect(fileName(path)).toBe('早餐 1.png')
    expect(await (await readFile(path)).text()).toBe('pixels')
    expect(await readDataUrl(path)).toBe(`data:image/png;base64,${btoa('pixels')}`)
  })

  it('names a file without a name by its type', async () => {
    expect(fileName(await saveTemporaryFile(new Blob([], { type: 'video/mp4' })))).toBe('file.mp4')
  })
})

describe('in a native shell', () => {
  beforeEach(() => {
    const shell = {
      getPlatform: () => 'android',
      convertFileSrc: (path: string) => path.replace('file://', 'http://shell/_file_'),
    }
    vi.mocked(nativeShell).mockReturnValue(shell as never)
  })

  it('writes a large file whole, under a name that stays in its folder', async () => {
    // 3,500,000 bytes make one `writeFile` of 1,500,000 and two `appendFile` calls of 1,500,000
    // and 500,000.
    const text = 'abcdefg'.repeat(500_000)
    const path = await saveTemporaryFile(new Blob([text]), '../../血糖.mp4')
    const [name, content] = [...written][0] ?? []
    // Each slash becomes "_", so "../../" ends as ".._.._" and cannot lead out of the folder. The
    // digits before it are the time and the running number.
    expect(name).toMatch(/^temporary\/[\d-]+\.\._\.\._血糖\.mp4$/)
    expect(content === text).toBe(true)
    expect(fullPath(path)).toBe(`/cache/${name}`)
  })

  it('leaves no picture behind, whoever has taken it', async () => {
    await saveTemporaryFile(new Blob(['pixels']), 'meter.jpg')
    removeTemporaryFiles()
    // The removal returns no promise, so the test polls. The camera's folder is emptied last, so
    // once its picture is gone the other folders are done, too.
    await vi.waitFor(() => expect(deleted.at(-1)).toBe('Pictures/JPEG_1.jpg'))
    // "/WebView" is the path a deletion in the cache's root would have, as that folder's own path
    // is empty. It is a directory and must stay.
    expect([written.size, deleted]).toEqual([0, expect.not.arrayContaining(['/WebView'])])
  })

  it("removes the camera's photo as the app's own file, for which no permission is needed", async () => {
    removeTemporaryFile('file:///storage/emulated/0/Android/data/com.example.app/files/Pictures/JPEG_2.jpg')
    await vi.waitFor(() => expect(deleted.at(-1)).toBe('Pictures/JPEG_2.jpg'))
  })

  it('at the start removes what nobody needs any more, but no picture of a draft', async () => {
    // The running number keeps the two names apart even when both are saved within one
    // millisecond.
    const [held, left] = [await saveTemporaryFile(new Blob(['1'])), await saveTemporaryFile(new Blob(['2']))]
    writeValue('draft', { photos: [held] })
    removeLeftFiles()
    // The mock escapes the slash in its address, so `fileName` gives back the whole key,
    // "temporary/" included. The held file is listed before this one, so its turn has passed by
    // now.
    await vi.waitFor(() => expect(deleted).toContain(fileName(left)))
    expect([...written.keys()]).toEqual([fileName(held)])
  })

  it.each([
    ['file:///cache/a.png', 'http://shell/_file_/cache/a.png'],
    ['https://host/a.png', 'https://host/a.png'],
    ['/static/logo.png', '/static/logo.png'],
  ])('shows %s at %s', (path, url) => {
    expect(displayUrl(path)).toBe(url)
  })
})

describe("in an iPhone's shell", () => {
  beforeEach(() => {
    const shell = {
      getPlatform: () => 'ios',
      convertFileSrc: (path: string) => path.replace('file://', 'capacitor://localhost/_capacitor_file_'),
    }
    vi.mocked(nativeShell).mockReturnValue(shell as never)
  })

  it('reads an unsent voice message, also one from before an update of the app', async () => {
    const file = 'capacitor://localhost/_capacitor_file_/Application/2/Library/Caches/temporary/1-1-voice.mp3'
    vi.stubGlobal('fetch', async (url: string, { headers }: RequestInit = {}) => {
      if (url !== file) throw new TypeError('Load failed')
      // Without the range the answer is an error whose `ok` is false, and `readFile` would throw.
      const isAskedForRange = new Headers(headers).get('range') === 'bytes=0-'
      return isAskedForRange ? new Response('speech', { status: 206 }) : Response.error()
    })
    // Fills in the folder's present address; without it "/Application/1/" would stay in the path
    // and the mocked `fetch` would fail.
    await findFiles()
    const spoken = await readFile('file:///Application/1/Library/Caches/temporary/1-1-voice.mp3')
    expect(await spoken.text()).toBe('speech')
    vi.unstubAllGlobals()
  })

  it('reads a picture whose address has Chinese letters', async () => {
    // Only an address of printable ASCII without spaces gets the content; an unescaped one gets an
    // empty body.
    vi.stubGlobal('fetch', async (url: string) => new Response(/^[!-~]+$/.test(url) ? 'pixels' : null))
    expect(await (await readFile('https://host/商品 1.png')).text()).toBe('pixels')
    vi.unstubAllGlobals()
  })
})
