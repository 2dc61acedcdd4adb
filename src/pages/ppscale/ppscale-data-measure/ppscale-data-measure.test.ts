import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { bodyFatEndpoints } from '@/api/bodyFat'
import { events } from '@/common/events'
import { openPage } from '@/platform/navigation'

it('shows a measurement, saves it once it is finished and leaves with the screen below', async () => {
  const app = await openApp('/pages/ppscale/ppscale-use/ppscale-use', { as: 'patient' })
  void openPage('/pages/ppscale/ppscale-data-measure/ppscale-data-measure')
  await app.sees('测量中...')
  events.emit('MEASUREBODYFAT_EVENT', { type: 'processData', data: { weightStr: '41.20' } })
  await app.sees('41.20')
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toEqual(['正在测量中']))

  const userModel = { age: 30 }
  events.emit('MEASUREBODYFAT_EVENT', {
    type: 'lockData',
    data: { weightStr: '65.35', ppWeightKg: 65.35, ppBMI: 22.456, userModel },
  })
  for (const shown of ['65.35', '22.5', '114~152']) await app.sees(shown)
  await app.tap('保存')
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
  expect(servers.sentTo(bodyFatEndpoints.syncData)).toMatchObject([
    { time: expect.stringMatching(/^2024-03-05 10:00:/), ppWeightKg: 65.35, ppBMI: '22.5' },
  ])
})
