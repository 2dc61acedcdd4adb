import { enableAutoUnmount, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type Component, nextTick } from 'vue'
import { hideToast, showToast } from '@/platform/dialogs'
import { createEventBus } from '@/platform/events'
import { screenKey } from '@/platform/page'
import { replaceStack, type Screen } from '@/platform/screens'
import CommonPopup from './commonPopup.vue'
import CommonPopupList from './commonPopupList.vue'
import CustomViewPupup from './customViewPupup.vue'
import GePopup from './gePopup.vue'

enableAutoUnmount(afterEach)

const fakeScreen = () => ({ hooks: createEventBus(), mounted: true }) as Partial<Screen> as Screen
const screen = fakeScreen()
beforeEach(() => replaceStack(undefined, [screen]))

/** A dialog on a screen, opened when it opens itself. */
async function open(dialog: Component, props: object = {}, slots = {}): Promise<VueWrapper> {
  const wrapper = mount(dialog, {
    props,
    slots,
    attachTo: document.body,
    global: { provide: { [screenKey as symbol]: screen } },
  })
  if ('show' in wrapper.vm) (wrapper.vm as unknown as { show(): void }).show()
  await nextTick()
  return wrapper
}

const buttons = (dialog: VueWrapper): string[] =>
  dialog.findAll('button').map((button) => button.text() || button.attributes('aria-label') || '')
const isOpen = (dialog: VueWrapper): boolean => dialog.find('dialog').exists()
const tap = (dialog: VueWrapper, text: string) =>
  dialog
    .findAll('button')
    .find((button) => button.text().includes(text))
    ?.trigger('click')

it.each([
  ['取消', 'cancelClick'],
  ['确定', 'confirmClick'],
])('commonPopup reports "%s" and closes, even when the owner opens it again meanwhile', async (text, event) => {
  const popup = await open(CommonPopup, {
    content: '确定要删除吗？',
    [`on${event[0]?.toUpperCase()}${event.slice(1)}`]: () => (popup.vm as unknown as { show(): void }).show(),
  })
  expect(popup.text()).toContain('提示')
  await tap(popup, text)
  expect([popup.emitted(event), isOpen(popup)]).toEqual([[[]], false])
})

it("commonPopup shows the owner's content in place of its own, and one button when told so", async () => {
  const popup = await open(CommonPopup, { cancelBtnShow: false, content: '不显示' }, { default: '自己的内容' })
  expect([popup.text(), buttons(popup)]).toEqual(['提示自己的内容确定', ['确定']])
  await popup.get('dialog').trigger('cancel') // the back key has nothing to cancel
  expect([isOpen(popup), popup.emitted()]).toEqual([true, {}])
})

it('commonPopupList gives the chosen row and closes', async () => {
  const list = await open(CommonPopupList, { title: '选择用药方式', list: ['口服药', '注射药'] })
  expect(buttons(list)).toEqual(['口服药', '注射药', '取消'])
  await tap(list, '注射药')
  expect([list.emitted('itemClick'), isOpen(list)]).toEqual([[[1, '注射药']], false])
})

it('a dialog stands over its own screen alone', async () => {
  replaceStack(undefined, [screen, fakeScreen()])
  const popup = await open(CommonPopup)
  expect(isOpen(popup)).toBe(false)
  replaceStack(undefined, [screen])
  await nextTick()
  expect(isOpen(popup)).toBe(true)
})

it('a dialog stays as it is while the app is in the background', async () => {
  const popup = await open(CommonPopup, {}, { default: '<input />' })
  await popup.get('input').setValue('新分组')
  screen.hooks.emit('hide', undefined)
  await nextTick()
  screen.hooks.emit('show', undefined)
  await nextTick()
  expect(popup.get('input').element.value).toBe('新分组')
})

const texts = { title: '规则', content: '每日一次', money: '8.88', version: '3.6.0' }

it.each([
  [GePopup, 1, '为了您的账号安全，请绑定微信，绑定后可快捷登录立即绑定', '立即绑定'],
  [GePopup, 2, '恭喜您升级为达人！获得奖励红包￥8.88收下红包', '收下红包'],
  [GePopup, '3', '规则每日一次我知道了', undefined],
  [GePopup, 4, '发现新版本3.6.0本次更新内容：每日一次暂不升级立即升级', '立即升级'],
  [GePopup, 5, '发现新版本v3.6.0更新内容：每日一次暂不升级立即升级', '立即升级'],
  [GePopup, 6, '规则每日一次关闭', undefined],
  [GePopup, 8, '', undefined],
  [CustomViewPupup, 3, '规则每日一次我知道了', undefined],
  [CustomViewPupup, 6, '', undefined],
  [CustomViewPupup, '7', '', undefined],
])('a typed dialog shows its kind and reports every way out of it (%#)', async (component, type, text, action) => {
  const dialog = await open(component, { ...texts, type })
  await vi.waitFor(() => expect(dialog.text().replace(/\s/g, '')).toBe(text))
  if (action) await tap(dialog, action)
  expect(dialog.emitted('action')).toEqual(action && [[Number(type)]])
  expect(dialog.emitted('close')).toBeUndefined()
  const ways = dialog.findAll('button').filter((button) => button.text() !== action)
  for (const way of ways) await way.trigger('click')
  await dialog.get('dialog').trigger('cancel')
  expect(dialog.emitted('close')).toHaveLength(ways.length + 1)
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
  const pack = await open(GePopup, {
    type: '7',
    giftData: { productList: [product(1), product(2)], couponList: [coupon] },
  })
  expect(pack.findAll('strong').map((row) => row.text())).toEqual(['产品1', '产品2', '通用券'])
  expect(pack.get('.gift-pack__last-day').text()).toBe('今天过期')
  await tap(pack, '产品2')
  await tap(pack, '通用券')
  expect(pack.emitted('itemClick')).toEqual([
    [1, product(2)],
    [2, coupon],
  ])
})

it('a notice is told in the open dialog, since a screen reader hears nothing outside of it', async () => {
  const popup = await open(CommonPopup, { content: '确定要删除吗？' })
  showToast('删除失败')
  await nextTick()
  expect(popup.get('[role=status]').text()).toBe('删除失败')
  hideToast()
})
