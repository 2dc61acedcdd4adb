import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideSimulators, simulators } from '../../../../../simulators'
import { eventually, openApp } from '../../../../../testing/app'
import { meterNumber } from '@/common/ids'
import { logOut } from '@/components/pages/account/logOut'
import { pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { type PluginResult, providePlugin } from '@/platform/plugins'
import { networkType } from '@/platform/system'

vi.mock('@/platform/system', { spy: true })

const route = '/pages/common/config-net/common-config-net/common-config-net'
const password = 'home-2.4G'
let end: () => void

beforeEach(() => {
  end = provideSimulators()
  vi.mocked(networkType).mockResolvedValue('wifi')
  simulators.permission.next.location = 'granted'
})
afterEach(() => {
  end()
  vi.mocked(networkType).mockReset()
})

async function join() {
  const app = await openApp(pageUrl(route, { deviceNumber: meterNumber('K41R000001') }), { as: 'patient' })
  await app.sees('Wolan-Home')
  return app
}

it('joins the meter, remembers the network for this user, and leaves its password out of storage and log', async () => {
  const written = vi.spyOn(console, 'log')
  const app = await join()
  await app.type('请输入网络密码', ` ${password} `)
  await app.tap('是')
  await app.tap('开始配置')
  await app.sees('血糖仪是否发出“滴滴”声？')
  await app.tap('是')
  await eventually(() => expect(app.toasts).toContain('恭喜您,联网成功'))

  const kept = Object.entries(localStorage).flat().join()
  expect([kept.includes('Wolan-Home'), kept.includes(password)]).toEqual([true, false])
  expect(JSON.stringify(written.mock.calls)).not.toContain(password)
  const field = () => document.querySelector<HTMLInputElement>('[placeholder=请输入网络密码]')?.value
  await join()
  await eventually(() => expect(field()).toBe(password))
  logOut()
  await join()
  await pause(50)
  expect(field()).toBe('')
})

it.each([
  ['unknown', false],
  ['cellular', true],
  ['none', true],
] as const)('on a network of the type %s it misses the Wi-Fi: %s', async (type, isMissed) => {
  vi.mocked(networkType).mockResolvedValue(type)
  const app = await openApp(route, { as: 'patient' })
  await eventually(() => expect(networkType).toHaveBeenCalled())
  await pause(50)
  expect(app.text().includes('配网功能需要手机连接Wifi才能正常使用')).toBe(isMissed)
})

it.each([['none'], ['unknown']] as const)(
  'knows the network once the user is back; before, it was %s',
  async (network) => {
    simulators.wifi.next.network = network
    const app = await openApp(route, { as: 'patient' })
    await app.type('请输入网络密码', password)
    await app.tap('是')
    await app.tap('开始配置')
    await app.sees('没有网络名字,请确认手机是否联上WIFI')
    await app.tap('确定')
    simulators.wifi.next.network = 'home'
    for (const state of ['hidden', 'visible'] as const) {
      vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
      document.dispatchEvent(new Event('visibilitychange'))
    }
    await app.sees('Wolan-Home')
  },
)

it('tells why the meter did not join, and asks again whether it shows "on"', async () => {
  simulators.wifi.next.link = 'wrongPassword'
  const app = await join()
  await app.type('请输入网络密码', 'wrong')
  await app.tap('是')
  await app.tap('开始配置')
  await app.sees('Wi-Fi密码错误')
  await app.tap('确定')
  const start = [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === '开始配置')
  expect(start?.disabled).toBe(true)
})

it('does not end a new attempt with what a cancelled one tells late', async () => {
  const attempts: ((result: PluginResult) => void)[] = []
  end()
  const remove = providePlugin('Orvo-SmartLink', {
    getWifiName: (_, answer) => answer({ code: 'success', data: 'Wolan-Home' }),
    startLink: (_, answer) => void attempts.push(answer),
    stopLink: (_, answer) => answer({ code: 'success' }),
  })
  const removeOthers = provideSimulators()
  end = () => [removeOthers, remove].forEach((undo) => undo())

  const app = await join()
  await app.type('请输入网络密码', password)
  for (const road of ['cancelled', 'goes on']) {
    await app.tap('是')
    await app.tap('开始配置')
    await app.sees('正在配网中')
    if (road === 'cancelled') await app.tap('取消')
  }
  attempts[0]?.({ code: 'fail', msg: '已停止' })
  attempts[1]?.({ code: 'success' })
  await app.sees('血糖仪是否发出“滴滴”声？')
  expect(document.body.textContent).not.toContain('已停止')
})
