/*
 * Mounts dialogs and the notices over a stack of fake screens and checks when they appear, in
 * which order they lie and what they emit. `open` gives each component the shared `screen`, and
 * the tests cover or uncover it with `replaceStack` or emit its hooks. Changes of the stack and
 * toasts reach the page only after a tick, hence the `nextTick` before most checks.
 */
import { enableAutoUnmount, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type Component, nextTick } from 'vue'
import { hideToast, showToast } from '@/platform/dialogs'
import { createEventBus } from '@/platform/events'
import { screenKey } from '@/platform/page'
import { replaceStack, type Screen } from '@/platform/screens'
import SystemNotices from '@/platform/window/SystemNotices.vue'
import GiftPackDialog from './GiftPackDialog.vue'
import PopupFrame from './PopupFrame.vue'

enableAutoUnmount(afterEach)

const fakeScreen = () => ({ hooks: createEventBus(), mounted: true }) as Partial<Screen> as Screen
const screen = fakeScreen()
// Tests put further screens on the stack, so each one starts again with `screen` alone and thus on
// top.
beforeEach(() => replaceStack(undefined, [screen]))

async function open(dialog: Component, props: object = {}, slots = {}): Promise<VueWrapper> {
  const wrapper = mount(dialog, {
    props,
    slots,
    attachTo: document.body,
    global: { provide: { [screenKey as symbol]: screen } },
  })
  await nextTick()
  return wrapper
}

it('a dialog stands over its own screen alone', async () => {
  replaceStack(undefined, [screen, fakeScreen()])
  const popup = await open(PopupFrame)
  expect(popup.find('dialog').exists()).toBe(false)
  replaceStack(undefined, [screen])
  await nextTick()
  expect(popup.find('dialog').exists()).toBe(true)
})

it('a dialog stays as it is while the app is in the background', async () => {
  const popup = await open(PopupFrame, {}, { default: '<input />' })
  await popup.get('input').setValue('新分组')
  // The typed text lives only in the input element. If the frame were removed on `hide` and built
  // anew on `show`, the field would come back empty.
  screen.hooks.emit('hide', undefined)
  await nextTick()
  screen.hooks.emit('show', undefined)
  await nextTick()
  expect(popup.get('input').element.value).toBe('新分组')
})

it('what was told as the screen above closed stands over the dialog, too', async () => {
  const topLayer: string[] = []
  // Records the order in which elements enter the browser's top layer, where the latest entry is
  // drawn uppermost.
  vi.spyOn(HTMLDialogElement.prototype, 'showModal').mockImplementation(() => void topLayer.push('dialog'))
  Object.assign(HTMLElement.prototype, { showPopover: () => topLayer.push('notice') })
  replaceStack(undefined, [screen, fakeScreen()])
  await open(PopupFrame)
  await open(SystemNotices)
  showToast('发送成功')
  await nextTick()
  replaceStack(undefined, [screen])
  await nextTick()
  await nextTick()
  // The notice first appears while the dialog's screen is covered. Once the dialog opens it would
  // hide the notice, so the notice has to enter the layer a second time.
  expect(topLayer).toEqual(['notice', 'dialog', 'notice'])
  hideToast()
})

it('what is told as a dialog closes is told once, though the browser reports the end later', async () => {
  const popup = await open(PopupFrame)
  const notices = await open(SystemNotices)
  showToast('保存成功')
  await nextTick()
  const told = notices.get('.notice').element
  const dialog = popup.get('dialog').element
  popup.unmount()
  // A browser sends `close` as a later task, by which time the dialog is already unmounted. The
  // event is sent by hand here to get that order.
  dialog.dispatchEvent(new Event('close'))
  await nextTick()
  // The very same element must still be there: a new one with the same text would be read out
  // again.
  expect(notices.get('.notice').element).toBe(told)
  hideToast()
})

it('a notice is told in the open dialog, since a screen reader hears nothing outside of it', async () => {
  const popup = await open(PopupFrame)
  showToast('删除失败')
  await nextTick()
  // A modal dialog makes the rest of the page inert, so the text must be found inside the popup's
  // own elements.
  expect(popup.get('[role=status]').text()).toBe('删除失败')
  hideToast()
})

it('the gift pack lists products before coupons and marks one that expires today', async () => {
  const product = (ProID: number) => ({ ProID, ProImg: '', Title: `产品${ProID}`, Tips: '', Note: '' })
  const coupon = {
    CouponId: 9,
    CouponName: '通用券',
    CounponType: '',
    Price: 20,
    Tips: '',
    Note: '今天过期',
    JumpLinkType: 0,
    JumpLinkProductId: 0,
  }
  const pack = await open(GiftPackDialog, { gift: { productList: [product(1), product(2)], couponList: [coupon] } })
  expect(pack.findAll('strong').map((row) => row.text())).toEqual(['产品1', '产品2', '通用券'])
  expect(pack.get('.gift-pack__last-day').text()).toBe('今天过期')
  for (const text of ['产品2', '通用券'])
    await pack
      .findAll('button')
      .find((button) => button.text().includes(text))
      ?.trigger('click')
  // A button that is not found is skipped by `?.`, and then its entry is absent here and the test
  // fails.
  expect(pack.emitted('itemClick')).toEqual([
    [1, product(2)],
    [2, coupon],
  ])
})
