import { effectScope } from 'vue'
import { expect, it, vi } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { testNow } from '../../testing/setup'
import { RequestFailure } from '@/common/failure'
import { setToken } from '@/common/storage'
import { type NewRecord, useRecordChanges } from './useRecordChanges'

type Fault = 'lost before' | 'lost after' | 'refused'

/** A server that keeps what it is sent, and whose next answers go wrong. */
function openScreen() {
  const stored: string[] = []
  const faults: (Fault | undefined)[] = []
  const lookAgain = vi.fn()

  async function request(act: () => void): Promise<void> {
    const fault = faults.shift()
    if (fault === 'refused') throw new RequestFailure('refused', '')
    if (fault !== 'lost before') act()
    if (fault) throw new RequestFailure('unanswered', '')
  }
  const take = (text: string) => request(() => stored.splice(stored.indexOf(text), 1))
  const record: NewRecord<{ value: string }, string> = {
    send: ({ value }) => request(() => stored.push(value)),
    find: async ({ value }) => {
      await request(() => {})
      return stored.find((text) => text === value)
    },
    withdraw: take,
  }

  const screen = effectScope()
  const changes = screen.run(() => useRecordChanges(lookAgain))
  if (!changes) throw new Error('no screen')
  return {
    stored,
    lookAgain,
    close: () => screen.stop(),
    next: (...given: (Fault | undefined)[]) => faults.push(...given),
    /** Whether it went well. */
    enter: (value: string) =>
      changes.enter({ value }, record).then(
        () => true,
        () => false,
      ),
    remove: (text: string) =>
      changes
        .remove(
          () => (stored.includes(text) ? take(text) : Promise.reject(new RequestFailure('refused', ''))),
          async () => stored.includes(text),
        )
        .then(
          () => true,
          () => false,
        ),
  }
}

it.each<[string, (Fault | undefined)[], string[], string[]]>([
  ['taken, its answer lost', ['lost after'], ['8.2', '8.2'], ['8.2']],
  ['not taken', ['lost before'], ['8.2', '8.2'], ['8.2']],
  ['taken, then corrected', ['lost after'], ['8.2', '5.2'], ['5.2']],
  ['not taken, then corrected', ['lost before'], ['8.2', '5.2'], ['5.2']],
  ['refused, then corrected', ['refused'], ['8.2', '5.2'], ['5.2']],
  ['taken and corrected without a network to look', ['lost after', 'lost before'], ['8.2', '5.2', '5.2'], ['5.2']],
  ['taken and corrected twice', ['lost after', undefined, undefined, 'lost after'], ['8.2', '5.2', '5.6'], ['5.6']],
])('an entry that was %s stands there once, as it was last', async (_, faults, entries, result) => {
  const screen = openScreen()
  screen.next(...faults)
  for (const [index, value] of entries.entries()) expect(await screen.enter(value)).toBe(index === entries.length - 1)
  expect(screen.stored).toEqual(result)
  screen.close()
  expect(screen.lookAgain).not.toHaveBeenCalled()
})

it('looks again when the screen closes before the answer, and when none comes after that', async () => {
  const screen = openScreen()
  screen.next('lost after')
  const entered = screen.enter('8.2')
  screen.close()
  expect(screen.lookAgain).toHaveBeenCalledTimes(1)
  await entered
  expect(screen.lookAgain).toHaveBeenCalledTimes(2)
})

it('looks again when an entry was withdrawn and the corrected one refused', async () => {
  const screen = openScreen()
  screen.next('lost after', undefined, undefined, 'refused')
  expect([await screen.enter('8.2'), await screen.enter('5.2'), screen.stored]).toEqual([false, false, []])
  screen.close()
  expect(screen.lookAgain).toHaveBeenCalledTimes(1)
})

it('counts as deleted what has gone, and only that', async () => {
  const screen = openScreen()
  screen.stored.push('a', 'b')
  screen.next('lost after')
  expect([await screen.remove('a'), await screen.remove('a'), screen.stored]).toEqual([false, true, ['b']])
  expect(await screen.remove('deleted elsewhere')).toBe(true)
  screen.next('refused')
  expect([await screen.remove('b'), screen.stored]).toEqual([false, ['b']])
})

it.each(['8.2', '5.2'])(
  'keeps nothing under the name of who logs in while it looks for a lost entry (%s)',
  async (value) => {
    const logIn = (bbsuserid: string) => setToken(signToken({ bbsuserid }, testNow))
    logIn('1')
    const screen = openScreen()
    screen.next('lost before')
    await screen.enter('8.2')
    const entered = screen.enter(value)
    logIn('2')
    expect([await entered, screen.stored]).toEqual([false, []])
  },
)
