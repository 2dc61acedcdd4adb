import { effectScope, type EffectScope } from 'vue'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { createLocalServers } from '../../server/localServers'
import type { SampleAccountName } from '../../server/world/sampleAccounts'
import { loginOut } from '@/common/loginUtil'
import { getItem, setItem, setToken } from '@/common/storage'
import { getStorage, setStorage, useDataCard } from './indexMixin'

const key = 'main_patientScheme'
const { issueToken, world } = createLocalServers()
const logIn = (name: SampleAccountName) => setToken(issueToken(world.users.sample(name)))

const scopes: EffectScope[] = []
afterEach(() => scopes.splice(0).forEach((scope) => scope.stop()))

/** A card whose requests are answered by hand, the first one as number 0. */
function openCard() {
  const requests: { answer(text: string | undefined): Promise<void>; fail(): Promise<void> }[] = []
  const emit = vi.fn<(event: 'finish', isLoaded: boolean) => void>()
  const load = () =>
    new Promise<string | undefined>((resolve, reject) => {
      const settle = (act: () => void) => async () => {
        act()
        await new Promise((done) => setTimeout(done))
      }
      requests.push({ answer: (text) => settle(() => resolve(text))(), fail: settle(() => reject('拒绝')) })
    })
  const scope = effectScope()
  scopes.push(scope)
  const card = scope.run(() => useDataCard(load, { key, emit }))
  if (!card) throw new Error('no card')
  return {
    card,
    shows: () => [card.data, card.status],
    finishes: () => emit.mock.calls.map(([, isLoaded]) => isLoaded),
    request: (index: number) => requests[index] ?? expect.fail(`request ${index} was not sent`),
  }
}

async function keepFor(name: SampleAccountName, text: string) {
  logIn(name)
  const { card, request } = openCard()
  void card.start()
  await request(0).answer(text)
}

it('shows the kept answer at once, then the new one, and keeps that', async () => {
  await keepFor('patient', 'yesterday')
  vi.setSystemTime(Date.now() + 86_400_000)

  const { card, shows, finishes, request } = openCard()
  expect([...shows(), card.answeredAt]).toEqual(['yesterday', 'idle', Date.now() - 86_400_000])
  void card.start()
  expect(shows()).toEqual(['yesterday', 'loading'])
  await request(0).answer('today')
  expect([...shows(), card.answeredAt]).toEqual(['today', 'ready', Date.now()])
  expect(openCard().card.data).toBe('today')
  expect(finishes()).toEqual([true])
})

it.each([
  ['a refusal', (request: { fail(): Promise<void> }) => request.fail()],
  ['an empty answer', (request: { answer(text: undefined): Promise<void> }) => request.answer(undefined)],
])('keeps what it shows after %s and says that it is not new', async (_, respond) => {
  await keepFor('patient', 'before')
  const { card, shows, finishes, request } = openCard()
  void card.start()
  await respond(request(0))
  expect([shows(), finishes(), openCard().card.data]).toEqual([['before', 'failed'], [false], 'before'])
})

it('drops the answer of an older start, and finishes once for each start', async () => {
  const { card, shows, finishes, request } = openCard()
  void card.start()
  void card.start()
  await request(1).answer('second')
  await request(0).answer('first')
  expect([shows(), finishes(), openCard().card.data]).toEqual([['second', 'ready'], [true, true], 'second'])
})

describe('another person', () => {
  it('never sees the answers of the one before', async () => {
    await keepFor('patient', 'private')
    const { card } = openCard()
    logIn('newUser')
    expect(openCard().card.data).toBeUndefined()
    void card.start()
    expect(card.data).toBeUndefined()
  })

  it('does not get an answer that was asked for before the change of user', async () => {
    logIn('patient')
    const { card, shows, finishes, request } = openCard()
    void card.start()
    logIn('newUser')
    await request(0).answer('private')
    expect([shows(), finishes(), getStorage(key)]).toEqual([[undefined, 'failed'], [true], null])
  })

  it('finds nothing after a logout, not even an answer that comes later', async () => {
    await keepFor('patient', 'private')
    const { card, shows, finishes, request } = openCard()
    void card.start()
    loginOut()
    expect(shows()).toEqual([undefined, 'idle'])
    await request(0).answer('private')
    expect([shows(), finishes(), openCard().card.data]).toEqual([[undefined, 'idle'], [true], undefined])
  })
})

it('reads back what it has kept, and nothing else', () => {
  setStorage(key, { count: 0 })
  expect([getStorage(key), getItem(key)]).toEqual([{ count: 0 }, '{"count":0}'])
  setItem(key, '{"count":')
  expect([getStorage(key), getStorage('main_bbs')]).toEqual([null, null])
})
