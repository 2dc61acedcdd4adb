/*
 * Tests binding and unbinding a blood pressure meter, from the tap to the server's record and the
 * events for other pages. The tests for closing put the page on top of another one, so that they
 * can see where the user lands. Server refusals, double taps and lost answers are played through
 * as well.
 */
import { expect, it, onTestFinished } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hear } from '../../../../testing/heard'
import { bpMeterOf } from '../../../../server/bpDevice/data'
import { bpDeviceEndpoints } from '@/api/bpDevice'
import { openPage, pageUrl } from '@/platform/navigation'
import { type PluginResult, providePlugin } from '@/platform/plugins'

/**
 * Written without a leading slash, as app.screen() reports it; openApp gets the slash added.
 */
const callerRoute = 'pages/my/setting/about-us/about-us'
const imei = '868120099988877'

/**
 * Records the names of these events in the order they come, so the comparisons below also catch a
 * missing or doubled one.
 */
const heard = hear('BindSphygmomanometerDeviceSuccess', 'UnBindSphygmomanometerDeviceSuccess', 'refreshMyPage')

const ownMeter = (name: 'newUser' | 'patient') => bpMeterOf(servers.world.users.sample(name))?.IMEI

it('binds a typed or scanned number and closes', async () => {
  const app = await openApp(`/${callerRoute}`, { as: 'newUser' })
  openPage('/pages/patient/patient-bloodpressure-bind/patient-bloodpressure-bind')
  await app.tap('绑定血压计')
  await app.sees('请扫描或输入IMEI编号')
  // An empty number is stopped on the phone, before any request.
  expect(servers.sentTo(bpDeviceEndpoints.bindUserBPDevice)).toEqual([])

  // This code is sent just as it was typed, and it is the server that turns it down. The page must
  // then stay open without any event.
  const longCode = 'IMEI868120045512347-1'
  await app.tap('扫描血压计背面条形码') // there is no camera here
  await app.type('手动输入编号', longCode)
  await app.tap('确定')
  await app.tap('绑定血压计')
  await app.sees('IMEI编号不正确')
  expect([app.screen(), heard]).toEqual(['pages/patient/patient-bloodpressure-bind/patient-bloodpressure-bind', []])

  await app.type('IMEI号', imei)
  // Two taps at once may bind just once: the list below has one request for the wrong number and
  // one for the right one.
  await Promise.all([app.tap('绑定血压计'), app.tap('绑定血压计')])
  await app.sees('绑定成功')
  expect(servers.sentTo(bpDeviceEndpoints.bindUserBPDevice)).toEqual([{ imei: longCode }, { imei }])
  expect([ownMeter('newUser'), app.screen(), heard]).toEqual([
    imei,
    callerRoute,
    ['BindSphygmomanometerDeviceSuccess', 'refreshMyPage'],
  ])
})

it('opens the scanner, which asks for the camera as well, once the first question is answered', async () => {
  let answer: ((result: PluginResult) => void) | undefined
  const refused = { code: 'success', data: [{ 'android.permission.CAMERA': false }] }
  // Registers the returned function to run when the test ends, so that this plugin does not reach
  // other tests.
  onTestFinished(
    providePlugin('Orvo-Permission', {
      checkPermission: (_, tell) => tell(refused),
      // Keeps the callback instead of answering, which leaves the permission question open until
      // the test calls it. Meanwhile the scanner must not appear.
      applyPermission: (_, tell) => (answer = tell),
    }),
  )
  const app = await openApp('/pages/patient/patient-bloodpressure-bind/patient-bloodpressure-bind', { as: 'newUser' })
  await app.tap('扫描血压计背面条形码')
  await eventually(() => expect(answer).toBeDefined())
  expect(app.text()).not.toContain('手动输入')
  answer?.({ code: 'success', data: [{ 'android.permission.CAMERA': true }] })
  await app.sees('手动输入编号')
})

it('unbinds only when the user confirms and the server agrees', async () => {
  const app = await openApp(`/${callerRoute}`, { as: 'patient' })
  const IMEI = ownMeter('patient')
  openPage(pageUrl('/pages/patient/patient-bloodpressure-device/patient-bloodpressure-device', { IMEI }))
  await app.sees(`血压计：${IMEI}`)
  await app.tap('解除绑定')
  await app.sees('解除绑定后糖小帆将无法收取您的血压数据!')
  // Had cancelling sent a request, the meter would be unbound already, and the comparison after
  // the server's refusal would fail.
  await app.tap('取消')
  servers.faults.next(bpDeviceEndpoints.unbindUserBPDevice, { code: 500, tips: '请稍后再试' })
  await app.tap('解除绑定')
  await app.tap('解绑')
  await app.sees('请稍后再试')
  expect([ownMeter('patient'), heard]).toEqual([IMEI, []])

  await app.tap('解除绑定')
  await app.tap('解绑')
  await app.sees('解绑成功')
  expect([ownMeter('patient'), app.screen(), heard]).toEqual([
    undefined,
    callerRoute,
    ['UnBindSphygmomanometerDeviceSuccess', 'refreshMyPage'],
  ])
})

it('binds the corrected number, and unbinds, though the answers before were lost', async () => {
  const app = await openApp(`/${callerRoute}`, { as: 'newUser' })
  openPage('/pages/patient/patient-bloodpressure-bind/patient-bloodpressure-bind')
  await app.type('IMEI号', '868120099988800')
  // The server binds this first number while the phone believes that it failed. The corrected
  // number must therefore replace a meter that is already bound.
  servers.faults.next(bpDeviceEndpoints.bindUserBPDevice, { answerLost: true })
  await app.tap('绑定血压计')
  await eventually(() => expect(app.toasts).not.toEqual([]))
  await app.type('IMEI号', imei)
  await app.tap('绑定血压计')
  await app.sees('绑定成功')
  expect(ownMeter('newUser')).toBe(imei)

  openPage(pageUrl('/pages/patient/patient-bloodpressure-device/patient-bloodpressure-device', { IMEI: imei }))
  servers.faults.next(bpDeviceEndpoints.unbindUserBPDevice, { answerLost: true })
  // Earlier toasts stay in the list, so a new one shows only as a higher count.
  const toasts = app.toasts.length
  await app.tap('解除绑定')
  await app.tap('解绑')
  await eventually(() => expect(app.toasts.length).toBeGreaterThan(toasts))
  // The meter is already gone from the server by now, and unbinding again must still end in
  // success.
  await app.tap('解除绑定')
  await app.tap('解绑')
  await app.sees('解绑成功')
  expect([ownMeter('newUser'), app.screen()]).toEqual([undefined, callerRoute])
})
