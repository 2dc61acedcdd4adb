/*
 * Plays a counselor who gives away the free order and coupons by tapping through the screens, and
 * checks both what the screens say and what the simulated servers hold. The giving tests take
 * their patient from `patients()`, which signs the counselor in, and then open the activity. A
 * fault hits the next call of its endpoint, so it is set before the tap that sends the request.
 * The last tests follow the way back and the reload on return.
 */
import { describe, expect, it, vi } from 'vitest'
import { freeOrderEndpoints as endpoints } from '@/api/freeOrder'
import { patientGroupEndpoints } from '@/api/patientGroup'
import { userInfo } from '@/api/userInfo'
import { getNew } from '@/common/request'
import { doubtsKey, getItem } from '@/common/storage'
import { addressFromOutside, openPage, pageUrl, pressBack } from '@/platform/navigation'
import { freeMeterIsBought } from '../../../../server/freeOrder/scenarios'
import { piecesOf } from '../../../../server/shopCoupon/data'
import { openApp, servers } from '../../../../testing/app'

const activity = '/pages/activity/counselor-free-order/counselor-free-order'

/** The first patients of the list, with their names as it shows them. */
async function patients() {
  servers.signIn('counselor')
  const rows = await getNew(patientGroupEndpoints.getOpenTeamPatients, { page: 1, pageSize: 20, search: '' })
  return rows.map(({ UserName, UserRemark, ...ids }) => ({
    ...ids,
    name: `${UserName}${UserRemark ? `（${UserRemark}）` : ''}`,
  }))
}
/**
 * Read from the servers' world, so a coupon counts even if its answer never reached the phone.
 * Tests compare this with an earlier count, which need not be zero.
 */
const couponsGiven = () =>
  piecesOf(servers.world.users.sample('counselor')).filter(({ coupon, share }) => coupon.price === 100 && share === 2)

describe('the free order', () => {
  it('goes to one patient, and the steps know', async () => {
    const [patient] = await patients()
    const app = await openApp(activity, { as: 'counselor' })
    await app.tap('选择患者')
    await app.tap(patient!.name)
    await app.sees(`是否确认把免单机会给${patient!.name}？ 免单机会设置后不可取消个更改`)
    await app.tap('取消')
    // Cancelling leaves `giveTo` before `giveOnce` runs, so nothing has been sent and the same
    // patient can be tapped again.
    expect(servers.sentTo(endpoints.CreateToUserFreeOrder)).toEqual([])
    await app.tap(patient!.name)
    await app.tap('确定')
    await app.sees(`已成功把免单机会送给${patient!.name}`)
    await app.tap('确定')
    await app.sees('已选择')
    expect(app.text()).toContain(patient!.name)
    expect(servers.sentTo(endpoints.CreateToUserFreeOrder)).toEqual([{ ssoid: String(patient!.SsoId) }])
  })

  it('says what the server has against it', async () => {
    const [patient] = await patients()
    const app = await openApp(activity, { as: 'counselor' })
    await app.tap('选择患者')
    await app.sees(patient!.name)
    // Comes after the list is on screen, so that the refusal answers the gift itself and not the
    // way to the list.
    freeMeterIsBought(servers)
    await app.tap(patient!.name)
    await app.tap('确定')
    await app.sees('赠送免单机会失败 您没有可用的免单机会')
    await app.tap('确定')
    // A failed gift returns before `screen.close()`, so the list stays open.
    expect(app.screen()).toContain('counselor-free-patient-list')
  })
})

