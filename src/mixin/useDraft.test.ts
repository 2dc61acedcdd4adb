import { mount } from '@vue/test-utils'
import { type Component, defineComponent, effectScope, h, nextTick, reactive, ref, shallowRef } from 'vue'
import { expect, it, vi } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { testNow } from '../../testing/setup'
import { loginOut } from '@/common/loginUtil'
import { getAccount, setToken, setUserItem } from '@/common/storage'
import SafePart from '@/components/common/SafePart.vue'
import { pages } from '@/pages'
import { restoreStack } from '@/platform/navigation'
import { setUpScreens } from '@/platform/screens'
import ScreenHost from '@/platform/window/ScreenHost.vue'
import { originOf } from './formOrigin'
import { setRules } from './mergeForm'
import { removeOldDrafts, useDraft } from './useDraft'

const logIn = (bbsuserid: string) => setToken(signToken({ bbsuserid }, testNow))

/** A form on a screen of its own; `end` is the end of the screen, or of the app. */
function openForm(name = 'report') {
  const screen = effectScope()
  const form = reactive({ advice: '', photos: [] as string[], sentAt: new Date().toISOString() })
  const draft = screen.run(() => useDraft(name, form)) ?? expect.fail()
  return { form, ...draft, end: () => screen.stop() }
}

it('finds again what was typed until it is saved, and nothing but that', () => {
  logIn('1')
  const first = openForm()
  first.form.advice = '少量多餐'
  first.form.photos.push('data:,a')
  first.end()

  vi.setSystemTime(testNow.getTime() + 3_600_000)
  const second = openForm()
  expect(second.form).toEqual({ advice: '少量多餐', photos: ['data:,a'], sentAt: new Date().toISOString() })
  expect(openForm('report of another patient').form.advice).toBe('')
  second.discard()
  second.end()
  expect(openForm().form.advice).toBe('')
})

it('goes on as that of the user as whom a guest has logged in', () => {
  loginOut()
  const { form, end } = openForm()
  form.advice = '少量'
  end()
  const again = openForm()
  logIn('1')
  again.form.advice = '少量多餐'
  again.end()
  expect(openForm().form.advice).toBe('少量多餐')
  loginOut()
  expect(openForm().form.advice).toBe('')
})

it('says that something was found again, and takes it back', () => {
  const first = openForm()
  expect(first.isRestored.value).toBe(false)
  first.form.advice = '少量多餐'
  first.end()
  const second = openForm()
  expect(second.isRestored.value).toBe(true)
  second.undo()
  expect([second.form.advice, second.isRestored.value]).toEqual(['', false])
  second.form.photos.push('data:,a')
  expect(originOf(second.form).base.photos).toEqual([]) // what they write now is a change again
  second.form.photos.pop()
  second.end()
  expect(openForm().isRestored.value).toBe(false)
})

it('survives the end of the app a moment after the last letter', async () => {
  vi.useFakeTimers()
  const { form } = openForm()
  form.advice = '少量'
  await vi.advanceTimersByTimeAsync(300)
  form.advice = '少量多餐'
  await vi.advanceTimersByTimeAsync(300)
  expect(openForm().form.advice).toBe('少量多餐')
})

it('is not kept for another account, for longer than a day or beyond the logout', () => {
  const type = (advice = '少量多餐') => {
    const { form, end } = openForm()
    form.advice = advice
    return end
  }
  logIn('1')
  type()()
  logIn('2')
  expect(openForm().form.advice).toBe('')
  logIn('1')
  vi.setSystemTime(testNow.getTime() + 23 * 3_600_000)
  openForm().end() // looking at it makes it no younger
  expect(openForm().form.advice).toBe('少量多餐')
  for (const hours of [25, -25]) {
    vi.setSystemTime(testNow.getTime() + hours * 3_600_000) // the phone's clock may have been ahead
    expect(openForm().form.advice).toBe('')
  }

  type()()
  const closeLate = type('少量多餐，戒酒')
  loginOut()
  closeLate()
  expect(JSON.stringify({ ...localStorage })).not.toContain('少量多餐')
})

