import { reactive } from 'vue'
import { chatDetail } from '@/api/chat'
import type { BbsuserId } from '@/common/ids'
import { post } from '@/common/request'
import { getbbsUserId } from '@/common/storage'

/** The pictures of the user and of the one he talks with; empty until they are known. */
export function useHeadImages(peer: BbsuserId) {
  const pictures = reactive({ own: '', peer: '' })

  function getUserHeadImage(side: keyof typeof pictures, bbsuserid: BbsuserId): void {
    post(chatDetail.GetUserHeadImageByBbsUserId, { bbsuserid }).then(
      (address) => (pictures[side] = address),
      (error: unknown) => console.log('head picture', error),
    )
  }

  getUserHeadImage('own', getbbsUserId())
  getUserHeadImage('peer', peer)
  return pictures
}
