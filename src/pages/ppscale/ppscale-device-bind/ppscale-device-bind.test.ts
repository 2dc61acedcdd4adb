import { beforeEach, expect, it, vi } from 'vitest'
import { counselorBody, weighingsOf } from '../../../../server/bodyFat/data'
import { boundScale } from '../../../../server/bodyFat/scenarios'
import { provideSimulators, simulators } from '../../../../simulators'
import { calls } from '../../../../simulators/simulator'
import { eventually, openApp, servers } from '../../../../testing/app'
import { type BodyFatEntry, bodyFatEndpoints } from '@/api/bodyFat'
import { patientInfo } from '@/api/patientInfo'
import { logOut } from '@/components/pages/account/logOut'
import { goBack, openPage, pageUrl } from '@/platform/navigation'

const { BindPpScale, UnBindPpScale, syncData } = bodyFatEndpoints
const list = '/pages/ppscale/ppscale-data-list/ppscale-data-list'
const visit = 'pages/ppscale/ppscale-device-bind/ppscale-device-bind'
const patient = () => servers.world.users.sample('patient')
const saved = () => servers.sentTo(syncData) as BodyFatEntry[]

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  const remove = provideSimulators()
  simulators.permission.next.location = 'granted'
  simulators.permission.next.bluetooth = 'granted'
  return remove
})

it('binds a scale, measures with it as the profile says and marks the new record', async () => {
  const app = await openApp(list, { as: 'patient' })
  await app.tap('绑定体脂秤')
  await app.tap('开始使用')
  await app.sees('糖小帆体脂秤（已绑定）')
  await app.tap('测量体脂')
  await eventually(() => expect(saved()).toHaveLength(1))
  const measuring = calls.find(({ method }) => method === 'measureBodyFat')
  expect(measuring?.argumentRecord).toEqual({
    bleName: '',
    bleAddress: (servers.sentTo(BindPpScale)[0] as { bleAddress: string }).bleAddress,
    age: '63',
    height: String(patient().heightCm),
    sex: patient().sex,
  })
  expect(saved()[0]).toMatchObject({ burningHeartRate: '94~126', ppBMI: '23.6' })
  await app.sees('新')
  expect([app.screen(), app.toasts.at(-1)]).toEqual([list.slice(1), '保存成功'])
})

it('binds the scale that has answered first', async () => {
  simulators.scale.next.link = 'twoNearby'
  const app = await openApp(list, { as: 'patient' })
  await app.tap('绑定体脂秤')
  await app.sees('开始使用')
  expect(servers.sentTo(BindPpScale)).toMatchObject([{ bleAddress: 'C8:B2:1E:40:7A:31' }])
})

it.each([['patient'], ['counselor']] as const)(
  'does not store a repeated weighing as one of the %s, but the same weight again',
  async (next) => {
    boundScale(servers)
    patient().heightCm = counselorBody.heightCm // the simulated scale gives both the same weight
    Object.assign(servers.world.users.sample('counselor'), { sex: '女', birthDate: '1990-03-10' })
    let app = await openApp(list, { as: 'patient' })
    await app.tap('测量体脂')
    await eventually(() => expect(app.toasts).toContain('保存成功'))

    simulators.scale.next.person = 'standsStill'
    if (next === 'counselor') logOut()
    app = await openApp(pageUrl(list, { type: next === 'counselor' ? 'doctor' : undefined }), { as: next })
    await app.tap('测量体脂')
    await app.sees('请先离开体脂秤，重新站上去后再点“重试”')
    expect(saved()).toHaveLength(1)
    await app.tap('重试')
    await eventually(() => expect(saved()).toHaveLength(2))
  },
)

it('does not store a weighing again that a scale repeats after it was lost', async () => {
  boundScale(servers)
  const app = await openApp(list, { as: 'patient' })
  await app.tap('测量体脂')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  await eventually(() => expect(app.screen()).toBe(list.slice(1)))
  simulators.scale.next.link = 'lost'
  await app.tap('测量体脂')
  await app.sees('体脂秤已断开')
  Object.assign(simulators.scale.next, { link: 'ok', person: 'standsStill' })
  await app.tap('重试')
  await app.sees('没有新的测量结果')
  expect(saved()).toHaveLength(1)
})

it('tells of a binding that has succeeded behind another screen once the user comes back', async () => {
  const app = await openApp(list, { as: 'patient' })
  await app.tap('绑定体脂秤')
  await openPage('/pages/my/setting/about-us/about-us')
  await eventually(() => expect(app.toasts).toContain('绑定成功'))
  expect(app.screen()).toContain('about-us')
  await goBack()
  await app.sees('开始使用')
})

