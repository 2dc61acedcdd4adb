/*
 * Drives the mounted panel as a user would and checks both ends: what the panel changes or shows,
 * and what a caller of the native plug-ins hears. The simulators are provided before each test and
 * removed after it, so `nativePlugin` finds them here.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { nativePlugin } from '@/platform/plugins'
import { provideSimulators, simulators } from '../index'
import DevicePanel from './DevicePanel.vue'

let remove: () => void
beforeEach(() => (remove = provideSimulators()))
afterEach(() => remove())

/**
 * `tap` needs the exact text of a button. If none has it, nothing is clicked and no error is
 * thrown, so the next expectation is what fails.
 */
const open = (startApp = vi.fn()) => {
  const panel = mount(DevicePanel, { props: { startApp } })
  const tap = (text: string) =>
    panel
      .findAll('button')
      .find((button) => button.text() === text)
      ?.trigger('click')
  return { panel, tap }
}

it('steers every simulator by its choices', async () => {
  const { panel } = open()
  const choices = Object.values(simulators).flatMap((simulator) => Object.keys(simulator.choices))
  expect(panel.findAll('select')).toHaveLength(choices.length)
  await panel.get('[data-title="支付"] select').setValue('cancelled')
  expect(simulators.payment.next.outcome).toBe('cancelled')
})

it('sends what was typed, tells what cannot be sent, and starts the app by it', async () => {
  const heard = vi.fn()
  // Listens as the app does, so that the test sees the message after the push simulator has
  // wrapped it as a click event.
  nativePlugin('Orvo-YouMengPush')?.addPushEventListener?.({}, heard)
  const startApp = vi.fn()
  const { panel, tap } = open(startApp)
  await tap('消息')
  await panel.get('textarea').setValue('{ "push_type": "WEEKREPORT" }')
  await tap('点击通知')
  expect(heard).toHaveBeenCalledWith({
    code: 'success',
    data: JSON.stringify({ event_type: 'click', extra: { push_type: 'WEEKREPORT' } }),
  })
  await tap('用它启动应用')
  expect(startApp).toHaveBeenCalledWith({ push: { push_type: 'WEEKREPORT' } })
  await panel.get('textarea').setValue('{')
  expect(panel.get('[role=alert]').text()).toBe('内容不是有效的 JSON')
})

it('lists the calls of the app without their secrets', async () => {
  const { panel, tap } = open()
  await tap('记录')
  nativePlugin('Orvo-SmartLink')?.startLink?.({ wifiName: 'Home', passWord: 'secret-1', timeOut: 60 }, () => {})
  // The call comes from outside the panel, so the list shows it only after Vue's next update.
  await nextTick()
  expect(panel.text()).toContain('startLink {"wifiName":"Home","passWord":"••••","timeOut":60}')
})