describe('a coupon whose answer is lost', () => {
  it('is looked for, and not given again', async () => {
    const [patient] = await patients()
    const before = couponsGiven().length
    const app = await openApp(activity, { as: 'counselor' })
    await app.tap('赠送优惠券')
    // The coupon arrives and only the answer is lost. `makeSure` then finds through `hasArrived`
    // that it was given, so one request is enough for success.
    servers.faults.next(endpoints.CreateToUserCoupon, { answerLost: true })
    await app.tap(patient!.name)
    await app.tap('确定')
    await app.sees(`已成功把优惠券送给${patient!.name}`)
    expect(servers.sentTo(endpoints.CreateToUserCoupon)).toHaveLength(1)
    expect(couponsGiven()).toHaveLength(before + 1)
  })

  // The last figure counts requests for three confirmed gifts: patient, other, patient again. If
  // the first arrived, the other gets a new record, and the patient's second try finds the kept
  // doubt fulfilled and sends nothing: 2. If it did not, the other gets the same record, which
  // drops the doubt, so the patient's second try is sent as well: 3. Either way two coupons are
  // given.
  it.each([
    ['arrived', { answerLost: true }, 2],
    ['not arrived', { offline: true }, 3],
  ])('and that has %s reaches its patient once, whoever gets the next one', async (_, fault, requests) => {
    const [patient, other] = await patients()
    const before = couponsGiven().length
    const app = await openApp(activity, { as: 'counselor' })
    await app.tap('赠送优惠券')
    servers.faults.next(endpoints.CreateToUserCoupon, fault)
    // The check after the lost answer fails too, so the outcome stays unknown and `giveOnce` keeps
    // the gift among the doubts.
    servers.faults.next(userInfo.couponDetail, { offline: true })
    await app.tap(patient!.name)
    await app.tap('确定')
    await app.sees('赠送失败')
    expect(JSON.stringify(getItem(doubtsKey))).toContain(`"SsoId":${patient!.SsoId}`)
    expect(JSON.stringify(getItem(doubtsKey))).not.toContain('UserName')
    await app.tap('确定')
    await app.tap('返回')
    for (const { name } of [other!, patient!]) {
      await app.tap('赠送优惠券')
      await app.tap(name)
      await app.tap('确定')
      await app.sees(`已成功把优惠券送给${name}`)
      await app.tap('确定')
    }
    expect(servers.sentTo(endpoints.CreateToUserCoupon)).toHaveLength(requests)
    expect(couponsGiven()).toHaveLength(before + 2)
  })
})

it('gives a patient another kind of coupon, whatever became of the one before', async () => {
  const [patient] = await patients()
  // Another coupon than the 100 one that the activity offers, and not shared yet. `isSameWish`
  // compares the `CouponId` of both records, finds them different, and so the open doubt does not
  // hold this gift back.
  const piece = piecesOf(servers.world.users.sample('counselor')).find(
    ({ coupon, share }) => coupon.price === 30 && !share,
  )
  const app = await openApp(activity, { as: 'counselor' })
  await app.tap('赠送优惠券')
  servers.faults.next(endpoints.CreateToUserCoupon, { answerLost: true })
  servers.faults.next(userInfo.couponDetail, { offline: true })
  await app.tap(patient!.name)
  await app.tap('确定')
  await app.sees('赠送失败')

  const route = '/pages/activity/counselor-free-order/counselor-free-patient-list'
  const coupons = await openApp(pageUrl(route, { giveType: 'coupon_100', couponId: piece!.id }), { as: 'counselor' })
  await coupons.tap(patient!.name)
  await coupons.tap('确定')
  await coupons.sees('已成功把优惠券送给')
  expect(piece?.receiver?.ssoId).toBe(patient!.SsoId)
})

it('gives nothing to who has no phone, and no coupon that nobody has named', async () => {
  const [patient] = await patients()
  const rows = [{ ...patient, SsoId: 0, UserName: '王秀英', UserRemark: '' }]
  // Replaces the list only after `patients()` has read the real one, whose first row serves as the
  // pattern here.
  servers.newApi.onGet(patientGroupEndpoints.getOpenTeamPatients, () => rows as never)
  const app = await openApp(activity, { as: 'counselor' })
  await app.tap('选择患者')
  await app.tap('王秀英')
  expect(app.toasts).toContain('未绑定手机号,该功能不可用')

  const route = '/pages/activity/counselor-free-order/counselor-free-patient-list'
  const lost = await openApp(addressFromOutside(route, { giveType: 'coupon_100', couponId: 0 }), { as: 'counselor' })
  await lost.sees('优惠券不存在')
  expect(lost.text()).not.toContain('王秀英')
})

// `back()` closes the activity plus each screen of `passed` below it: one screen above the home
// tab, two when the login lies between. From the 我的 tab closing would lead back there, so it opens
// the home tab instead.
it.each([
  ['the home tab', '/pages/index/index/index', []],
  ['the 我的 tab', '/pages/my/my/my', []],
  ['the login that it has asked for', '/pages/index/index/index', ['/pages/login/login/login'] as const],
] as const)('leads from the activity to the home tab after %s', async (_, tab, between) => {
  const app = await openApp(tab, { as: 'counselor' })
  for (const route of [...between, activity] as const) await openPage(route)
  await app.sees('注册申请成功')
  pressBack()
  expect(app.screen()).toBe('pages/index/index/index')
})

it('knows of the patient who has just scanned the code', async () => {
  const app = await openApp(activity, { as: 'counselorUnderReview' })
  await app.tap('出示二维码')
  const { users } = servers.world
  // The patient joins while the code covers the activity. Going back must come last, because the
  // return is what loads the progress again.
  users.addPatient({ name: '何伟', diabetesType: '2型', counselorId: users.sample('counselorUnderReview').id })
  vi.setSystemTime(Date.now() + 20_000)
  pressBack()
  await app.sees('患者扫码入组 1/1')
})
