/*
 * Tests how answers without a `TempId` are matched to sends purely by their order. The queue lives
 * in the module and outlasts a test, so a send left waiting would take an answer meant for the
 * next test.
 */
import { expect, it, vi } from 'vitest'
import { untilAccepted } from './chatAnswers'
import { events } from './events'
import { RequestFailure } from './failure'

const answer = (code: number, msg?: string, data?: number) => events.emit('responseEvent', { code, msg, data })
const gone = () => Promise.resolve()
const outcomeOf = (sending: Promise<void>) =>
  sending.then(
    () => 'accepted',
    ({ kind, text }: RequestFailure) => [kind, text],
  )

it('gives each send the answer to it, and to no message of a chat', async () => {
  const outcomes = [outcomeOf(untilAccepted(gone)), outcomeOf(untilAccepted(gone))]
  // The 7 marks an answer to a chat message, which is passed over. So the 500 goes to the first
  // send, and the last answer, whose 0 counts as no data, to the second.
  answer(0, '', 7)
  answer(500, '对方不存在')
  answer(0, '', 0)
  expect(await Promise.all(outcomes)).toEqual([['refused', '对方不存在'], 'accepted'])
})

it('says that nobody knows when no answer comes, and tells of a late one', async () => {
  vi.useFakeTimers()
  const late = vi.fn()
  const outcome = outcomeOf(untilAccepted(gone, (accepted) => void accepted.then(late)))
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await outcome).toEqual(['unanswered', ''])
  answer(0)
  await vi.waitFor(() => expect(late).toHaveBeenCalled())
})

it.each(['unsent', 'unanswered'] as const)(
  'waits for no answer to what is %s once something else is sent',
  async (kind) => {
    const failed = outcomeOf(untilAccepted(() => Promise.reject(new RequestFailure(kind, 'SignalR  Closed'))))
    expect(await failed).toEqual([kind, ''])
    const next = outcomeOf(untilAccepted(gone))
    // Had the failed send stayed in the queue, it would take this answer and `next` would wait in
    // vain.
    answer(0)
    expect(await next).toBe('accepted')
  },
)
