/*
 * Covers the screen that unbinds a meter, opened on top of another screen so that closing it can
 * be observed. The meter's details travel in the page query, while the binding itself is read from
 * the simulated server and the app's storage. The cases separate a request that never arrived from
 * one that worked without the app knowing, and then check the rows that lead to the help screens.
 */
import { expect, it } from 'vitest'
import { openApp, servers } from '../../../../../testing/app'
import { meterOf } from '../../../../../server/glucoseMeter/data'
import { type GlucoseMeterBinding, glucoseMeterEndpoints } from '@/api/glucoseMeter'
import { appEndpoints } from '@/common/appEndpoints'
import { events } from '@/common/events'
import { meterNumber } from '@/common/ids'
import { isBindDevice } from '@/common/storage'
import { openPage, pageStack, pageUrl } from '@/platform/navigation'

const callerRoute = 'pages/my/setting/about-us/about-us'
const meter: GlucoseMeterBinding = {
  number: meterNumber('ZQ947100000'),
  type: '947',
  name: '沃岚血糖仪 947',
  img: '/local/files/947.png',
}

async function open(given: Partial<GlucoseMeterBinding> = {}) {
  const app = await openApp(`/${callerRoute}`, { as: 'patient' })
  // A given `type` of undefined replaces the default as well, which is how the case without a
  // model comes about.
  await openPage(pageUrl('/pages/my/setting/unbind-device/unbind-device', { ...meter, ...given }))
  await app.sees('解除绑定')
  return app
}

const ownMeter = () => meterOf(servers.world.users.sample('patient'))?.number

it('unbinds the meter only when the user confirms and the server agrees', async () => {
  const heard: string[] = []
  const off = events.on('refreshMyPage', () => heard.push('refreshMyPage'))
  const app = await open()
  expect(app.text()).toContain('沃岚血糖仪 947 血糖仪编号 ZQ947100000')
  await app.tap('解除绑定')
  await app.sees('解除绑定后糖小帆将无法收取您的血糖数据!')
  await app.tap('取消')
  servers.faults.next(glucoseMeterEndpoints.unbindSugarDevice, { offline: true })
  await app.tap('解除绑定')
  await app.tap('解绑')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  // Neither the cancelled dialog nor the failed request may change the binding or send the event.
  expect([ownMeter(), isBindDevice(), heard]).toEqual([meter.number, true, []])

  await app.tap('解除绑定')
  await app.tap('解绑')
  await app.sees('解绑成功')
  off()
  expect([ownMeter(), isBindDevice(), heard, app.screen()]).toEqual([undefined, false, ['refreshMyPage'], callerRoute])
})

it.each([
  ['the token did not come', appEndpoints.RefreshToken, { offline: true, times: 4 }, '验证失败,请重新打开APP'],
  [
    'the answer was lost',
    glucoseMeterEndpoints.unbindSugarDevice,
    { answerLost: true },
    '网络连接不稳定，请检查您的网络设置',
  ],
] as const)('finds out at the next try that it is unbound when %s', async (_, path, fault, failure) => {
  const app = await open()
  servers.faults.next(path, fault)
  // The first round shows the failure although the meter is already unbound. The second must
  // report success without sending the request again, so the count below stays at 1.
  for (const message of [failure, '解绑成功']) {
    await app.tap('解除绑定')
    await app.tap('解绑')
    await app.sees(message)
  }
  expect([servers.sentTo(glucoseMeterEndpoints.unbindSugarDevice).length, isBindDevice(), app.screen()]).toEqual([
    1,
    false,
    callerRoute,
  ])
})

it('closes no other screen when the user has left meanwhile', async () => {
  const app = await open()
  await app.tap('解除绑定')
  await app.tap('解绑')
  // The user leaves before the result is known. The late success still shows its message but must
  // not go back once more, which would close the caller's screen.
  await app.tap('返回')
  await app.sees('解绑成功')
  expect(app.screen()).toBe(callerRoute)
})

// Each model has its own guide number, so 'RT-3' gives 2 and 'RT-3 NET' gives 3. An unknown or
// missing model gives 0.
it.each([
  ['947', '1'],
  ['RT-3', '2'],
  ['RT-3 NET', '3'],
  ['RT-2', '4'],
  ['RT-9', '0'],
  [undefined, '0'],
])('opens the help for the model %s', async (type, guide) => {
  const app = await open({ type })
  for (const [row, screen, name] of [
    ['简易使用说明', 'explain-device', meter.name],
    ['使用与采血视频', 'help-video', meter.name],
    ['常见问题', 'help-question', undefined],
  ] as const) {
    await app.tap(row)
    const { route, query } = pageStack().at(-1) ?? {}
    // Query values arrive as text, hence '1' and not 1. The page of common questions gets no name.
    expect([route, query?.type, query?.name]).toEqual([`pages/my/setting/${screen}/${screen}`, guide, name])
    await app.tap('返回')
  }
})
