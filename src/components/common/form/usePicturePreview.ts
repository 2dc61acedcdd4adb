import * as loading from '@/common/loading'
import { readFile, saveTemporaryFile } from '@/platform/files'
import { previewImages } from '@/platform/pictures'

/** Shows pictures full screen, data URLs among them. Their files are written once for the same list. */
export function usePicturePreview() {
  let latest = { pictures: [] as readonly string[], urlList: [] as (string | undefined)[] }

  return async function preview(pictures: readonly string[], index: number): Promise<void> {
    const urlList = pictures === latest.pictures ? latest.urlList : await writeFiles(pictures)
    latest = { pictures, urlList }
    const isThere = (file: string | undefined) => file !== undefined
    previewImages(urlList.filter(isThere), urlList.slice(0, index).filter(isThere).length)
  }
}

const writeFiles = (pictures: readonly string[]) =>
  loading.show('正在拼命加载图片', Promise.all(pictures.map(writeFile)))

/** Undefined for one that could not be written. */
async function writeFile(picture: string): Promise<string | undefined> {
  if (!picture.startsWith('data:')) return picture
  try {
    return await saveTemporaryFile(await readFile(picture))
  } catch (error) {
    console.error('A picture cannot be previewed', error)
    return undefined
  }
}
