/*
 * Opens a patient's page and plays the part of the framed service by dispatching window messages,
 * first under a foreign origin and then under the frame's own.
 */
import { expect, it, vi } from 'vitest'
import { eventually, servers } from '../../../../../../testing/app'
import { openPatientPage } from '../../../../../../testing/openPatientPage'

it('does what the page of the service asks for, and nothing that a stranger does', async () => {
  vi.spyOn(process.stderr, 'write').mockReturnValue(true) // the test browser loads no frames and complains about each
  const { phone } = servers.world.users.sample('patient')
  const app = await openPatientPage(9)
  const page = app.screen()
  const frame = await eventually(() => {
    const found = document.querySelector('iframe')
    if (!found) throw new Error('no frame')
    return found
  })
  // Type=0 marks the viewer as a counselor, and the random v keeps each address different.
  expect(frame.src).toMatch(new RegExp(`index\\.html\\?id=${phone}&Type=0&UserID=\\d+&v=0\\.\\d+`))

  const say = (data: object, origin: string) =>
    dispatchEvent(new MessageEvent('message', { data, origin, source: frame.contentWindow }))
  const report = { PageName: 'FootReport.html', ReportID: '700' }
  // Only the origin is wrong here: the source is the real frame and the report is the one that
  // opens below.
  say({ ...report, Height: '900px' }, 'https://stranger.example')
  // Without a PageName the message only sets the height, so the screen has to stay the same.
  say({ ReportID: '700', Height: '480px' }, new URL(frame.src).origin)
  await eventually(() => expect(frame.parentElement?.parentElement?.style.height).toBe('480px'))
  expect(app.screen()).toBe(page)

  say(report, new URL(frame.src).origin)
  await eventually(() => expect(app.screen()).toContain('doctor-patient-foot-pressure-report'))
})
