/*
 * Runs `usePackGift` against the local servers, with the app's own screen stack, login state and
 * stored values. Each test puts a fresh screen on the stack, picks the user with `signIn`, and
 * checks the floats, the dialog, the requests sent or the page opened.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { type GiftPack, shopMain } from '@/api/shopHome'
import { events } from '@/common/events'
import { loginOut } from '@/common/loginUtil'
import { pages } from '@/pages'
import { goBack, restoreStack } from '@/platform/navigation'
import { screenKey } from '@/platform/page'
import { pageStack, type Screen, screenMounted, setUpScreens } from '@/platform/screens'
import { useLocalServers } from '../../testing/localServers'
import { usePackGift } from './PackGiftMixin'

const servers = useLocalServers()
const asked = () => servers.sentTo(shopMain.GetRegisterCouponsList).length
/**
 * Queues the reply to a coming request. A string stands in the place of the pack, as when the shop
 * sends a message instead.
 */
const answer = (pack: GiftPack | string) =>
  servers.faults.next(shopMain.GetRegisterCouponsList, { body: JSON.stringify({ Status: 0, Result: pack }) })

/** The gifts on a screen that has just been opened. */
function giftsOnScreen() {
  restoreStack(['/pages/glucose/glucose-detail/glucose-detail'])
  const screen = pageStack().at(-1) as Screen
  screenMounted(screen)
  // The composable runs outside a component here, so the app context has to provide the screen
  // that it looks up.
  return createApp({}).provide(screenKey, screen).runWithContext(usePackGift)
}

/** What a new screen shows: [new-comer float, invite float, dialog]. */
async function open() {
  const gift = giftsOnScreen()
  const result = await gift.getPackGiftData()
  expect(result).toBe(gift.isShowGiftPack.value)
  return { ...gift, seen: [gift.isShowNewerGift.value, gift.isShowinviteGift.value, result] }
}

beforeEach(() => setUpScreens(pages, () => undefined))

// Guests and counselors return before the request, so the count stays 0. The patient's dialog
// stores a flag that outlives the logout, so the new user gets just the invite float and the count
// stays 1.
it('offers each user what is meant for them, and the dialog once on a phone', async () => {
  expect((await open()).seen).toEqual([true, false, false])
  servers.signIn('counselor')
  expect((await open()).seen).toEqual([false, false, false])
  expect(asked()).toBe(0)

  servers.signIn('patient')
  const first = await open()
  expect(first.seen).toEqual([false, true, true])
  expect(first.packGiftData.value.productList).toHaveLength(2)
  first.closeGiftPopup()
  expect(first.isShowGiftPack.value).toBe(false)

  loginOut()
  servers.signIn('newUser')
  expect((await open()).seen).toEqual([false, true, false])
  expect(asked()).toBe(1)
})

// An empty pack, a bare message and a failed request all lack both lists, so the flag stays unset
// and the next screen asks again. An empty `productList` is still a list, so it does open the
// dialog.
it('asks again on the next screen while there was nothing to show', async () => {
  servers.signIn('patient')
  answer({})
  answer('暂无活动')
  servers.faults.next(shopMain.GetRegisterCouponsList, { code: 500 })
  for (let time = 0; time < 3; time++) expect((await open()).seen).toEqual([false, true, false])
  answer({ productList: [] })
  expect((await open()).seen).toEqual([false, true, true])
})

it('leads from a row to its product or to the products of its coupon', () => {
  const { packGiftItemClick } = giftsOnScreen()
  const product = { ProID: 1, ProImg: '', Title: '', Tips: '', Note: '' }
  const coupon = {
    CouponId: 5,
    CouponName: '',
    CounponType: '',
    Price: 1,
    Tips: '',
    Note: '',
    JumpLinkType: 2,
    JumpLinkProductId: 7,
  }
  // The fields of the row decide, not the kind: `ProID` 1 opens that product, link type 2 opens
  // product 7, and link type 1 searches with coupon 5. Going back lets each tap start from the
  // same screen.
  const opened = ([1, 2, 2] as const).map((kind, tap) => {
    packGiftItemClick(kind, [product, coupon, { ...coupon, JumpLinkType: 1 }][tap]!)
    const { query } = pageStack().at(-1)!
    void goBack()
    return query
  })
  const source = '商品详情页面新人大礼包弹窗'
  expect(opened).toEqual([{ proId: '1', source }, { proId: '7', source }, { couponId: '5' }])
})

it('shows the pack to a guest who logs in from the float', async () => {
  const { newerGiftClcik, isShowGiftPack } = giftsOnScreen()
  newerGiftClcik()
  expect(pageStack().at(-1)?.route).toBe('pages/login/login/login')
  servers.signIn('newUser')
  events.emit('LoginSuccess', {})
  await goBack()
  // The dialog follows a request and a wait for its turn, so it appears some time after the login.
  await vi.waitFor(() => expect(isShowGiftPack.value).toBe(true))
})
