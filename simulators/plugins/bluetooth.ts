import type { PluginResult } from '@/platform/plugins'
import { ask, failure, Simulator, success } from '../simulator'

/** The phone's Bluetooth, which both the pump and the scale use. */
export const bluetooth = new Simulator('蓝牙', {
  state: { title: '手机蓝牙', options: { on: '已打开', off: '已关闭' } },
  switchOn: { title: '打开手机蓝牙', options: { ...ask, allowed: '允许', refused: '拒绝' } },
})

type Answer = (result: PluginResult) => void

/** The two calls that every Bluetooth plug-in has. */
export const bluetoothMethods = {
  isBlueToothOpen: (_: object, answer: Answer) =>
    answer(bluetooth.next.state === 'on' ? success(true) : failure('蓝牙未打开')),
  async enableBlueTooth(_: object, answer: Answer) {
    if ((await bluetooth.decide('switchOn', ['“沃岚糖小帆”想打开蓝牙'])) === 'refused')
      return answer(failure('用户拒绝打开蓝牙'))
    bluetooth.next.state = 'on'
    answer(success(true))
  },
}
