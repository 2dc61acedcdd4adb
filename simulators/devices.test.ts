/*
 * Drives the simulated devices through the plug-in interface that the app uses, and compares the
 * answers they give. A test sets the next outcome on a simulator, calls a method through a helper
 * that collects its answers, and checks their order or the last one. Fake timers let delayed
 * answers arrive at once, and the simulators are provided anew for each test, so outcomes do not
 * carry over.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nativePlugin, type PluginResult, providePlugin } from '@/platform/plugins'
import { provideSimulators, simulators } from './index'
import { worn } from './plugins/pump'

const { bluetooth, pump, scale, wifi, payment } = simulators

/**
 * Removes the simulators now in place. A test that provides them again must assign it anew, since
 * afterEach calls it.
 */
let remove: () => void
beforeEach(() => {
  vi.useFakeTimers()
  remove = provideSimulators()
})
afterEach(() => {
  remove()
  vi.useRealTimers()
})

/** All answers of a plug-in's method. */
async function answers(plugin: string, method: string, argumentRecord: object = {}) {
  const heard: PluginResult[] = []
  // A plug-in or method that does not exist gives an empty list, not an error.
  nativePlugin(plugin)?.[method]?.(argumentRecord, (answer) => heard.push(answer))
  // One call may answer many times, so all timers run out before the list is returned.
  await vi.runAllTimersAsync()
  return heard
}

const states = ['05', '77', 'A1', '13', '69']
const boluses = ['05', '77', 'A9', '92', '61']
const read = (command: string[]) =>
  answers('Orvo-VexaPump', 'getData', { bleName: '', bleAddress: worn.pump.bleAddress, command })
/**
 * Leaves out the answers whose data is text, such as 'connected'.
 */
const frames = (heard: PluginResult[]) => heard.filter(({ data }) => Array.isArray(data)).length
const last = (heard: PluginResult[]) => heard.at(-1)

it('reads the pump over one connection at a time', async () => {
  const heard = await read(states)
  expect(heard.slice(0, 3).map(({ data }) => data)).toEqual([
    'connected',
    'onNotifySuccess',
    ['05', '55', 'B2', '51', 'BF'],
  ])
  expect(last(heard)?.data).toHaveLength(10)

  // The first read leaves its connection open, so the next one fails until disConnect is called.
  expect(last(await read(states))).toEqual({ code: 'fail', msg: '上一次连接尚未断开' })
  expect(await answers('Orvo-VexaPump', 'disConnect')).toMatchObject([{ code: 'success' }])
  // One frame for each bolus, and two more.
  expect(frames(await read(boluses))).toBe(worn.pump.boluses.length + 2)
})

it.each([
  ['outOfReach', { code: 'fail', msg: '连接胰岛素泵失败' }],
  ['lost', { code: 'fail', msg: '与胰岛素泵的连接已断开' }],
  ['silent', { code: 'success', data: 'onNotifySuccess' }],
  ['refused', { code: 'success', data: ['05', '55', 'B3', '41', '9E'] }],
] as const)('a pump read ends as a pump that is %s would end it', async (link, end) => {
  pump.next.link = link
  expect(last(await read(states))).toEqual(end)
})

it.each([
  ['low', '04 00 26 00 A5', ['02', '03']],
  ['blocked', '50 05 91 0A 00', ['01']],
] as const)('a pump that is %s says so in its state and its latest alarms', async (condition, state, alarms) => {
  pump.next.condition = condition
  // String joins the bytes of a frame with commas, so '04 00 26 00 A5' is looked for as
  // '04,00,26,00,A5'.
  expect(String(last(await read(states))?.data)).toContain(state.replaceAll(' ', ','))
  await answers('Orvo-VexaPump', 'disConnect')
  const heard = (await read(['05', '77', 'AB', 'B2', '23'])).map(({ data }) => data as string[])
  // The alarm frames are told from the other answers by their length of 12, and hold the code at
  // index 9.
  const codes = heard.filter(({ length }) => length === 12).map((frame) => frame[9])
  // The condition's alarms follow the three that are there anyway.
  expect(codes).toEqual(['02', '03', '01', ...alarms])
})

