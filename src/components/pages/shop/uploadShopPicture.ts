import { commentEndpoints } from '@/api/shopComment'
import { postShop } from '@/common/request'
import { readDataUrl } from '@/platform/files'

/** Sends a picture to the shop and ends with its address: `usePictureUploads(addresses, uploadShopPicture)`. */
export async function uploadShopPicture(file: string): Promise<string> {
  const [, picCode = ''] = (await readDataUrl(file)).split(',')
  return postShop(commentEndpoints.AddReturnedPic, { picCode })
}
