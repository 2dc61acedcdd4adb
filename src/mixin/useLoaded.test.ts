import { afterEach, describe, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope, nextTick, ref } from 'vue'
import { createLocalServers } from '../../server/core/localServers'
import type { SampleAccountName } from '../../server/world/sampleAccounts'
import { events } from '@/common/events'
import { loginOut } from '@/common/loginUtil'
import { emptyToken, setToken } from '@/common/storage'
import { pause } from '@/platform/pause'
import { getStorage } from './indexMixin'
import { type Loaded, useLoaded } from './useLoaded'

const key = 'main_patientScheme'
const { issueToken, world } = createLocalServers()
const logIn = (name: SampleAccountName) => setToken(issueToken(world.users.sample(name)))

const scopes: EffectScope[] = []
afterEach(() => scopes.splice(0).forEach((scope) => scope.stop()))

type Answer = string | null | undefined

/** Requests that are answered by hand, the first one as number 0. */
function byHand() {
  const asked: { of: unknown[]; answer(text: Answer): Promise<void>; fail(): Promise<void> }[] = []
  const load = (...of: unknown[]) =>
    new Promise<Answer>((resolve, reject) => {
      const settle = async (act: () => void) => {
        act()
        await new Promise((done) => setTimeout(done))
      }
      asked.push({ of, answer: (text) => settle(() => resolve(text)), fail: () => settle(() => reject('拒绝')) })
    })
  const request = (index: number) => asked[index] ?? expect.fail(`request ${index} was not sent`)
  return { load, asked, request }
}

/** What a component takes in; it closes with `scope.stop()`. */
function open(take: () => Loaded<Answer>) {
  const scope = effectScope()
  scopes.push(scope)
  const loaded = scope.run(take) as Loaded<Answer>
  return { loaded, scope, shows: () => [loaded.data, loaded.face, loaded.status] }
}

/** It loads when it is told to; `ends` has how each time went, once it has ended. */
function openCard() {
  const requests = byHand()
  const card = open(() => useLoaded(requests.load, { key, auto: false }))
  const ends: boolean[] = []
  const load = () => void card.loaded.reload().then((isLoaded) => ends.push(isLoaded))
  return { ...requests, ...card, load, ends }
}

async function keepFor(name: SampleAccountName, text: string) {
  logIn(name)
  const { load, request } = openCard()
  load()
  await request(0).answer(text)
}

describe('a screen', () => {
  it('loads at once and shows what there is, nothing, or a failure', async () => {
    const { load, request } = byHand()
    const { loaded, shows } = open(() => useLoaded(load))
    expect(shows()).toEqual([undefined, 'loading', 'loading'])
    await request(0).fail()
    expect(shows()).toEqual([undefined, 'failed', 'failed'])
    void loaded.reload()
    await request(1).answer(null)
    expect(shows()).toEqual([null, 'empty', 'ready'])
    void loaded.reload()
    await request(2).answer('text')
    expect([...shows(), loaded.isCurrent]).toEqual(['text', 'ready', 'ready', true])
  })

  it('keeps what it shows when a reload fails', async () => {
    const { load, request } = byHand()
    const { loaded, shows } = open(() => useLoaded(load))
    await request(0).answer('before')
    void loaded.reload()
    await request(1).fail()
    expect([...shows(), loaded.isCurrent]).toEqual(['before', 'ready', 'failed', false])
  })

  it('never shows one patient what belongs to another', async () => {
    const patient = ref<string>()
    const { load, asked, request } = byHand()
    const { shows } = open(() => useLoaded(load, { of: () => patient.value }))
    expect([shows(), asked]).toEqual([[undefined, 'loading', 'idle'], []])
    patient.value = 'A'
    await nextTick()
    await request(0).answer('of A')
    expect([request(0).of, shows()]).toEqual([['A'], ['of A', 'ready', 'ready']])
    patient.value = 'B'
    await nextTick()
    expect(shows()).toEqual([undefined, 'loading', 'loading'])
    patient.value = 'C'
    await nextTick()
    await request(2).answer('of C')
    await request(1).answer('of B')
    expect(shows()).toEqual(['of C', 'ready', 'ready'])
  })

  it('asks once more after a change that the answer under way may not know', async () => {
    const { load, request } = byHand()
    const { loaded, shows } = open(() => useLoaded(load))
    loaded.outdate()
    await request(0).answer('before')
    expect(shows()).toEqual([undefined, 'loading', 'loading'])
    await request(1).answer('after')
    expect([loaded.data, loaded.isCurrent]).toEqual(['after', true])
  })

  it('asks again as the user when a guest logs in meanwhile', async () => {
    setToken(emptyToken)
    const { load, request } = byHand()
    const { shows } = open(() => useLoaded(load))
    logIn('patient')
    await request(0).answer('for a guest')
    await request(1).answer('for the patient')
    expect(shows()).toEqual(['for the patient', 'ready', 'ready'])
  })
})

