import { Camera, CameraResultType, CameraSource } from '@capacitor/camera'
import { Cancelled } from '../cancelled'
import { readDataUrl } from '../files'
import { nativeShell } from '../shell'
import { platformName } from '../system'
import { keepScreens } from './behindCamera'
import { DeviceFailure, pluginErrorCode } from './deviceFailure'

/** Pictures are reduced to this size: the largest photos of new phones would have more bytes than forms take. */
const size = { width: 4096, height: 4096, quality: 90 }

/** A photo from the phone's camera, upright. */
export async function takePhoto(): Promise<string> {
  const forgetScreens = keepScreens()
  const photo = await Camera.getPhoto({ source: CameraSource.Camera, resultType: CameraResultType.Uri, ...size })
    .catch(rethrow)
    .finally(forgetScreens)
  return pathOf(photo)
}

/** Up to `count` pictures from the phone's album, upright. */
export async function pickPhotos(count: number): Promise<string[]> {
  const { photos } = await Camera.pickImages({ limit: count, ...size }).catch(rethrow)
  if (!photos.length) throw new Cancelled()
  return photos.slice(0, count).map(pathOf) // older phones ignore the limit
}

function pathOf({ path }: { path?: string }): string {
  if (!path) throw new DeviceFailure('failed', '图片无法读取，请换一张')
  return path
}

/** The plug-in tells what happened by its text alone. */
function rethrow(error: unknown): never {
  const text = error instanceof Error ? error.message : String(error)
  if (/cancel/i.test(text)) throw new Cancelled()
  if (/denied/i.test(text))
    throw new DeviceFailure('refused', '没有相机或相册权限，请在系统设置中开启', { cause: error })
  throw new DeviceFailure('failed', '无法打开相机或相册', { cause: error })
}

/** The app's own album in an Android gallery, where every picture belongs to one. */
const albumName = '糖小帆'

export async function saveToGallery(path: string): Promise<void> {
  const shell = nativeShell()
  if (!shell?.PluginHeaders?.some(({ name }) => name === 'Media')) {
    throw new DeviceFailure('missing', '当前版本不支持保存到相册，请更新APP')
  }
  const media = (method: string, options: object = {}) => shell.nativePromise('Media', method, options)
  try {
    const picture = { path: await readDataUrl(path) }
    if (platformName() === 'ios') {
      await media('savePhoto', picture)
    } else {
      await media('createAlbum', { name: albumName }).catch(() => {}) // fails if the album exists
      const albums = (await media('getAlbumsPath')) as { path: string }
      await media('savePhoto', { ...picture, albumIdentifier: `${albums.path}/${albumName}` })
    }
  } catch (error) {
    throw pluginErrorCode(error) === 'accessDenied'
      ? new DeviceFailure('refused', '没有相册权限，请在系统设置中开启', { cause: error })
      : new DeviceFailure('failed', '保存到相册失败', { cause: error })
  }
}
