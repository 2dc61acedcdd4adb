/*
 * Checks that sharing is offered only after the family code has loaded, and that the shared link
 * carries the code's picture.
 */
import { expect, it } from 'vitest'
import { provideSimulators } from '../../../../../simulators'
import { calls } from '../../../../../simulators/simulator'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { glucoseMeterEndpoints } from '@/api/glucoseMeter'

it('shares the family code once it is there', async () => {
  const off = provideSimulators()
  servers.faults.next(glucoseMeterEndpoints.GetMiniProgramQRCode, { offline: true })
  const app = await openApp('/pages/my/setting/share-device/share-device', { as: 'patient' })
  await app.sees('加载失败')
  expect(app.text()).not.toContain('分享到微信')
  await app.tap('重试')
  await app.tap('分享到微信')
  // The recorded calls are searched as text, so the test depends on the link and not on the field
  // that holds it.
  await eventually(() =>
    expect(JSON.stringify(calls)).toMatch(/family\.html\?qrcode=[^"]*mini_program_code\.png&f=app"/),
  )
  off()
})
