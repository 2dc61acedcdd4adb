import { remote } from '@/common/assetsConfig'

/** How to get the app, step by step. */
export const downloadSteps = [
  remote('/app/img/home/download_1.jpg'),
  remote('/app/img/home/download_2.jpg'),
  remote('/app/img/home/download_3.jpg'),
]
/** On the card that is shared with the customer service. */
export const downloadSharePicture = remote('/app/img/home/download_share.jpg')
