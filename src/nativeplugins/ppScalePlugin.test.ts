import { expect, it, onTestFinished, vi } from 'vitest'
import { provideSimulators, simulators } from '../../simulators'
import { calls } from '../../simulators/simulator'
import { ppScalePlugin } from './ppScalePlugin'

it('measures somebody of whom nothing is known, and says why it could not', async () => {
  onTestFinished(provideSimulators())
  const log = vi.spyOn(console, 'log').mockImplementation(() => {})
  simulators.scale.next.link = 'lowBattery'
  const fail = vi.fn()
  ppScalePlugin.measureBodyFat({ bleAddress: 'C8', height: undefined, fail })
  await vi.waitFor(() => expect(fail).toHaveBeenCalledWith('体脂秤电量不足'))
  expect(calls.at(-1)?.argumentRecord).toEqual({ bleName: '', bleAddress: 'C8', age: '18', height: '180', sex: '男' })
  expect(log).toHaveBeenCalledWith('{"code":"fail","msg":"体脂秤电量不足"}')
})

it('fails on a phone without the plug-in', () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {})
  const fail = vi.fn()
  ppScalePlugin.isBlueToothOpen({ fail })
  expect([fail.mock.calls, log.mock.calls]).toEqual([[['PpScalePlugin未定义']], [['PpScalePlugin未定义']]])
})
