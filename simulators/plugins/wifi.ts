/*
 * Simulates two plug-ins that bring a glucose meter onto the Wi-Fi. Both follow the same choices:
 * `network` decides what `getWifiName` answers, `link` how `startLink` ends after its wait.
 */
import type { PluginResult } from '@/platform/plugins'
import { failure, pause, Simulator, success } from '../simulator'

export const wifi = new Simulator('血糖仪联网', {
  network: {
    title: '手机的 Wi-Fi',
    options: { home: 'Wolan-Home', none: '没有连接', unknown: '位置服务已关闭，读不到名称' },
  },
  link: { title: '联网结果', options: { ok: '成功', wrongPassword: '密码错误', silent: '血糖仪没有应答' } },
})

for (const name of ['Orvo-SmartLink', 'Orvo-EasyLink']) {
  // Counted for each plug-in, so a new start or a stop silences only an earlier call of the same
  // one.
  let attempt = 0
  wifi.plugin(name, {
    getWifiName: (_, answer) => answer(networks[wifi.next.network]),
    async startLink({ timeOut }: { timeOut: number }, answer) {
      const mine = ++attempt
      const { link } = wifi.next
      // `timeOut` is in seconds: 60 lets a silent meter fail after 60,000 ms.
      await pause(link === 'silent' ? timeOut * 1000 : 6000)
      if (mine === attempt) answer(linkResults[link])
    },
    stopLink(_, answer) {
      attempt++
      answer({ code: 'success', msg: '已停止配网' })
    },
  })
}

const networks = {
  home: success('Wolan-Home'),
  none: failure('没有连接Wi-Fi'),
  unknown: success('<unknown ssid>'), // Android's text for an unknown network
}

const linkResults: Record<'ok' | 'wrongPassword' | 'silent', PluginResult> = {
  ok: { code: 'success', msg: '配网成功' },
  wrongPassword: failure('Wi-Fi密码错误'),
  silent: failure('timeOut'),
}
