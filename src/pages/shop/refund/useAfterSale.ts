/*
 * Keeps the state of one after-sale request, from loading the order line to closing the form.
 * `line` and `wish` are two views of one loaded object, and the draft, the checks, the refund
 * amount and the sent entry all read the wish that the user edits. A count without a fault is what
 * lets the refund be asked for, and the amount that comes back completes the form. Submitting
 * needs that order: amount known, question answered, checks passed, request entered, and only then
 * the draft discarded and the pages closed.
 */
import { computed } from 'vue'
import {
  type AfterSaleRecord,
  afterSaleStatus,
  afterSaleType,
  type AfterSaleType,
  type NewAfterSale,
  orderReturnedEndpoints,
} from '@/api/shopReturn'
import { userInfo } from '@/api/userInfo'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import { RequestFailure, tellFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { postShop } from '@/common/request'
import { useForm } from '@/components/common/form/useForm'
import { usePictureUploads } from '@/components/common/form/usePictureUploads'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useLoaded } from '@/mixin/useLoaded'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { readDataUrl } from '@/platform/files'
import { useScreen } from '@/platform/page'
import { useRefundAmount } from './useRefundAmount'

/** The titles of the form. */
export const typeNames = {
  [afterSaleType.refund]: '仅退款(无需退货)',
  [afterSaleType.returnAndRefund]: '退货退款',
  [afterSaleType.exchange]: '换货',
} as const

/**
 * Stands for no choice yet: as long as no loaded reason has this number, `reasonName` stays empty
 * and the form asks for a reason.
 */
const noReason = -1
/** The shop's number for a product that is not in the order. */
const unknownLine = 1001

/**
 * `orderlistId` selects the product and names the draft; `orderId` serves only to look for
 * requests that the shop already has.
 */
interface Given {
  type: AfterSaleType
  orderId: string
  orderlistId: number
}

