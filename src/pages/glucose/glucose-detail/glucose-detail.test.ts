/*
 * Opens the patient's glucose page against simulated servers and checks both what the user sees
 * and which requests went out. Most tests change the patient's data or queue a fault before
 * `openApp`, since the page sends its first requests while opening. Where a test expects something
 * to be absent, it mostly waits first for a request or a text that shows how far the page has
 * come. The later tests follow the share button up to the plugin or to the toast that ends it.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { provideSimulators } from '../../../../simulators'
import { eventually, openApp, servers } from '../../../../testing/app'
import { returnConsentOf } from '../../../../server/hospitalData/data'
import { meterOf } from '../../../../server/glucoseMeter/data'
import { accountEndpoints } from '@/api/account'
import { glucoseEndpoints, type GlucoseListQuery } from '@/api/glucose'
import { returnHospital } from '@/api/hospitalData'
import { inviteEndpoints } from '@/api/invite'
import { patientInfo } from '@/api/patientInfo'
import { shopMain } from '@/api/shopHome'
import { pause } from '@/platform/pause'
import { providePlugin } from '@/platform/plugins'

const { BloodsugarList, BloodSugarDataReport, getInputSugarDataState } = glucoseEndpoints
const { setIDCardAndName } = patientInfo
const { getReturnHospitalState, setReturnHospitalState } = returnHospital

const page = '/pages/glucose/glucose-detail/glucose-detail'
const patient = () => servers.world.users.sample('patient')
/**
 * Takes away only the owner; the meter's own record stays. For a patient without a meter the
 * optional chain turns the delete into nothing.
 */
const unbindMeter = () => {
  delete meterOf(patient())?.owner
}

it('loads each tab when it is first shown', async () => {
  const app = await openApp(page, { as: 'patient' })
  await app.sees('早餐前')
  expect(servers.sentTo(BloodSugarDataReport)).toHaveLength(0)
  for (const tab of ['血糖报告', '血糖列表']) await app.tap(tab)
  document
    .querySelector('[role=tab]')
    ?.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }))
  expect(document.activeElement?.textContent.trim()).toBe('血糖报告')
  await eventually(() => expect(servers.sentTo(BloodSugarDataReport)).toHaveLength(1))
  // Only requests for page 1 count, because scrolling may ask for later pages. A second one would
  // mean that coming back to the list had loaded it afresh.
  expect(
    (servers.sentTo(BloodsugarList) as GlucoseListQuery[]).filter(({ pageIndex }) => pageIndex === 1),
  ).toHaveLength(1)
})

// The last column is the button to tap; undefined means that no such button may appear.
it.each([
  ['a patient with a meter', () => {}, '录入'],
  ['a patient without one', unbindMeter, '录入血糖'],
  [
    'nobody whom the server does not let',
    () => servers.faults.next(getInputSugarDataState, { body: '{"code":200,"data":false}' }),
    undefined,
  ],
])('offers the entry of a reading to %s', async (_, prepare, label) => {
  prepare()
  const app = await openApp(page, { as: 'patient' })
  await eventually(() => expect(servers.sentTo(getInputSugarDataState)).toHaveLength(1))
  if (label) {
    await app.tap(label)
    await eventually(() => expect(app.screen()).toBe('pages/glucose/service-glucose-add/service-glucose-add'))
  } else {
    // Waits for another request of the page, so that the button is not missing merely because the
    // page has hardly started.
    await eventually(() => expect(servers.sentTo(getReturnHospitalState)).toHaveLength(1))
    expect(app.texts('button')).not.toContain('录入')
  }
})

it('asks again whether a reading may be entered while the server does not say', async () => {
  // The fault covers one request, so the tap on the retry text gets a normal answer.
  servers.faults.next(getInputSugarDataState, { status: 500 })
  const app = await openApp(page, { as: 'patient' })
  await app.tap('暂时无法录入，点击重试')
  await app.tap('录入')
  await eventually(() => expect(app.screen()).toBe('pages/glucose/service-glucose-add/service-glucose-add'))
})