it('is removed after a day, also if its form never opens again', () => {
  const write = (name: string, advice: string) => {
    const { form, end } = openForm(name)
    form.advice = advice
    end()
  }
  logIn('1')
  write('old', '少量多餐')
  vi.setSystemTime(testNow.getTime() + 25 * 3_600_000)
  write('new', '戒酒')
  removeOldDrafts()
  expect(JSON.stringify({ ...localStorage })).not.toContain('少量多餐')
  expect(openForm('new').form.advice).toBe('戒酒')
})

it('leaves in a section what is newer there', () => {
  const open = (body: object) => {
    const form = reactive({ body: body as Record<string, string>, drugs: ['a'] })
    const screen = effectScope()
    screen.run(() => useDraft('sections', form))
    return { form, close: () => screen.stop() }
  }
  const first = open({ height: '170', weight: '72' })
  first.form.body.height = '171'
  first.form.drugs.pop()
  first.close()
  expect(open({ height: '170', weight: '74' }).form).toEqual({ body: { height: '171', weight: '74' }, drugs: [] })
})

it.each([
  ['as they are now', { 1: 8, 2: 6, 3: 4, 5: 10 }, { 1: 8, 2: 7, 4: 5, 5: 10 }],
  ['as they are now, though a changed one is gone there', { 1: 8, 3: 4 }, { 1: 8, 2: 7, 4: 5 }],
])('keeps of a list of records what was changed, and the others %s', (_, now, shown) => {
  const open = (units: object) => {
    const form = reactive({ drugs: Object.entries(units).map(([id, dose]) => ({ id, dose: dose as number })) })
    const screen = effectScope()
    screen.run(() => useDraft('drugs', form))
    return { form, close: () => screen.stop() }
  }
  logIn('1')
  const first = open({ 1: 12, 2: 6, 3: 4 })
  first.form.drugs.splice(1, 2, { id: '2', dose: 7 }, { id: '4', dose: 5 })
  first.close()
  const { drugs } = open(now).form
  expect(Object.fromEntries(drugs.map(({ id, dose }) => [id, dose]))).toEqual(shown)
})

it('shows what is stored now of what the user has not changed, however often they write on', () => {
  const open = (dose: number) => {
    const form = reactive({ drugs: [{ id: 1, dose, remark: '' }], advice: '' })
    const screen = effectScope()
    const draft = screen.run(() => useDraft('remark', form))
    const close = (change: object) => {
      Object.assign(form.drugs[0] ?? {}, change)
      screen.stop()
    }
    return { drug: form.drugs[0], isRestored: draft?.isRestored.value, close }
  }
  logIn('1')
  open(12).close({ remark: '轮换' })
  open(10).close({ remark: '轮换注射部位' })
  const third = open(6)
  expect(third.drug).toEqual({ id: 1, dose: 6, remark: '轮换注射部位' })
  third.close({ dose: 8, remark: '' })
  open(4).close({ dose: 6 }) // as it was before they changed it, but not as it is now
  const fifth = open(4)
  expect(fifth).toMatchObject({ drug: { dose: 6 }, isRestored: true })
  fifth.close({ dose: 4 })
  expect(open(3)).toMatchObject({ drug: { dose: 3 }, isRestored: false })
})

it('asks about values that belong together where the user has changed one, and others another', () => {
  const open = (stored: { high: number; low: number }) => {
    const form = reactive(stored)
    setRules(form, { wholes: ({ high, low }) => ({ pressure: `${high}/${low}` }) })
    const screen = effectScope()
    screen.run(() => useDraft('pressure', form))
    return { form, close: () => screen.stop() }
  }
  const first = open({ high: 150, low: 90 })
  first.form.high = 130
  first.close()
  const { form } = open({ high: 150, low: 80 })
  expect(form).toEqual({ high: 130, low: 80 })
  expect(originOf(form).unconfirmed).toEqual({ pressure: {} })
})

it('asks again about a result that was refused, also in a draft of an earlier version', () => {
  logIn('1')
  const [before, refused] = [{ high: 150, low: 80 }, '130/80']
  const draft = { changedAt: Date.now(), fields: { high: 130 }, before, unconfirmed: { pressure: refused } }
  setUserItem(`draft ${getAccount()} pressure`, draft)
  const form = reactive({ ...before })
  setRules(form, { wholes: ({ high, low }) => ({ pressure: `${high}/${low}` }) })
  effectScope().run(() => useDraft('pressure', form))
  expect(originOf(form).unconfirmed).toEqual({ pressure: { refused } })
})

