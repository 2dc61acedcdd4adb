import 'fake-indexeddb/auto'
import { fileURLToPath } from 'node:url'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideSimulators, simulators } from '../../../../simulators'
import { worn } from '../../../../simulators/plugins/pump'
import { createPump } from '../../../../simulators/pump/pump'
import { calls } from '../../../../simulators/simulator'
import { eventually, openApp, servers } from '../../../../testing/app'
import { pumpOf } from '../../../../server/vexaPump/data'
import { glucoseEndpoints } from '@/api/glucose'
import { vexaPumpEndpoints } from '@/api/vexaPump'
import * as basalModes from '@/components/pages/vexapump/basalModes'
import { endPumpLink } from '@/components/pages/vexapump/usePumpLink'
import { events } from '@/common/events'
import { clearCacheData } from '@/common/vexapumpUtil'
import { appVersions } from '@/platform/runtime'
import { goBack, pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'

vi.mock('@/platform/runtime', { spy: true })
vi.mock('@/components/pages/vexapump/basalModes', { spy: true })
vi.mock('sql.js/dist/sql-wasm.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('sql.js/dist/sql-wasm.wasm')),
}))

const route = '/pages/vexapump/vexapump-data/vexapump-data'

let remove: () => void
beforeEach(async () => {
  remove = provideSimulators()
  worn.pump = { ...createPump(), insulin: 500 }
  await clearCacheData()
})
afterEach(() => {
  vi.mocked(appVersions).mockReset()
  endPumpLink()
  remove()
})

const boundPump = () => pumpOf(servers.world.users.sample('newUser')).bound?.device

it('binds the pump nearby, reads it, sends what it says, and forgets all of it after the unbinding', async () => {
  pumpOf(servers.world.users.sample('patient')).bound = undefined
  const app = await openApp(route, { as: 'newUser' })
  await app.tap('搜索设备')
  await app.tap('AI12258')
  await app.sees('确认绑定设备 AI12258 吗？')
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toEqual(['绑定成功', '同步成功']))
  expect(boundPump()).toMatchObject({ number: 'AI12258', bleAddress: worn.pump.bleAddress })
  for (const text of ['电量: 80%', '药量: 50.0U', '输注开关: 开', '基础模式: 1']) await app.sees(text)
  expect(servers.sentTo(vexaPumpEndpoints.setDeciveInfo)).toMatchObject([
    { number: 'AI12258', battery: 80, dosage: '50.0', isBlock: 0, isInfusion: 1, mode: 1 },
  ])
  expect(servers.sentTo(vexaPumpEndpoints.syncBasicmodeData)).toMatchObject([{ total: '27.0', type: 1 }])

  await app.tap('更多')
  await app.tap('设备信息')
  await app.tap('解除设备绑定')
  await app.tap('确定')
  await eventually(() => expect([app.screen(), boundPump()]).toEqual([route.slice(1), undefined]))
  for (const text of ['胰岛素泵', '电量: --', '药量: --']) await app.sees(text)
})

it('lets go of a pump that the server has unbound, though its answer was lost', async () => {
  const { bleName, bleAddress } = worn.pump
  const app = await openApp(
    pageUrl('/pages/vexapump/vexapump-device-info/vexapump-device-info', { bleName, bleAddress }),
    { as: 'patient' },
  )
  servers.faults.next(vexaPumpEndpoints.UnBindVexapump, { answerLost: true })
  for (const outcome of ['解绑失败', '解绑成功']) {
    await app.tap('解除设备绑定')
    await app.tap('确定')
    await eventually(() => expect(app.toasts.at(-1)).toContain(outcome))
  }
  expect(servers.sentTo(vexaPumpEndpoints.UnBindVexapump)).toHaveLength(1)
})

it('does not send old values as new ones, nor call it a success, when the pump is out of reach', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.sees('AI12258')
  simulators.pump.next.link = 'outOfReach'
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['同步失败：连接胰岛素泵失败']))
  expect(servers.sentTo(vexaPumpEndpoints.setDeciveInfo)).toEqual([])

  simulators.pump.next.link = 'ok'
  await app.tap('同步')
  await eventually(() => expect(app.toasts.at(-1)).toBe('同步成功'))
  const [first] = servers.sentTo(vexaPumpEndpoints.setDeciveInfo)
  simulators.pump.next.link = 'outOfReach'
  await app.tap('同步')
  await eventually(() => expect(servers.sentTo(vexaPumpEndpoints.setDeciveInfo)).toEqual([first, first]))
})

