import { assetsConfig } from '@/common/assetsConfig'
import { fullPath, readFile } from '@/platform/files'
import { compressImage } from '@/platform/pictures'

/** WeChat takes no larger picture on a card. */
const cardPictureBytes = 128_000

/** A picture small enough for a card of the mini-program; the app's logo where there is none or it cannot be read. */
export async function cardPicture(address: string): Promise<string> {
  try {
    for (const maxWidth of [600, 400, 200]) {
      const file = await compressImage(address || assetsConfig.logoNetPath, { quality: 90, maxWidth })
      if ((await readFile(file)).size <= cardPictureBytes) return fullPath(file)
    }
  } catch (error) {
    console.log('card picture', error)
  }
  return assetsConfig.logoNetPath
}