it('keeps only what the server turns out not to have', () => {
  const open = (stored: { glucose: number; weight: number }) => {
    const form = reactive({ values: stored })
    const screen = effectScope()
    screen.run(() => useDraft('values', form))
    return { values: form.values, base: originOf(form).base.values, close: () => screen.stop() }
  }
  logIn('1')
  const first = open({ glucose: 6, weight: 60 })
  Object.assign(first.values, { glucose: 8, weight: 70 })
  first.close()
  const second = open({ glucose: 8, weight: 60 })
  expect(second).toMatchObject({ values: { glucose: 8, weight: 70 }, base: { glucose: 8, weight: 60 } })
  second.close()
  const third = open({ glucose: 5, weight: 60 })
  expect(third.values).toEqual({ glucose: 5, weight: 70 })
  third.close()
  open({ glucose: 5, weight: 70 }).close()
  expect(open({ glucose: 5, weight: 65 }).values.weight).toBe(65)
})

it.each<[string, before: object, typed: object, now: object, shown: object]>([
  ['a text that is a list by now', { a: '' }, { a: 'x' }, { a: [] }, { a: [] }],
  ['a list that is a text by now', { a: [] }, { a: ['x'] }, { a: '' }, { a: '' }],
  ['records that are texts by now', { a: [] }, { a: [{ id: 1 }] }, { a: ['x'] }, { a: ['x'] }],
  [
    'a section',
    { a: { kg: [], cm: 0 } },
    { a: { kg: ['72'], cm: 170 } },
    { a: { kg: '', cm: '' } },
    { a: { kg: '', cm: '170' } },
  ],
  ['words that are a number by now', { a: '' }, { a: 'much' }, { a: 2 }, { a: 2 }],
  ['a number while it is typed', { a: 1 }, { a: '2.' }, { a: 1 }, { a: '2.' }],
  ['what nobody had chosen', { a: undefined }, { a: 'x' }, { a: undefined }, { a: 'x' }],
  ['what is not asked any more', { a: '', b: '' }, { a: 'x', b: 'y' }, { b: '' }, { b: 'y' }],
])('after an update %s comes back as the form has it now', (_, before, typed, now, shown) => {
  const open = (fields: object) => {
    const form = reactive({ ...fields })
    const screen = effectScope()
    screen.run(() => useDraft('shape', form))
    return { form, close: () => screen.stop() }
  }
  const first = open(before)
  Object.assign(first.form, typed)
  first.close()
  expect(open(now).form).toEqual(shown)
})

it.each([
  ['part', (form: Component) => mount(SafePart, { slots: { default: () => h(form) } })],
  [
    'screen',
    (form: Component) => {
      setUpScreens(pages, () => async () => form)
      restoreStack([])
      return mount(ScreenHost, { global: { config: { errorHandler: () => {} } } })
    },
  ],
] as const)('is given up where a %s cannot be drawn with it', async (_, show) => {
  const old = reactive({ photos: [] as object[] })
  const closed = effectScope()
  closed.run(() => useDraft('photos', old))
  old.photos.push({})
  closed.stop()

  const host = show(
    defineComponent(() => {
      const form = reactive({ photos: [] as { name: string }[] })
      useDraft('photos', form)
      return () => h('form', ['请选择', form.photos.map(({ name }) => name.toUpperCase())])
    }),
  )
  await vi.waitFor(() => host.get('[role=alert] button').trigger('click'))
  await vi.waitFor(() => expect(host.get('form').text()).toBe('请选择'))
  host.unmount()
})

it('comes into a record that is fetched first, and into separate refs', async () => {
  async function openRecord() {
    const screen = effectScope()
    const record = shallowRef<{ remark: string; level: string }>()
    screen.run(() => useDraft('record', record))
    await nextTick()
    record.value = reactive({ remark: 'fetched', level: 'fetched' })
    await nextTick()
    return { record: record.value, end: () => screen.stop() }
  }
  const first = await openRecord()
  first.record.remark = 'typed'
  first.end()
  expect((await openRecord()).record).toEqual({ remark: 'typed', level: 'fetched' })

  const remark = ref('')
  const screen = effectScope()
  screen.run(() => useDraft('refs', reactive({ remark })))
  remark.value = 'typed'
  screen.stop()
  remark.value = ''
  effectScope().run(() => useDraft('refs', reactive({ remark })))
  expect(remark.value).toBe('typed')
})
