/*
 * A coupon is followed between its owner, a friend and a latecomer, who are three sample accounts
 * opened one after the other in the same world. The tests compare the share state on the server
 * with what each of them reads on the screen. The simulators record the cards that would go to
 * WeChat, so a test can tell whether one was sent and what it held.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { shareStatus } from '@/api/shopCoupon'
import { userInfo } from '@/api/userInfo'
import { notices } from '@/platform/dialogs'
import { pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { followersOf } from '../../../../../server/noticeSetting/data'
import { piecesOf } from '../../../../../server/shopCoupon/data'
import type { SampleAccountName } from '../../../../../server/world/sampleAccounts'
import { provideSimulators } from '../../../../../simulators'
import { calls } from '../../../../../simulators/simulator'
import { eventually, openApp, servers } from '../../../../../testing/app'

/**
 * Replaced before each test by the function that takes the simulators away again.
 */
let remove = () => {}
beforeEach(() => (remove = provideSimulators()))
afterEach(() => remove())

const owner = () => servers.world.users.sample('patient')
const friend = () => servers.world.users.sample('counselor')
/**
 * Returns the server's own record, so a test can watch its share state or change it behind the
 * app. It throws if the sample world has no fitting coupon.
 */
function pieceWith(share: number) {
  const piece = piecesOf(owner()).find(({ coupon, share: state }) => coupon.isForFriends && state === share)
  if (!piece) throw new Error('no such coupon')
  return piece
}
/**
 * The tests compare this count with an earlier one and do not expect it to start at zero.
 */
const cards = () => calls.filter(({ method }) => method === 'share')
/**
 * Opens the page as the card does, with the owner's id beside the coupon's.
 */
const openCard = (couponRecordId: number, as: SampleAccountName) =>
  openApp(pageUrl('/pages/shop/user/coupon/detail', { couponRecordId, shareUserId: owner().shopUserId }), { as })

it('sends the card once the shop has let the coupon go, and the list below knows', async () => {
  const piece = pieceWith(shareStatus.kept)
  const app = await openApp('/pages/shop/user/coupon/coupon', { as: 'patient' })
  await app.tap('赠送好友')
  // The shop refuses once, so the first tap must show its reason and send no card. The second tap
  // meets no fault and goes through.
  servers.faults.next(userInfo.shareCoupon, { code: 1, tips: '该优惠券不能赠送' })
  const before = cards().length
  await app.tap('立即分享')
  await eventually(() => expect(app.toasts).toContain('该优惠券不能赠送'))
  expect(cards()).toHaveLength(before)

  await app.tap('立即分享')
  await eventually(() => expect(cards()).toHaveLength(before + 1))
  expect(piece.share).toBe(shareStatus.offered)
  expect(JSON.stringify(cards().at(-1))).toContain(`shareUserId=${owner().shopUserId}&couponRecordId=${piece.id}`)
  // The list was opened before the coupon was offered, so it has to drop the coupon on the return.
  await app.tap('返回')
  await eventually(() => expect(app.text()).not.toContain('好友分享券'))
})

it('goes to one friend, who follows the company; whoever comes late reads so, and the giver who has it', async () => {
  const piece = pieceWith(shareStatus.offered)
  // The friend must not follow the account at first, so that the request to do so appears.
  // Cancelling it must leave the coupon unclaimed.
  followersOf(servers.world).delete(friend())
  let app = await openCard(piece.id, 'counselor')
  await app.sees('送你一张优惠券')
  await app.tap('立即领取')
  await app.sees('领取优惠券需要关注沃岚糖小帆公众号')
  await app.tap('取消')
  expect(servers.sentTo(userInfo.receiveCoupon)).toEqual([])

  followersOf(servers.world).add(friend())
  // The friend gets the coupon, but the answer is lost. The screen must still report success and
  // show no error toast.
  servers.faults.next(userInfo.receiveCoupon, { answerLost: true })
  await app.tap('立即领取')
  await app.sees(`优惠券已放入账户${friend().name}`)
  expect(notices.toast).toBeUndefined()
  await app.sees('立即使用')
  expect(piecesOf(friend())[0]?.coupon).toBe(piece.coupon)

  // The giver opens the coupon without `shareUserId` and reads who took it; a third account then
  // finds it gone.
  app = await openApp(pageUrl('/pages/shop/user/coupon/detail', { couponRecordId: piece.id }), { as: 'patient' })
  await app.sees('领取了优惠券')
  expect(app.text()).not.toContain('立即分享')
  app = await openCard(piece.id, 'newUser')
  await app.sees('您来晚了')
  expect(app.text()).not.toContain('立即领取')
})

it('tells whoever gets a coupon until which minute it counts', async () => {
  const piece = pieceWith(shareStatus.offered)
  // Set before the card is opened. The end falls on midnight, so the time must be shown: the date
  // alone could be read as including all of 11 March.
  piece.coupon.usableFrom = new Date('2024-02-01 10:00')
  piece.coupon.usableTo = new Date('2024-03-11 00:00')
  const app = await openCard(piece.id, 'counselor')
  await app.sees('2024-02-01 10:00- 2024-03-11 00:00')
})

it('opens no WeChat over the screen to which the user has gone meanwhile', async () => {
  const piece = pieceWith(shareStatus.kept)
  const app = await openApp(pageUrl('/pages/shop/user/coupon/detail', { couponRecordId: piece.id }), { as: 'patient' })
  // The delay leaves time to go back before the shop answers. The coupon is still offered on the
  // server, but no card may follow; the pause gives a late one time to show up.
  servers.faults.next(userInfo.shareCoupon, { delayMs: 50 })
  const before = cards().length
  await app.tap('立即分享')
  await app.tap('返回')
  await eventually(() => expect(piece.share).toBe(shareStatus.offered))
  await pause(100)
  expect(cards()).toHaveLength(before)
})

it('takes back what nobody has taken, and says why it cannot', async () => {
  const piece = pieceWith(shareStatus.offered)
  const app = await openApp('/pages/my/my/my', { as: 'patient' })
  // The coupon on offer is not among these 3, so taking it back must raise the count to 4 at the
  // end.
  await app.sees('3 优惠券')
  await app.tap('优惠券')
  await app.tap('使用记录')
  await app.tap('撤销赠送')
  await app.tap('暂不撤销')
  expect(servers.sentTo(userInfo.revokeCoupRecord)).toEqual([])
  // Somebody takes the coupon while the owner's list still shows it as offered. Taking it back is
  // then refused, and the list must drop the outdated entry.
  piece.share = shareStatus.given // meanwhile
  await app.tap('撤销赠送')
  await app.tap('确认撤销')
  await eventually(() => expect(app.toasts).toContain('优惠券已被领取，不能撤销'))
  await eventually(() => expect(app.text()).not.toContain('赠送中,继续赠送给其他好友'))

  // Puts the coupon back on offer by hand. Changing to the other tab and back brings it into the
  // list again.
  piece.share = shareStatus.offered
  await app.tap('未使用')
  await app.tap('使用记录')
  await app.tap('撤销赠送')
  await app.tap('确认撤销')
  await eventually(() => expect(piece.share).toBe(shareStatus.kept))
  await app.tap('返回')
  await app.sees('4 优惠券')
})
