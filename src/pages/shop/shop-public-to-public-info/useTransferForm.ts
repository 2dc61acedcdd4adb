/*
 * The form edits the corporate transfer of one order and sends it back to the shop as a whole. On
 * reading, the joined picture addresses become a list, and on sending they become one text again.
 * The fields, the uploads, the checks and the draft all work on the same `transfer.data`, which is
 * undefined until the record has been read. Once its audit state is 1, the checks refuse a save
 * and the draft holds nothing.
 */
import { computed } from 'vue'
import { type CorporateTransferInfo, payEndpoints } from '@/api/shopPay'
import * as loading from '@/common/loading'
import { getShop, postShop } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { usePictureUploads } from '@/components/common/form/usePictureUploads'
import { isFromOrders } from '@/components/pages/shop/isFromOrders'
import { uploadShopPicture } from '@/components/pages/shop/uploadShopPicture'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEditedRecord } from '@/mixin/useEditedRecord'
import { useScreen } from '@/platform/page'

/**
 * Used when the shop has no transfer for the order yet. The -1 means that the invoice question is
 * unanswered, so 0 can pass as an answer.
 */
const newTransfer = (orderID: string): CorporateTransferInfo => ({
  orderID,
  isNeedInvoice: -1,
  companyName: '',
  taxNumber: '',
  address: '',
  tel: '',
  accountBank: '',
  accountNumber: '',
  payCorporateDate: '',
  payCorporateFile: '',
  auditState: 0,
})

/** The form has the pictures one by one; the shop joins their addresses. */
function readTransfer({ payCorporateFile, ...told }: CorporateTransferInfo) {
  // Splitting an empty text gives one empty entry, which the filter drops: '' becomes [], and
  // 'a.jpg,b.jpg' becomes two addresses.
  return { ...told, pictures: payCorporateFile.split(',').filter(Boolean) }
}
function writeTransfer({ pictures, ...told }: ReturnType<typeof readTransfer>): CorporateTransferInfo {
  // `join` without an argument puts in commas, the separator at which `readTransfer` splits.
  return { ...told, payCorporateFile: pictures.join() }
}

/** What a company tells about itself and its bank transfer, until the shop has accepted it. */
export function useTransferForm(orderId: string) {
  const screen = useScreen()
  const {
    record: transfer,
    save: saveChanges,
    undo,
  } = useEditedRecord(async () => (await getShop(payEndpoints.GetCorporate, { orderId })) ?? newTransfer(orderId), {
    read: readTransfer,
    freeTexts: ['companyName', 'address', 'accountBank'],
  })
  const isAccepted = computed(() => transfer.data?.auditState === 1)
  // An accepted transfer gives the draft nothing to work on, so text typed earlier does not cover
  // what the shop has accepted.
  const draft = useDraft(`corporate transfer ${orderId}`, () => (isAccepted.value ? undefined : transfer.data))

  // The uploads write straight into the record, so pictures are saved and drafted with the other
  // fields. Before the record is there, the list is empty and writing does nothing.
  const addresses = computed({
    get: () => transfer.data?.pictures ?? [],
    set(pictures: readonly string[]) {
      if (transfer.data) transfer.data.pictures = [...pictures]
    },
  })
  const pictures = usePictureUploads(addresses, uploadShopPicture, { most: 6 })

  // Gives the text for an empty field and false for a filled one. It reads the record when called,
  // not when the rule is made.
  const missing = (field: keyof NonNullable<typeof transfer.data>, text: string) => () =>
    !transfer.data?.[field] && text
  const { faults, check } = useForm({
    auditState: () => isAccepted.value && '转账信息已审核，不能修改',
    isNeedInvoice: () => transfer.data?.isNeedInvoice === -1 && '请选择是否需要发票',
    companyName: missing('companyName', '请填写公司名称'),
    taxNumber: missing('taxNumber', '请填写税号'),
    address: missing('address', '请填写注册地址'),
    tel: missing('tel', '请填写注册电话'),
    accountBank: missing('accountBank', '请填写开户行'),
    accountNumber: missing('accountNumber', '请填写银行账号'),
    payCorporateDate: missing('payCorporateDate', '请选择付款时间'),
    // Reports a failed upload as well as an empty list.
    pictures: () => pictures.fault('请选择图片'),
  })

  const [save, isSaving] = useAction(async () => {
    const send = (told: ReturnType<typeof readTransfer>) => postShop(payEndpoints.PayCorporate, writeTransfer(told))
    try {
      // The check is handed to the save instead of being called here first.
      await loading.show('保存中', saveChanges(send, { check }))
    } catch (failure) {
      // Throwing again keeps the success toast and the change of screen below from following a
      // failed save.
      if (isAccepted.value) undo() // the shop has accepted the form meanwhile, so nothing can be changed
      throw failure
    }
    toast.show('保存成功')
    if (isFromOrders()) screen.close()
    else screen.redirect('/pages/shop/order/order', { orderType: -1 })
  })

  return {
    transfer,
    draft,
    pictures,
    faults,
    save,
    isSaving,
    isAccepted,
  }
}
