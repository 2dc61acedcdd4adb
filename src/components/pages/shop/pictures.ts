import { remote } from '@/common/assetsConfig'

/** Of the campaign for test strips, which leads to their flash sale. */
export const anniversaryPicture = remote('/app/img/shop/anniversary.png')
/** On the card by which a coupon is given to a friend in WeChat. */
export const couponCardPicture = remote('/app/img/shop/coupon_card.png')
