/*
 * The tests drive the transfer form as the sample patient against the test servers and read the
 * outcome from the stored transfer, the requests sent and the toasts. `openForm` can first put a
 * transfer into the world, so a test chooses the audit state from which it starts. The
 * `transfer()` it returns looks the record up again at each call. Assigning to that record while
 * the form is open plays the part of somebody else who changes it meanwhile.
 */
import { expect, it, vi } from 'vitest'
import { commentEndpoints } from '@/api/shopComment'
import { type CorporateTransferInfo, payEndpoints } from '@/api/shopPay'
import { saveTemporaryFile } from '@/platform/files'
import { pageUrl } from '@/platform/navigation'
import { chooseImages } from '@/platform/pictures'
import { ordersOf } from '../../../../server/shopOrder/data'
import { transfersOf } from '../../../../server/shopPay/data'
import { eventually, openApp, servers } from '../../../../testing/app'

// Only the picture chooser is replaced, and the rest of the module stays real, so a test decides
// which file the user seems to pick.
vi.mock('@/platform/pictures', async (original) => ({ ...(await original<object>()), chooseImages: vi.fn() }))

const told = {
  isNeedInvoice: 1,
  companyName: '榕江食品有限公司',
  taxNumber: '91440101MA5XXXXX0X',
  address: '广州市榕江路1号',
  tel: '020-12345678',
  accountBank: '榕江银行',
  accountNumber: '6200000000000000001',
  payCorporateDate: '2026-07-01 10:00:00',
  payCorporateFile: 'https://shop.example/a.jpg',
  auditState: 0,
}

const taxNumber = () => document.querySelector<HTMLInputElement>('[placeholder=请输入税号]')?.value

async function openForm(stored?: Partial<CorporateTransferInfo>) {
  const { world } = servers
  const orderID = ordersOf(world.users.sample('patient'))[0]?.id ?? ''
  // An empty object counts as given: `openForm({})` stores `told` as it is, while `openForm()`
  // stores nothing. `stored` is spread after `told`, so it wins.
  if (stored) transfersOf(world).set(orderID, { ...told, ...stored, orderID })
  const url = pageUrl('/pages/shop/shop-public-to-public-info/shop-public-to-public-info', { orderId: orderID })
  return { ...(await openApp(url, { as: 'patient' })), transfer: () => transfersOf(world).get(orderID) }
}

it('sends the corrected form with the proof that was added', async () => {
  vi.mocked(chooseImages).mockResolvedValue([
    await saveTemporaryFile(new Blob([Uint8Array.of(0xff, 0xd8, 0xff, 1)], { type: 'image/jpeg' }), 'proof.jpg'),
  ])
  const app = await openForm({ auditState: 2 })
  // Typed with a blank at each end; the stored number is expected without them.
  await app.type('请输入税号', ' 91440101MA5XXXXX1X ')
  // Only the next upload fails. Saving is refused while a picture has failed, so the second upload
  // must be on its way before the form is saved again.
  servers.faults.next(commentEndpoints.AddReturnedPic, { offline: true })
  await app.tap('添加图片')
  await app.sees('上传失败')
  await app.tap('保存')
  await app.sees('图片上传失败，请重新上传')
  await app.tap('重新上传图片2')
  await eventually(() => expect(servers.sentTo(commentEndpoints.AddReturnedPic)).toHaveLength(2))
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  expect(app.transfer()).toMatchObject({
    ...told,
    taxNumber: '91440101MA5XXXXX1X',
    payCorporateFile: expect.any(String),
  })
  // The earlier proof keeps its place and the new address is appended after a comma.
  expect(app.transfer()?.payCorporateFile.split(',')).toEqual([told.payCorporateFile, expect.stringMatching(/^http/)])
})

it('sends nothing while something is missing', async () => {
  const app = await openForm()
  await app.tap('保存')
  await app.sees('请选择是否需要发票')
  expect(servers.sentTo(payEndpoints.PayCorporate)).toEqual([])
})

it('offers no empty form over one that cannot be read', async () => {
  // Set before the app opens, because the form reads the transfer on opening. An empty form shown
  // here could be saved over the stored one.
  servers.faults.next(payEndpoints.GetCorporate, { status: 500 })
  const app = await openForm({})
  await app.sees('重试')
  expect(app.text()).not.toContain('保存')
  await app.tap('重试')
  await app.sees('保存')
})

it('shows what the shop has accepted, and nothing that was typed and never saved', async () => {
  const first = await openForm({})
  await first.type('请输入税号', '123')
  // The same order is now accepted, so the draft "123" from the first opening must give way to the
  // stored number.
  const app = await openForm({ auditState: 1 })
  await app.sees('是否需要发票')
  expect([taxNumber(), app.text().includes('保存')]).toEqual([told.taxNumber, false])
})

it('keeps what a colleague has corrected and added, until the shop has accepted it', async () => {
  const app = await openForm({ auditState: 2 })
  await app.type('请输入税号', '91440101MA5XXXXX1X')
  const more = `${told.payCorporateFile},https://shop.example/b.jpg`
  // A colleague changes other fields than the user did, so both changes must survive the save.
  Object.assign(app.transfer() ?? {}, { tel: '020-87654321', payCorporateFile: more })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  expect(app.transfer()).toMatchObject({ taxNumber: '91440101MA5XXXXX1X', tel: '020-87654321', payCorporateFile: more })

  const late = await openForm({})
  await late.type('请输入税号', '123')
  // Accepted only after the typing: the save is refused and the field returns to the stored
  // number.
  Object.assign(late.transfer() ?? {}, { auditState: 1 })
  await late.tap('保存')
  await eventually(() => expect(late.toasts).toContain('转账信息已审核，不能修改'))
  await eventually(() => expect(taxNumber()).toBe(told.taxNumber))
})