it('finds the pump while the scan runs, and says when it is over', async () => {
  const scan = { filter: 'AI', scanPeriod: 10000 }
  expect((await answers('Orvo-VexaPump', 'startBleScan', scan)).map(({ data }) => data)).toMatchObject([
    { bleName: 'AI12258' },
    { bleName: 'AI12258' },
    0,
  ])
  // A filter that matches no name still gets the closing 0.
  expect((await answers('Orvo-VexaPump', 'startBleScan', { ...scan, filter: 'X' })).map(({ data }) => data)).toEqual([
    0,
  ])
  bluetooth.next.state = 'off'
  expect(await answers('Orvo-VexaPump', 'startBleScan', scan)).toEqual([{ code: 'fail', msg: '蓝牙未打开' }])
  // Bluetooth is shared: switched on through the scale's plug-in, it is on for the pump as well.
  await answers('Orvo-PpScale', 'enableBlueTooth')
  expect(await answers('Orvo-VexaPump', 'isBlueToothOpen')).toMatchObject([{ code: 'success' }])
})

it('weighs: the weight moves, then settles with a body composition that adds up', async () => {
  const user = { bleName: '', bleAddress: 'x', age: '60', height: '171', sex: '男' }
  const heard = await answers('Orvo-PpScale', 'measureBodyFat', user)
  const types = heard.map(({ data }) => (data as { type: string }).type)
  // Five moving weights come before the one that is locked.
  expect(types.slice(0, -1)).toEqual(Array(5).fill('processData'))
  const { type, data } = last(heard)?.data as { type: string; data: Record<string, number> }
  expect(type).toBe('lockData')
  // The age went in as the text '60' and comes back as a number.
  expect(data.userModel).toMatchObject({ age: 60 })
  const { ppWeightKg = 0, ppBodyfatKg = 0, ppMuscleKg = 0, ppBoneKg = 0 } = data
  // Compared loosely, as the sum of fractions may differ in the last digits.
  expect(ppBodyfatKg + ppMuscleKg + ppBoneKg).toBeCloseTo(ppWeightKg)

  scale.next.link = 'lost'
  expect(last(await answers('Orvo-PpScale', 'measureBodyFat', user))).toEqual({ code: 'fail', msg: '体脂秤已断开' })
  scale.next.link = 'notFound'
  expect(await answers('Orvo-PpScale', 'bindDevice')).toEqual([{ code: 'fail', msg: '没有找到体脂秤' }])
})

it('joins a meter to the Wi-Fi, unless it is stopped', async () => {
  const network = { wifiName: 'Wolan-Home', passWord: 'x', timeOut: 60 }
  expect(await answers('Orvo-SmartLink', 'startLink', network)).toMatchObject([{ code: 'success' }])
  wifi.next.link = 'silent'
  expect(await answers('Orvo-EasyLink', 'startLink', network)).toEqual([{ code: 'fail', msg: 'timeOut' }])
  // Not awaited yet: startLink has been called by the time the promise is returned, so stopLink
  // meets a running attempt, which then never answers.
  const started = answers('Orvo-EasyLink', 'startLink', network)
  await answers('Orvo-EasyLink', 'stopLink')
  expect(await started).toEqual([])
})

it('leaves a real plug-in in its place', async () => {
  remove()
  // Provided while no simulator is in place, so that provideSimulators finds the name taken.
  const removeReal = providePlugin('Orvo-Payment', { requestPayment: (_, answer) => answer({ code: 'real' }) })
  remove = provideSimulators()
  expect(await answers('Orvo-Payment', 'requestPayment')).toEqual([{ code: 'real' }])
  removeReal()
  remove()
  remove = provideSimulators()
  // Set after provideSimulators, which puts each simulator back in its usual state.
  payment.next.outcome = 'cancelled'
  expect(await answers('Orvo-Payment', 'requestPayment', { provider: 'alipay' })).toMatchObject([{ code: 'cancel' }])
})
