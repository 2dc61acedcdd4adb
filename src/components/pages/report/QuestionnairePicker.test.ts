import { expect, it, onTestFinished, vi } from 'vitest'
import { templates } from '../../../../server/followUpReport/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { useListEnds } from '../../../../testing/listEnds'
import { followUpReportEndpoints, type FollowUpTemplate } from '@/api/followUpReport'
import { events } from '@/common/events'

const scrollToEnd = useListEnds()
const boxes = () => [...document.querySelectorAll<HTMLElement>('[role=checkbox]')]
const ticked = () => boxes().flatMap((box, index) => (box.getAttribute('aria-checked') === 'true' ? [index] : []))
const pageSize = 10

/** Adds questionnaires until there are `count`. */
function offer(count: number): void {
  const stored = templates as FollowUpTemplate[]
  const { length } = stored
  onTestFinished(() => void stored.splice(length))
  while (stored.length < count) stored.push({ ...stored[0]!, BBBH: 900 + stored.length, BBMC: `随访${stored.length}` })
}

it('sends what is ticked in the order of the list, also what a return has not loaded again', async () => {
  offer(3 * pageSize)
  const app = await openApp('/pages/chat/chat-report-list/chat-report-list', { as: 'counselor' })
  for (const pages of [1, 2, 3]) {
    await eventually(() => expect(boxes()).toHaveLength(pages * pageSize))
    await scrollToEnd()
  }
  for (const index of [27, 25, 1]) boxes()[index]?.click()
  document.querySelector<HTMLElement>('.report-row__words')?.click()
  await eventually(() => expect(app.screen()).toContain('report-info'))
  await app.tap('返回')
  await eventually(() => expect(boxes()).toHaveLength(2 * pageSize))
  expect(ticked()).toEqual([1])

  let sent: unknown[] = []
  events.once('sendChatReport', ({ msg }) => (sent = msg.map(({ ExtraId }) => ExtraId)))
  await app.tap('发送')
  expect(sent).toEqual([1, 25, 27].map((index) => templates[index]?.BBBH))
})

it('forgets what is ticked when the list is pulled down', async () => {
  await openApp('/pages/chat/chat-report-list/chat-report-list', { as: 'counselor' })
  await eventually(() => expect(boxes().length).toBeGreaterThan(1))
  boxes()[1]?.click()
  await eventually(() => expect(ticked()).toEqual([1]))
  vi.stubGlobal('scrollTop', 0) // the list is at its top, which the test's window cannot tell
  const track = document.querySelector('.questionnaires .van-pull-refresh__track')
  for (const [name, clientY] of [
    ['touchstart', 0],
    ['touchmove', 100],
    ['touchmove', 400],
    ['touchend', 400],
  ] as const)
    track?.dispatchEvent(Object.assign(new Event(name, { cancelable: true }), { touches: [{ clientX: 0, clientY }] }))
  await eventually(() => expect(servers.sentTo(followUpReportEndpoints.GetReportList)).toHaveLength(2))
  await eventually(() => expect(ticked()).toEqual([]))
})
