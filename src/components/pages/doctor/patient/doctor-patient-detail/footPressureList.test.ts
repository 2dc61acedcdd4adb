import { expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../../../testing/app'
import { pageUrl } from '@/platform/navigation'

it('does what the page of the service asks for, and nothing that a stranger does', async () => {
  vi.spyOn(process.stderr, 'write').mockReturnValue(true) // the test browser loads no frames and complains about each
  const { id: BbsuserId, userNumber: UserId, phone } = servers.world.users.sample('patient')
  const route = '/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail'
  const app = await openApp(pageUrl(route, { BbsuserId, UserId, tabIndex: 9 }), { as: 'counselor' })
  const frame = await eventually(() => {
    const found = document.querySelector('iframe')
    if (!found) throw new Error('no frame')
    return found
  })
  expect(frame.src).toMatch(new RegExp(`index\\.html\\?id=${phone}&Type=0&UserID=\\d+&v=0\\.\\d+`))

  const say = (data: object, origin: string) =>
    dispatchEvent(new MessageEvent('message', { data, origin, source: frame.contentWindow }))
  const report = { PageName: 'FootReport.html', ReportID: '700' }
  say({ ...report, Height: '900px' }, 'https://stranger.example')
  say({ ReportID: '700', Height: '480px' }, new URL(frame.src).origin)
  await eventually(() => expect(frame.parentElement?.parentElement?.style.height).toBe('480px'))
  expect(app.screen()).toBe(route.slice(1))

  say(report, new URL(frame.src).origin)
  await eventually(() => expect(app.screen()).toContain('doctor-patient-foot-pressure-report'))
})