it('knows a scale whose binding or unbinding was done though the answer was lost', async () => {
  const app = await openApp(list, { as: 'patient' })
  servers.faults.next(BindPpScale, { answerLost: true })
  await app.tap('绑定体脂秤')
  await app.sees('绑定失败')
  await app.tap('返回')
  await eventually(() => expect(app.screen()).toBe(list.slice(1)))
  await app.tap('糖小帆体脂秤（已绑定）')

  servers.faults.next(UnBindPpScale, { answerLost: true })
  for (const _ of ['lost', 'found out']) {
    await app.tap('解除绑定')
    await app.tap('解绑')
    await eventually(() => expect(document.querySelector('.card-screen[inert]')).toBeNull())
  }
  await eventually(() => expect(app.screen()).toBe(list.slice(1)))
  await app.sees('绑定体脂秤')
})

it('measures a counselor by the own profile', async () => {
  boundScale(servers)
  Object.assign(servers.world.users.sample('counselor'), { sex: '女', birthDate: '1990-03-10' })
  const app = await openApp(pageUrl(list, { type: 'doctor' }), { as: 'counselor' })
  await app.tap('测量体脂')
  await eventually(() => expect(saved()).toHaveLength(1))
  const measuring = calls.find(({ method }) => method === 'measureBodyFat')
  expect(measuring?.argumentRecord).toMatchObject({ age: '34', height: '165', sex: '女' })
})

it('keeps a measurement that could not be saved, and stores it once', async () => {
  boundScale(servers)
  const before = weighingsOf(patient()).length
  servers.faults.next(syncData, { answerLost: true })
  const app = await openApp(list, { as: 'patient' })
  await app.tap('测量体脂')
  await app.sees('保存失败')
  await app.tap('重试')
  await eventually(() => expect(app.screen()).toBe(list.slice(1)))
  expect(weighingsOf(patient())).toHaveLength(before + 1)
})

it('does not store a weighing again that a scale repeats while the first is being saved', async () => {
  boundScale(servers)
  servers.faults.next(syncData, { delayMs: 500 })
  const app = await openApp(list, { as: 'patient' })
  await app.tap('测量体脂')
  await eventually(() => expect(saved()).toHaveLength(1))
  await goBack()
  simulators.scale.next.person = 'standsStill'
  await app.tap('测量体脂')
  await app.sees('没有新的测量结果')
  expect(saved()).toHaveLength(1)
})

it('saves what was measured though the user has left, and closes no other screen', async () => {
  boundScale(servers)
  const app = await openApp(list, { as: 'patient' })
  await app.tap('测量体脂')
  await eventually(() => expect(document.querySelector('.card-screen[inert]')).not.toBeNull())
  history.back()
  await eventually(() => expect(app.screen()).toBe(list.slice(1)))
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  expect(app.screen()).toBe(list.slice(1))
})

it.each([
  ['lost', '体脂秤已断开'],
  ['lowBattery', '体脂秤电量不足'],
] as const)('says that a scale is %s and measures again', async (link, reason) => {
  boundScale(servers)
  simulators.scale.next.link = link
  const app = await openApp(list, { as: 'patient' })
  await app.tap('测量体脂')
  await app.sees(reason)
  simulators.scale.next.link = 'ok'
  await app.tap('重试')
  await eventually(() => expect(saved()).toHaveLength(1))
})

it('asks for Bluetooth until it is on or the user gives up', async () => {
  simulators.bluetooth.next.state = 'off'
  simulators.bluetooth.next.switchOn = 'refused'
  const app = await openApp(list, { as: 'patient' })
  await app.tap('绑定体脂秤')
  await app.tap('是')
  await eventually(() => expect(app.toasts).toContain('打开蓝牙失败'))
  await app.tap('否')
  await eventually(() => expect(app.screen()).toBe(list.slice(1)))
  expect(calls.some(({ method }) => method === 'bindDevice')).toBe(false)
})

it.each([['height'], ['gender'], ['birthDate']] as const)('measures nobody without %s', async (missing) => {
  boundScale(servers)
  Object.assign(patient(), { height: { heightCm: 0 }, gender: { sex: '' }, birthDate: { birthDate: '' } }[missing])
  const app = await openApp(list, { as: 'patient' })
  await app.tap('测量体脂')
  await app.sees('您的信息还不全')
  expect(servers.sentTo(patientInfo.getUserDiabetesInfo)).toHaveLength(1)
  expect(app.screen()).not.toBe(visit)
})