it('asks on a first visit for one thing after the other', async () => {
  onTestFinished(provideSimulators())
  vi.spyOn(Math, 'random').mockReturnValue(0)
  returnConsentOf(patient()).hasModule = 1
  // The coupons answer after 30 ms, while the first dialog is still open. The pause of 60 ms below
  // lets that answer arrive, and the count of open dialogs must still be 1.
  servers.faults.next(shopMain.GetRegisterCouponsList, { delayMs: 30 })
  const app = await openApp(page, { as: 'patient', withGifts: true })
  const dialogs = () => document.querySelectorAll('dialog[open]').length
  await app.sees('请打开手机中的通知设置')
  await eventually(() => expect(servers.sentTo(shopMain.GetRegisterCouponsList)).toHaveLength(1))
  await pause(60)
  expect(dialogs()).toBe(1)
  await app.tap('暂不设置')
  await app.sees('同步给您就诊的医院')
  expect(dialogs()).toBe(1)
  await app.tap('取消')
  await app.sees('新人专享券')
  await app.tap('关闭')
  await app.sees('邀请有礼')
})

it('asks for the consent of the hospital until it is given', async () => {
  returnConsentOf(patient()).hasModule = 1
  const app = await openApp(page, { as: 'patient' })
  await app.sees('同步给您就诊的医院')
  await app.tap('同意')
  expect(app.toasts.at(-1)).toBe('请输入真实姓名')
  await app.type('请输入真实姓名', '陈建国')
  await app.tap('同意')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请输入身身份证号'))
  // The name alone sends nothing: the identity goes out only once the number is there too.
  expect(servers.sentTo(setIDCardAndName)).toEqual([])

  await app.type('请输入身份证号', '440106196104121234')
  // The consent fails once after the identity was entered. The dialog must stay usable without
  // claiming success, and the second tap must go through.
  servers.faults.next(setReturnHospitalState, { status: 500 })
  await app.tap('同意')
  await eventually(() => expect(servers.sentTo(setReturnHospitalState)).toEqual([{ isAgree: true }]))
  expect(app.toasts).not.toContain('已同意')
  await app.tap('同意')
  await eventually(() => expect(app.toasts.at(-1)).toBe('已同意'))
  // Looks at the last request only, which leaves open whether the second try sends the identity
  // again.
  expect(servers.sentTo(setIDCardAndName).at(-1)).toEqual({ name: '陈建国', idcard: '440106196104121234' })
  await eventually(() => expect(document.querySelector('dialog[open]')).toBeNull())
})

// Neither pair may open the dialog: in the first the consent is already given, in the second
// `hasModule` is 0.
it.each([
  [1, 1],
  [0, 0],
])('asks for no consent with hasModule %i and isAgree %i', async (hasModule, isAgree) => {
  Object.assign(returnConsentOf(patient()), { hasModule, isAgree })
  const app = await openApp(page, { as: 'patient' })
  await eventually(() => expect(servers.sentTo(getReturnHospitalState)).toHaveLength(1))
  await app.sees('早餐前')
  expect(document.querySelector('dialog[open]')).toBeNull()
})

it('shares the readings as a page of the mini-program', async () => {
  const share = vi.fn()
  // `providePlugin` returns the function that takes the plugin away again, so it does not reach
  // the next test.
  onTestFinished(providePlugin('Orvo-YouMengShare', { share }))
  // With both invite requests failing, sharing still goes on and the path ends in
  // `inviteLaunchID=0`.
  servers.faults.next(inviteEndpoints.GetInviteRule, { status: 500 })
  servers.faults.next(inviteEndpoints.InsertInviteLaunch, { status: 500 })
  const app = await openApp(page, { as: 'patient' })
  await app.tap('分享')
  await app.tap('微信好友')
  const { userNumber } = patient()
  expect(share.mock.calls[0]?.[0]).toMatchObject({
    type: 'mini',
    title: '分享一个靠谱的血糖管理平台，快来试试吧~',
    miniProgramPath: `pages/setting/glucose/glucoseDetail?yhbh=${userNumber}&sbbh=ZQ947100000&inviteLaunchID=0`,
  })
})

it('says that there is nothing to share while the server knows no user', async () => {
  const app = await openApp(page, { as: 'patient' })
  // Queued after opening, so that no request sent while the page loads can use it up before the
  // tap.
  servers.faults.next(accountEndpoints.getUserInfo, { body: '{"code":200,"data":null}' })
  await app.tap('分享')
  await eventually(() => expect(app.toasts).toContain('加载失败'))
})

it('shares nothing without a meter', async () => {
  unbindMeter()
  const app = await openApp(page, { as: 'patient' })
  await app.tap('分享')
  await eventually(() => expect(app.toasts).toContain('分享功能需要用户绑定血糖仪'))
  expect(document.querySelector('dialog[open]')).toBeNull()
})
