import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideSimulators, simulators } from '../../../../simulators'
import { worn } from '../../../../simulators/plugins/pump'
import { calls } from '../../../../simulators/simulator'
import { Command } from '@/common/pumpFrames'
import { vexaPumpPlugin } from '@/nativeplugins/vexaPumpPlugin'
import { providePlugin } from '@/platform/plugins'
import { readPump } from './readPump'

let remove: () => void
beforeEach(() => (remove = provideSimulators()))
afterEach(() => {
  vi.useRealTimers()
  remove()
})

const stay = () => new AbortController().signal
const read = (command: readonly string[], signal = stay()) =>
  readPump({ bleAddress: worn.pump.bleAddress }, command, signal)
const connections = () => calls.map(({ method }) => method)

it('reads one thing after the other, each over a connection of its own', async () => {
  const [state, boluses, alarms] = await Promise.all([
    read(Command.PUMP_STATE),
    read(Command.PUMP_DAY_BIG_DOSAGE_RECORD),
    read(Command.PUMP_DAY_WARNING_RECORD),
  ])
  expect([state.length, boluses.length, alarms.length]).toEqual([1, worn.pump.boluses.length, worn.pump.alarms.length])
  expect(connections()).toEqual(['getData', 'disConnect', 'getData', 'disConnect', 'getData', 'disConnect'])
})

it.each([
  ['outOfReach', '连接胰岛素泵失败'],
  ['lost', '与胰岛素泵的连接已断开'],
  ['noise', '泵数据接收不完整'],
  ['refused', '胰岛素泵不允许传输数据'],
] as const)('fails with a pump that is %s, and reads it again afterwards', async (link, message) => {
  simulators.pump.next.link = link
  await expect(read(Command.PUMP_DAY_BIG_DOSAGE_RECORD)).rejects.toThrow(message)
  simulators.pump.next.link = 'ok'
  expect(await read(Command.PUMP_DAY_BIG_DOSAGE_RECORD)).toHaveLength(worn.pump.boluses.length)
})

it('gives up a pump that is silent', async () => {
  vi.useFakeTimers()
  simulators.pump.next.link = 'silent'
  const reading = expect(read(Command.PUMP_STATE)).rejects.toThrow('胰岛素泵没有应答')
  await vi.advanceTimersByTimeAsync(16_000)
  await reading
  expect(connections().at(-1)).toBe('disConnect')
})

it('leaves the pump free when the user has gone, and hears no late answer', async () => {
  simulators.pump.next.link = 'silent'
  const leaving = new AbortController()
  const reading = read(Command.PUMP_STATE, leaving.signal)
  await vi.waitFor(() => expect(connections()).toEqual(['getData']))
  leaving.abort()
  await expect(reading).rejects.toThrow('已取消')
  await expect(read(Command.PUMP_STATE, leaving.signal)).rejects.toThrow('已取消')
  expect(connections()).toEqual(['getData', 'disConnect'])
})

it('gives nothing to whoever has logged out while the connection was being closed', async () => {
  const leaving = new AbortController()
  const disConnect = vi.spyOn(vexaPumpPlugin, 'disConnect').mockImplementation(({ success } = {}) => {
    leaving.abort()
    success?.(undefined)
  })
  await expect(read(Command.PUMP_STATE, leaving.signal)).rejects.toThrow('已取消')
  disConnect.mockRestore()
})

it('fails where the phone has no such plug-in', async () => {
  remove()
  remove = providePlugin('Orvo-VexaPump', {})
  await expect(read(Command.PUMP_STATE)).rejects.toThrow()
})
