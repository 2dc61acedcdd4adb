import { computed, reactive } from 'vue'
import { commentEndpoints } from '@/api/shopComment'
import { userInfo } from '@/api/userInfo'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { postShop } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { usePictureUploads } from '@/components/common/form/usePictureUploads'
import { uploadShopPicture } from '@/components/pages/shop/uploadShopPicture'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'

/** What a buyer says of a product that they have received. */
export function useReview(orderId: string, pid: number) {
  const screen = useScreen()
  const review = reactive({ score: 5, content: '', pictures: [] as string[] })
  const draft = useDraft(`review ${orderId} ${pid}`, review)

  const addresses = computed({
    get: () => review.pictures,
    set: (pictures: readonly string[]) => (review.pictures = [...pictures]),
  })
  const pictures = usePictureUploads(addresses, uploadShopPicture, { most: 6 })

  const { faults, check } = useForm({
    content: () => !review.content && '请填写评价内容',
    pictures: () =>
      (pictures.isSending && '图片正在上传，请稍候') || (pictures.hasFailed && '图片上传失败，请重新上传'),
  })

  /** The order may have several variants of the product, and another one may have its review already. */
  const reviewedLines = async () =>
    (await postShop(userInfo.orderDetail, { orderId })).orderList.filter(
      ({ ProductID, IsComment }) => ProductID === pid && IsComment === 1,
    )
  const earlier = useEarlierIds(async () => (await reviewedLines()).map(({ ID }) => ID))

  const tellLists = () => events.emit('OrderStateChange', {})
  const changes = useRecordChanges(tellLists, draft)
  const [publish, isPublishing] = useAction(async () => {
    if (!check()) return
    const { content, score } = review
    await loading.show(
      '评价中',
      changes.enter(
        { orderId, pid, content, score, img: review.pictures.join() },
        {
          send: (entry) => postShop(commentEndpoints.AddComment, entry),
          find: reviewedLines,
          idOf: ({ ID }) => ID,
          earlier,
        },
      ),
    )
    draft.discard()
    tellLists()
    toast.show('评价成功')
    screen.close()
  })

  return { review, draft, pictures, faults, publish, isPublishing }
}