it('lets nobody change the pump while it is being read', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.sees('AI12258')
  simulators.pump.next.link = 'slow'
  await app.tap('同步')
  await app.tap('更多')
  expect(app.screen()).toBe(route.slice(1))
})

it('never sends the rates of one mode as those of the other', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['同步成功']))
  worn.pump = { ...worn.pump, mode: 2 }
  vi.mocked(basalModes.readProfile).mockRejectedValueOnce(new Error('lost'))
  await app.tap('同步')
  await app.sees('基础模式: 2')
  await eventually(() => expect(app.toasts).toEqual(['同步成功', '同步失败']))
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toHaveLength(3))
  expect(servers.sentTo(vexaPumpEndpoints.syncBasicmodeData)).toMatchObject([
    { type: 1, total: '27.0' },
    { type: 2, total: '22.6' },
  ])
})

it('draws no rates as long as nobody knows which mode the pump runs', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.sees('暂无数据')
  simulators.pump.next.link = 'outOfReach'
  const data = [{ time: '00:00', id: 1, rate: '0.6', unit: 'U' }]
  vi.mocked(basalModes.readProfile).mockResolvedValueOnce({ total: '0.6', updateTime: '2024-03-05 10:00:00', data })
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['同步失败：连接胰岛素泵失败']))
  expect(app.text()).not.toContain('基础率 0.6 U/h')

  simulators.pump.next.link = 'ok'
  await app.tap('同步')
  await app.sees('0：基础率 0.7 U/h')
})

it('shows the glucose of a patient without a meter, who enters it by hand', async () => {
  const app = await openApp(route, { as: 'newUser' })
  await app.sees('血糖 ')
  await eventually(() => expect(servers.sentTo(glucoseEndpoints.BloodsugarList)).toHaveLength(1))
  await app.sees('搜索设备') // else this request might come during the next test
})

it('offers to switch Bluetooth on', async () => {
  Object.assign(simulators.bluetooth.next, { state: 'off', switchOn: 'allowed' })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('您的蓝牙未打开,是否现在开启？')
  await app.tap('是')
  await eventually(() => expect(calls.map(({ method }) => method)).toContain('init'))
  expect(simulators.bluetooth.next.state).toBe('on')
})

it('reads the pump once Bluetooth is on, though it was off when the page opened', async () => {
  simulators.bluetooth.next.state = 'off'
  const app = await openApp(route, { as: 'patient' })
  await app.tap('否')
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['手机蓝牙已关闭,请开启蓝牙']))
  simulators.bluetooth.next.state = 'on'
  for (const times of [1, 2]) {
    await app.tap('同步')
    await eventually(() => expect(servers.sentTo(vexaPumpEndpoints.syncBasicmodeData)).toHaveLength(times))
  }
  await goBack()
  const steps = calls.map(({ method }) => method).filter((method) => ['init', 'getData', 'release'].includes(method))
  expect([steps[0], steps.at(-1), steps.lastIndexOf('init')]).toEqual(['init', 'release', 0])
})

it('does not begin with the pump for a user who has left before it was found', async () => {
  servers.faults.next(vexaPumpEndpoints.getBindInfo, { offline: true })
  const app = await openApp(route, { as: 'patient' })
  await eventually(() => expect(calls.map(({ method }) => method)).toContain('init'))
  servers.faults.next(vexaPumpEndpoints.getBindInfo, { delayMs: 200 })
  await app.tap('同步')
  await goBack()
  await pause(400)
  expect(calls.at(-1)?.method).toBe('release')
})

it('leaves a shell that knows no pump alone', async () => {
  vi.mocked(appVersions).mockResolvedValue({ appid: 'app', appVersion: '3.5.3', wgtVersion: '3.5.14.1' })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('该版本不支持使用胰岛素泵相关功能')
  expect(servers.sentTo(vexaPumpEndpoints.getBindInfo)).toEqual([])
  await app.tap('取消')
  await eventually(() => expect(app.screen()).not.toBe(route.slice(1)))
})

it('shows nothing of the last pump under the name of the next', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.tap('同步')
  await app.sees('药量: 50.0U')
  const next = { bleName: 'AI2', bleAddress: '00:00', number: 'AI2' } // out of reach
  events.emit('VEXAPUMP_DEVICE_SELECTED', next)
  await app.sees('药量: --')
})
