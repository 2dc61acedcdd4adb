import { remote } from '@/common/assetsConfig'

/** Of the campaign for test strips, which leads to their flash sale. */
export const anniversaryPicture = remote('/app/img/shop/anniversary.png')