describe('a card', () => {
  it('shows the kept answer at once, then the new one, and keeps that', async () => {
    await keepFor('patient', 'yesterday')
    vi.setSystemTime(Date.now() + 86_400_000)

    const { loaded, load, shows, ends, request } = openCard()
    expect([...shows(), loaded.answeredAt]).toEqual(['yesterday', 'ready', 'idle', Date.now() - 86_400_000])
    load()
    expect([...shows(), loaded.isCurrent]).toEqual(['yesterday', 'ready', 'loading', false])
    await request(0).answer('today')
    expect([...shows(), loaded.answeredAt]).toEqual(['today', 'ready', 'ready', Date.now()])
    expect(openCard().loaded.data).toBe('today')
    expect(ends).toEqual([true])
  })

  it.each([
    ['a refusal', (request: { fail(): Promise<void> }) => request.fail()],
    ['an answer without data', (request: { answer(text: undefined): Promise<void> }) => request.answer(undefined)],
  ])('keeps its copy after %s and has finished', async (_, respond) => {
    await keepFor('patient', 'before')
    const { loaded, load, ends, request } = openCard()
    load()
    await respond(request(0))
    expect([loaded.data, ends, openCard().loaded.data]).toEqual(['before', [false], 'before'])
  })

  it('has ended when the latest try has', async () => {
    const { loaded, load, ends, request } = openCard()
    load()
    load()
    await request(0).answer('first')
    expect([loaded.data, ends]).toEqual([undefined, []])
    await request(1).answer('second')
    expect([loaded.data, ends]).toEqual(['second', [true, true]])
  })

  it('keeps what it knew of the latest patient, and of no other', async () => {
    const { load, request } = byHand()
    const patient = ref('1')
    const { loaded, shows } = open(() => useLoaded(load, { key, of: () => patient.value }))
    await request(0).answer('of 1')
    patient.value = '2'
    await nextTick()
    expect(shows()).toEqual([undefined, 'loading', 'loading'])
    await request(1).fail()
    patient.value = '1'
    await nextTick()
    expect(loaded.data).toBe('of 1')
  })

  it('loads nothing before it is told to, and keeps nothing once it has closed', async () => {
    const { scope, asked, load, request } = openCard()
    expect(asked).toEqual([])
    load()
    scope.stop()
    await request(0).answer('late')
    expect(openCard().loaded.data).toBeUndefined()
  })
})

describe('another person', () => {
  it('never sees the answers of the one before', async () => {
    await keepFor('patient', 'private')
    const { loaded, load } = openCard()
    logIn('newUser')
    expect(openCard().loaded.data).toBeUndefined()
    load()
    expect(loaded.data).toBeUndefined()
  })

  it('does not get an answer that was asked for before the change of user', async () => {
    logIn('patient')
    const { load, shows, ends, request } = openCard()
    load()
    logIn('newUser')
    await request(0).answer('private')
    expect([shows(), ends, getStorage(key)]).toEqual([[undefined, 'failed', 'failed'], [false], null])
  })

  it('finds nothing after a logout, not even an answer that comes later', async () => {
    await keepFor('patient', 'private')
    const { loaded, load, ends, request } = openCard()
    load()
    loginOut()
    expect([loaded.data, loaded.status]).toEqual([undefined, 'failed'])
    await request(0).answer('private')
    expect([loaded.data, ends, openCard().loaded.data]).toEqual([undefined, [false], undefined])
  })

  it.each([
    ['patient', 'typed'],
    ['newUser', 'of somebody else'],
  ] as const)('after a login that has ended finds %s the form with what was %s', async (next, name) => {
    logIn('patient')
    const load = vi.fn(async () => ({ name: 'of somebody else' }))
    const scope = effectScope()
    scopes.push(scope)
    const form = scope.run(() => useLoaded(load, { editable: true })) as Loaded<{ name: string }>
    await pause()
    if (form.data) form.data.name = 'typed'
    loginOut()
    expect(form.data).toBeUndefined()
    logIn(next)
    events.emit('refreshIndexPage', {})
    await pause()
    expect(form.data).toEqual({ name })
  })

  it('asks once more for what was on its way to a form when the login ended', async () => {
    logIn('patient')
    const { load, request } = byHand()
    const { loaded, shows } = open(() => useLoaded(load, { editable: true }))
    await request(0).answer('before the change')
    void loaded.reload()
    loginOut()
    await request(1).answer('dropped')
    logIn('patient')
    events.emit('refreshIndexPage', {})
    await pause()
    await request(2).answer('changed')
    expect(shows()).toEqual(['changed', 'ready', 'ready'])
  })
})
