import { effectScope, reactive } from 'vue'
import { describe, expect, it, vi } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { testNow } from '../../testing/setup'
import { RequestFailure } from '@/common/failure'
import { setToken } from '@/common/storage'
import { notices } from '@/platform/dialogs'
import { useDraft } from './useDraft'
import { type NewRecord, useRecordChanges } from './useRecordChanges'

type Fault = 'lost before' | 'lost after' | 'refused'
interface Entry {
  value: string
  remark?: string
}

/** A server that keeps what it is sent, tells records apart by their value alone, and whose next answers go wrong. */
function startServer() {
  const stored: (Entry & { id: number })[] = []
  const faults: (Fault | undefined)[] = []
  let ids = 0

  async function request(act: () => void): Promise<void> {
    const fault = faults.shift()
    if (fault === 'refused') throw new RequestFailure('refused', '')
    if (fault !== 'lost before') act()
    if (fault) throw new RequestFailure('unanswered', '')
  }
  const take = (id: number) => request(() => stored.splice(stored.findIndex((one) => one.id === id) >>> 0, 1))
  const record: NewRecord<Entry, Entry & { id: number }> = {
    send: (entry) => request(() => stored.push({ ...entry, id: ++ids })),
    async find({ value }) {
      await request(() => {})
      return stored.filter((one) => one.value === value)
    },
    idOf: ({ id }) => id,
    withdraw: ({ id }) => take(id),
  }
  return {
    record,
    stored,
    take,
    texts: () => stored.map(({ value, remark = '' }) => value + remark),
    next: (...given: (Fault | undefined)[]) => faults.push(...given),
  }
}

const wentWell = (request: Promise<unknown>): Promise<boolean> =>
  request.then(
    () => true,
    () => false,
  )

/** `value` may end in a remark: "8.2 before lunch". */
function openScreen({ server = startServer(), isSingle = false, hasDraft = false } = {}) {
  const lookAgain = vi.fn()
  const screen = effectScope()
  const record = { ...server.record, isSingle }
  const opened = screen.run(() => {
    const form = reactive({ text: '' })
    const draft = hasDraft ? useDraft('reading', form) : undefined
    return { form, draft, changes: useRecordChanges(lookAgain, draft) }
  })
  if (!opened) throw new Error('no screen')
  const { form, draft, changes } = opened
  return {
    ...server,
    lookAgain,
    form,
    close: () => screen.stop(),
    lookBack: () => changes.lookBack(record),
    findEarlier: () => wentWell(changes.findEarlier(record, () => {})),
    async enter(text: string): Promise<boolean> {
      form.text = text
      const [value = '', remark] = text.split(/(?= )/)
      const isSaved = await wentWell(changes.enter({ value, remark }, record))
      if (isSaved) draft?.discard()
      return isSaved
    },
    remove(id: number) {
      const isThere = () => server.stored.some((one) => one.id === id)
      return wentWell(
        changes.remove(
          () => (isThere() ? server.take(id) : Promise.reject(new RequestFailure('refused', ''))),
          async () => isThere(),
        ),
      )
    },
  }
}

it.each<[string, (Fault | undefined)[], string[], string[]]>([
  ['taken, its answer lost', ['lost after'], ['8.2', '8.2'], ['8.2']],
  ['not taken', ['lost before'], ['8.2', '8.2'], ['8.2']],
  ['taken, then corrected', ['lost after'], ['8.2', '5.2'], ['5.2']],
  ['not taken, then corrected', ['lost before'], ['8.2', '5.2'], ['5.2']],
  ['refused, then corrected', ['refused'], ['8.2', '5.2'], ['5.2']],
  ['taken and corrected without a network to look', ['lost after', 'lost before'], ['8.2', '5.2', '5.2'], ['5.2']],
  ['taken and corrected twice', ['lost after', undefined, 'lost after'], ['8.2', '5.2', '5.6'], ['5.6']],
  ['taken, its correction refused', ['lost after', undefined, 'refused'], ['8.2', '52', '8.2'], ['8.2']],
  ['not withdrawn at once', ['lost after', undefined, undefined, 'lost before'], ['8.2', '5.2', '5.2'], ['5.2']],
  ['withdrawn unheard', ['lost after', undefined, undefined, 'lost after'], ['8.2', '5.2', '5.2'], ['5.2']],
  ['corrected in its remark alone', ['lost after', undefined, 'lost before'], ['8.2', '8.2 !', '8.2 !'], ['8.2 !']],
])('an entry that was %s stands there once, as it was last', async (_, faults, entries, result) => {
  const screen = openScreen()
  screen.next(...faults)
  for (const [index, value] of entries.entries()) expect(await screen.enter(value)).toBe(index === entries.length - 1)
  expect(screen.texts()).toEqual(result)
  screen.close()
  expect(screen.lookAgain).not.toHaveBeenCalled()
})