/** What a buyer asks for after the sale: the product, the count, the money, the reason. */
export function useAfterSale({ type, orderId, orderlistId }: Given) {
  const screen = useScreen()

  const request = useLoaded(loadRequest, { editable: true })
  const line = computed(() => request.data?.line)
  const wish = computed(() => request.data?.wish)
  const draft = useDraft(`after-sale ${orderlistId}`, wish)

  async function loadRequest() {
    const [found] = await postShop(orderReturnedEndpoints.GetOrderListDetails, { orderlistId }).catch(leaveUnknown)
    const [line] = found?.OrderDetails ?? []
    if (!line) throw new RequestFailure('unanswered', 'The shop has not said what the request is about')
    // Only the first earlier request fills in the form. A `Num` of 0 also falls back to the bought
    // number, hence `||` there. An empty `UserPic` splits into one empty string, which the filter
    // drops, so no pictures give an empty list.
    const earlier = found?.OrdersReturn[0]
    return {
      line,
      wish: {
        reason: earlier?.ReturnType ?? noReason,
        count: earlier?.Num || line.Num,
        note: earlier?.UserNote ?? '',
        pictures: earlier?.UserPic.split(',').filter(Boolean) ?? [],
      },
    }
  }
  // Throws even after closing the screen, so `loadRequest` never goes on without an answer; the
  // return type `never` also keeps the type of the awaited list.
  function leaveUnknown(failure: unknown): never {
    if (failure instanceof RequestFailure && failure.code === unknownLine) {
      tellFailure(failure)
      screen.close()
    }
    throw failure
  }

  const reasons = useLoaded(() => postShop(orderReturnedEndpoints.GetReturnReason))
  const reasonName = computed(
    () => reasons.data?.find(({ Dictionary_type }) => Dictionary_type === wish.value?.reason)?.Dictionary_name ?? '',
  )
  function chooseReason(name: string): void {
    const chosen = reasons.data?.find(({ Dictionary_name }) => Dictionary_name === name)
    if (chosen && wish.value) wish.value.reason = chosen.Dictionary_type
  }

  // With 5 bought and at least 2 to return, 6 fails the first test, 1 the second and 2.5 the last,
  // while 3 gives undefined.
  const countFault = computed(() => {
    if (!line.value || !wish.value) return undefined
    const count = Number(wish.value.count)
    if (count > line.value.Num) return '不能超出购买数量'
    // Negated rather than written with `<`, because text that is no number becomes NaN, for which
    // each comparison is false; this way it is refused here.
    if (!(count >= line.value.QuotaDown)) return '不能少于最少购买数量'
    return Number.isInteger(count) ? undefined : '请输入整数'
  })

  // `untilKnown` is taken out because only `submit` needs it; the rest is spread into the result.
  // A faulty count gives undefined, so no refund is asked for it.
  const { untilKnown, ...refund } = useRefundAmount(() =>
    line.value && wish.value && !countFault.value
      ? { orderListId: line.value.ID, returnNum: Number(wish.value.count) }
      : undefined,
  )

  // Lets the uploads write into the wish, so that pictures belong to the draft like all else. The
  // list is copied because the given one is readonly; before the wish is loaded, a write does
  // nothing.
  const addresses = computed({
    get: () => wish.value?.pictures ?? [],
    set(pictures: readonly string[]) {
      if (wish.value) wish.value.pictures = [...pictures]
    },
  })
  const pictures = usePictureUploads(addresses, uploadPicture, { most: 6 })

  const { faults, check, leave } = useForm({
    reason: () => !reasonName.value && '请选择退款原因',
    count: () => countFault.value,
    amount: () => !refund.amount.value && '请输入退款金额',
    pictures: () =>
      (pictures.isSending && '图片正在上传，请稍候') || (pictures.hasFailed && '图片上传失败，请重新上传'),
  })

  const changes = useRecordChanges(() => events.emit('ReturnSuccess', {}), draft)
  const newRequest: NewRecord<NewAfterSale, AfterSaleRecord> = {
    send: (entry) => postShop(orderReturnedEndpoints.AddReturned, entry),
    // Recognises the request among those of the order: same line, same type, same number, and not
    // refused. A record without a number counts as the whole line, so with 3 bought it matches an
    // entry for 3 but not one for 2.
    find: async ({ orderReturnType, numVisible }) =>
      (await postShop(userInfo.orderReturnedDetail, { orderID: orderId, proId: line.value?.ProductID ?? 0 })).filter(
        ({ OrderlistId, Status, OrderReturnType, Num }) =>
          OrderlistId === orderlistId
          && Status !== afterSaleStatus.refused
          && OrderReturnType === orderReturnType
          && (Num || line.value?.Num) === numVisible,
      ),
    idOf: ({ ID }) => ID,
  }

  const [submit, isSubmitting] = useAction(async () => {
    // Comes first because `check` refuses an empty amount; if the refund stays unknown this
    // throws, and the user is not even asked.
    await untilKnown()
    const content = `是否确认申请${typeNames[type]}?`
    // `check` stands last, so a user who cancels the question sees no faults.
    if (!(await screen.showModal({ title: '提示', content })) || !line.value || !wish.value || !check()) return
    const entry: NewAfterSale = {
      orderlistId: line.value.ID,
      returnTypeVisible: wish.value.reason,
      numVisible: Number(wish.value.count),
      userNote: wish.value.note,
      orderReturnType: type,
      returnPic: wish.value.pictures.join(),
      refundAmount: refund.amount.value,
    }
    await loading.show('提交中', changes.enter(entry, newRequest))
    // Reached only if entering has not thrown; after a failure the draft is still there.
    draft.discard()
    events.emit('ReturnSuccess', {})
    trigger(umaAppShopEvent.event_shop_order_refund_apply, { proId: line.value.ProductID, reason: reasonName.value })
    await screen.showModal({ title: '提示', content: '申请成功,请等待商家处理', showCancel: false })
    screen.closeRoad(2) // also the page on which the type was chosen
  })

  return {
    request,
    draft,
    reasons,
    reasonName,
    chooseReason,
    ...refund,
    pictures,
    faults,
    leave,
    submit,
    isSubmitting,
  }
}

/** This endpoint wants a list with the whole data URL, and answers with a "," before the address. */
async function uploadPicture(file: string): Promise<string> {
  const stored = await postShop(orderReturnedEndpoints.AddReturnedPic, { picCode: [await readDataUrl(file)] })
  // A string pattern replaces only the first match: ",a.jpg" becomes "a.jpg".
  return stored.replace(',', '')
}
