import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { followUpReportEndpoints } from '@/api/followUpReport'

it('keeps what is ticked for a counselor who has read a questionnaire meanwhile', async () => {
  const app = await openApp('/pages/chat/chat-report-list/chat-report-list', { as: 'counselor' })
  const boxes = () => [...document.querySelectorAll<HTMLElement>('[role=checkbox]')]
  const ticked = () => boxes().map((box) => box.getAttribute('aria-checked') === 'true')
  await eventually(() => expect(ticked().length).toBeGreaterThan(1))
  const asked = () => servers.sentTo(followUpReportEndpoints.GetReportList).length
  const before = asked()
  boxes()[1]?.click()
  document.querySelector<HTMLElement>('.report-row__words')?.click()
  await eventually(() => expect(app.screen()).toContain('report-info'))
  await app.tap('返回')
  await eventually(() => expect(asked()).toBeGreaterThan(before))
  await eventually(() => expect(document.querySelector('[role=feed]')?.getAttribute('aria-busy')).toBe('false'))
  expect(ticked().slice(0, 2)).toEqual([false, true])
})
