/*
 * Runs the switches against a small fake server that can refuse, lose its answers or be out of
 * reach. Most tests first pass a state through `listen`, then tap with `turn`, and compare the
 * state shown with the one the server holds. `sent` counts the requests that turn the state over,
 * which shows whether a tap was sent or settled by reading the state first.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { RequestFailure } from '@/common/failure'
import { setItem } from '@/common/storage'
import { createSwitches } from './switches'

/** A server whose only request turns the state over. It may lose its answers. */
const server = { isOn: false, sent: 0, loses: false, refuses: false, isAway: false }
const of = { id: 7 }
const noAnswer = () => new RequestFailure('unanswered', 'request:fail')

function praises(atOnce = false) {
  return createSwitches<{ id: number }>({
    idOf: ({ id }) => id,
    atOnce,
    async turn() {
      server.sent++
      // A refusal comes before the state changes, a lost answer after it. Only the second leaves
      // the caller unsure.
      if (server.refuses) throw new RequestFailure('refused', '')
      server.isOn = !server.isOn
      if (server.loses) throw noAnswer()
    },
    async look() {
      if (server.isAway) throw noAnswer()
      return { isOn: server.isOn, count: server.isOn ? 5 : 4 }
    },
  })
}

beforeEach(() => {
  Object.assign(server, { isOn: false, sent: 0, loses: false, refuses: false, isAway: false })
  // The stored id is the account under which a state is kept. Tests change it to act as a guest or
  // as another user.
  setItem('quorvel_bbsuserid', '88')
})

it('sends one request for several taps', async () => {
  const all = praises()
  all.listen()(of, { isOn: false, count: 4 })
  // The first call marks the switch as turning before it waits, so the others end at once with
  // undefined. The third passes another object, but its id leads to the same state.
  const turns = await Promise.all([all.turn(of), all.turn(of), all.turn({ id: 7 })])
  expect(turns).toEqual([true, undefined, undefined])
  expect(server.sent).toBe(1)
  expect(all.stateOf(of)).toMatchObject({ isOn: true, count: 5 })
})

it('leaves all as it was after a refusal, also where it showed the new state at once', async () => {
  const all = praises(true)
  all.listen()(of, { isOn: false, count: 4 })
  server.refuses = true
  const turn = all.turn(of)
  // Checked before the answer is awaited: the count has already gone from 4 to 5.
  expect(all.stateOf(of)).toMatchObject({ isOn: true, count: 5 })
  await expect(turn).rejects.toThrow()
  expect(all.stateOf(of)).toMatchObject({ isOn: false, count: 4 })
})

it('reads the state after a lost answer', async () => {
  const all = praises()
  all.listen()(of, { isOn: false, count: 4 })
  server.loses = true
  expect(await all.turn(of)).toBe(true)
  expect(all.stateOf(of)).toMatchObject({ isOn: true, count: 5 })
})

it('does not undo by the next tap what an unanswered one has done', async () => {
  const all = praises()
  all.listen()(of, { isOn: false, count: 4 })
  Object.assign(server, { loses: true, isAway: true })
  // The look that follows the lost answer fails too, so the tap rejects and the old state shows,
  // though the server has switched on.
  await expect(all.turn(of)).rejects.toThrow()
  expect(all.stateOf(of).isOn).toBe(false)

  Object.assign(server, { loses: false, isAway: false })
  // The state is no longer sure, so this tap looks first, finds it on as wanted and sends nothing.
  // `sent` stays 1.
  expect(await all.turn(of)).toBe(true)
  expect(server).toMatchObject({ isOn: true, sent: 1 })
})

it('asks first after a login: a guest was told that nothing is praised', async () => {
  setItem('quorvel_bbsuserid', '')
  const all = praises()
  all.listen()(of, { isOn: false, count: 5 })
  setItem('quorvel_bbsuserid', '88')
  server.isOn = true
  await all.turn(of)
  expect(server).toMatchObject({ isOn: true, sent: 0 })
})

it('asks first when the answer that it has was for the user before', async () => {
  const all = praises()
  // `listen` notes the account at this moment, so the answer below counts for user 88 although 99
  // is logged in when it arrives.
  const hear = all.listen()
  setItem('quorvel_bbsuserid', '99')
  hear(of, { isOn: false, count: 5 })
  server.isOn = true
  await all.turn(of)
  expect(server).toMatchObject({ isOn: true, sent: 0 })
})

it('keeps the number where an answer tells none', () => {
  const all = praises()
  all.listen()(of, { isOn: false, count: 4 })
  all.listen()(of, { isOn: true })
  expect(all.stateOf(of)).toMatchObject({ isOn: true, count: 4 })
})

it('takes no older news than its own', async () => {
  const all = praises()
  const hear = all.listen()
  hear(of, { isOn: false, count: 4 })
  // Moves the clock on, so that the tap is strictly later than `listen`. With equal times the old
  // answer would still be taken.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 5)
  await all.turn(of)
  hear(of, { isOn: false, count: 4 })
  expect(all.stateOf(of).isOn).toBe(true)
})
