import { Cancelled } from './cancelled'
import { showActionSheet } from './dialogs'
import { displayUrl, fileName, readFile, saveTemporaryFile } from './files'
import { canvasToBlob, toJpeg } from './media/canvas'
import { DeviceFailure } from './media/deviceFailure'
import { openFileDialog } from './media/fileDialog'
import { exifOrientation, withoutNotes } from './media/orientation'
import { videoFacts } from './media/video'
import { openOverlay } from './overlay'
import { nativeShell } from './shell'

export type PictureSource = 'album' | 'camera'

interface ImageChoice {
  /** The user can choose no more pictures than this. */
  count?: number
  sources?: readonly PictureSource[]
}

/** Lets the user choose pictures and gives them as upright app-local files. */
export async function chooseImages({ count = 9, sources = ['album', 'camera'] }: ImageChoice = {}): Promise<string[]> {
  if (nativeShell()) {
    const source = await askSource(sources)
    const { pickPhotos, takePhoto } = await import('./media/shellPictures')
    return source === 'camera' ? [await takePhoto()] : pickPhotos(count)
  }
  const files = await openFileDialog({ accept: 'image/*', multiple: count > 1, camera: !sources.includes('album') })
  const pictures = files.filter(({ type }) => type.startsWith('image/')).slice(0, count)
  if (!pictures.length) throw new DeviceFailure('failed', '请选择图片文件')
  return Promise.all(pictures.map(async (picture) => saveTemporaryFile(await turnUpright(picture), picture.name)))
}

/** Asks the user for camera or album. A phone's browser does that by itself, the web view of the native shell does not. */
async function askSource(sources: readonly PictureSource[]): Promise<PictureSource> {
  if (sources.length < 2) return sources[0] ?? 'album'
  return (await showActionSheet({ items: ['拍摄', '从相册选择'] })) === 0 ? 'camera' : 'album'
}

const exifBytes = 128 * 1024

/**
 * Some cameras save a photo sideways, with a note on how to turn it. Not everybody who gets the file reads the note, so
 * this turns the picture itself.
 */
async function turnUpright(picture: File): Promise<Blob> {
  const isUpright = exifOrientation(await picture.slice(0, exifBytes).arrayBuffer()) <= 1
  return isUpright ? picture : toJpeg(picture, 92).catch(() => picture)
}

/** Copies a picture without the place and time that the camera has noted in it. The pixels stay as they are. */
export async function removeNotes(path: string): Promise<string> {
  const picture = await readFile(path)
  return saveTemporaryFile(
    new Blob(withoutNotes(await picture.arrayBuffer()), { type: picture.type }),
    fileName(path) || undefined,
  )
}

/** Writes a picture anew as a JPEG, without the place and time that a camera notes in it. `quality` goes from 1 to 100. */
export async function compressImage(
  path: string,
  { quality = 80, maxWidth }: { quality?: number; maxWidth?: number } = {},
): Promise<string> {
  return saveTemporaryFile(await toJpeg(await readFile(path), quality, maxWidth), 'picture.jpg')
}

/** Saves what is drawn on a canvas as a file. `quality` (of a JPEG) goes from 1 to 100. */
export async function canvasToFile(
  canvas: HTMLCanvasElement,
  { type = 'png', quality = 100 }: { type?: 'png' | 'jpg'; quality?: number } = {},
): Promise<string> {
  const mimeType = type === 'png' ? 'image/png' : 'image/jpeg'
  return saveTemporaryFile(await canvasToBlob(canvas, mimeType, quality), `picture.${type}`)
}

/** Shows pictures full screen. After the last one comes the first again. */
export function previewImages(urls: readonly string[], startIndex = 0): void {
  if (!urls.length) return
  import('./media/PicturePreview.vue')
    .then(({ default: PicturePreview }) => openOverlay(PicturePreview, { images: urls.map(displayUrl), startIndex }))
    .catch((error: unknown) => {
      if (!(error instanceof Cancelled)) throw error
    })
}

/** Puts a picture into the phone's album; in a browser it is downloaded. */
export async function saveToAlbum(path: string): Promise<void> {
  if (nativeShell()) {
    const { saveToGallery } = await import('./media/shellPictures')
    return saveToGallery(path)
  }
  const link = document.createElement('a')
  link.href = URL.createObjectURL(await readFile(path))
  link.download = fileName(path)
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000) // the browser reads it after the click
}

interface ChosenVideo {
  tempFilePath: string
  durationSeconds: number
  /** Bytes. */
  size: number
  width: number
  height: number
}

/** Lets the user choose or film one video. One that is longer than allowed rejects with a `DeviceFailure` "tooLong". */
export async function chooseVideo({
  maxSeconds = Infinity,
  sources = ['album', 'camera'],
}: { maxSeconds?: number; sources?: readonly PictureSource[] } = {}): Promise<ChosenVideo> {
  const camera = nativeShell() ? (await askSource(sources)) === 'camera' : !sources.includes('album')
  const [video] = await openFileDialog({ accept: 'video/*', camera })
  if (!video) throw new Cancelled()
  const facts = await videoFacts(video)
  if (facts.durationSeconds > maxSeconds) throw new DeviceFailure('tooLong', `请选择${maxSeconds}秒以内的视频`)
  return { tempFilePath: await saveTemporaryFile(video, video.name), size: video.size, ...facts }
}
