import { expect, it, vi } from 'vitest'
import { counselorWorkEndpoints } from '@/api/workload'
import { eventually, openApp, servers } from '../../../../testing/app'
import { maskedName } from './doctorDayPoster'

const home = '/pages/index/index/index'
const thanks = '医术精湛 赞传四方'

it.each([
  ['2022-08-18T23:58', false],
  ['2022-08-19T00:01', true],
  ['2022-08-31T23:58', true],
  ['2022-09-01T00:01', false],
])('a counselor whose home tab opens on %s is greeted: %s', async (time, isGreeted) => {
  vi.setSystemTime(new Date(time))
  const app = await openApp(home, { as: 'counselor' })
  if (!isGreeted) {
    await app.sees('我的患者')
    expect(document.querySelector('[aria-label=医师节]')).toBeNull()
    return
  }
  await app.sees(thanks)
  await app.tap('关闭')
  await eventually(() => expect(app.text()).not.toContain(thanks))

  const again = await openApp(home, { as: 'counselor' })
  await again.sees('我的患者')
  expect(again.text()).not.toContain(thanks)
  await again.tap('医师节')
  await again.sees(thanks)
})

it.each([
  ['王秀英', '王**'],
  ['🌸小花', '🌸**'],
  ['', '**'],
])('names "%s" as "%s"', (name, masked) => {
  expect(maskedName(name)).toBe(masked)
})

it('shares no poster without the code that it is about', async () => {
  servers.store.onGet(counselorWorkEndpoints.GetQrCodeProgram, () => ({ ProQRCode: '' }))
  const app = await openApp('/pages/activity/doctor-day/doctor-day', { as: 'counselor' })
  await app.tap('分享到微信,让更多患者加入')
  await eventually(() => expect(app.toasts).toContain('加载失败，请重试'))
})
