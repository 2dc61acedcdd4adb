import { assetsConfig } from '@/common/assetsConfig'
import { fullPath, readFile } from '@/platform/files'
import { compressImage } from '@/platform/pictures'

/** The largest picture that WeChat takes on a card. */
const cardPictureBytes = 128_000

/**
 * A picture small enough for a card of the mini-program. It is the app's logo if there is no picture or it cannot be
 * read.
 */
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