it.each([
  ['a reading stays until the corrected one stands', false, ['8.2']],
  ['a binding goes first: a server knows one alone', true, []],
])('%s', async (_, isSingle, result) => {
  const screen = openScreen({ isSingle })
  screen.next('lost after', undefined, ...(isSingle ? [undefined, undefined] : []), 'refused')
  expect([await screen.enter('8.2'), await screen.enter('5.2'), screen.texts()]).toEqual([false, false, result])
  screen.close()
  expect(screen.lookAgain).toHaveBeenCalledTimes(1)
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

describe('a draft whose sending was unsure', () => {
  async function reopen(...faults: (Fault | undefined)[]) {
    const server = startServer()
    server.next(...faults)
    const first = openScreen({ server, hasDraft: true })
    expect(await first.enter('8.2')).toBe(false)
    first.close()
    return openScreen({ server, hasDraft: true })
  }

  it('is over when the server turns out to have it', async () => {
    const screen = await reopen('lost after')
    expect(screen.form.text).toBe('8.2')
    await screen.lookBack()
    expect([screen.form.text, notices.toast]).toEqual(['', '上次填写的内容已保存'])
    await screen.enter('5.2')
    expect(screen.texts()).toEqual(['8.2', '5.2'])
  })

  it('is looked for again by a form that has to know of it, and has got no answer', async () => {
    const screen = await reopen('lost after', 'lost before')
    expect([await screen.findEarlier(), screen.form.text]).toEqual([false, '8.2'])
    expect([await screen.findEarlier(), screen.form.text]).toEqual([true, ''])
  })

  it('is left to the user who saves it while it is still looked for', async () => {
    const screen = await reopen('lost after')
    const lookingBack = screen.lookBack()
    expect(await screen.enter('8.2')).toBe(true)
    await lookingBack
    expect([screen.form.text, screen.texts()]).toEqual(['8.2', ['8.2']])
  })

  it('takes with it what it had corrected before', async () => {
    const server = startServer()
    server.next('lost after', undefined, undefined, 'lost before')
    const first = openScreen({ server, hasDraft: true })
    expect([await first.enter('8.2'), await first.enter('5.2'), first.texts()]).toEqual([false, false, ['8.2', '5.2']])
    first.close()
    const screen = openScreen({ server, hasDraft: true })
    await screen.lookBack()
    expect([screen.texts(), screen.form.text]).toEqual([['5.2'], ''])
  })

  it.each([
    ['stored once', 'lost after', '8.2', ['8.2']],
    ['stored where the server has not got it', 'lost before', '8.2', ['8.2']],
    ['never withdrawn: the user may rely on it by now', 'lost after', '5.2', ['8.2', '5.2']],
  ] as const)('is %s', async (_, fault, text, result) => {
    const screen = await reopen(fault, 'lost before')
    await screen.lookBack()
    expect(screen.form.text).toBe('8.2')
    expect([await screen.enter(text), screen.texts()]).toEqual([true, result])
    expect(openScreen({ hasDraft: true }).form.text).toBe('')
  })
})

it('counts as deleted what has gone, and only that', async () => {
  const screen = openScreen()
  screen.stored.push({ id: 1, value: 'a' }, { id: 2, value: 'b' })
  screen.next('lost after')
  expect([await screen.remove(1), await screen.remove(1), screen.texts()]).toEqual([false, true, ['b']])
  expect(await screen.remove(3)).toBe(true) // deleted elsewhere
  screen.next('refused')
  expect([await screen.remove(2), screen.texts()]).toEqual([false, ['b']])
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
