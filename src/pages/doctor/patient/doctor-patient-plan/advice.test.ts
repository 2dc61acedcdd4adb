/*
 * Saves advice through the form and compares the texts the test server holds before and after.
 * Faults are set just before the request they are meant to hit: a lost answer, a refused save, a
 * list of kinds that cannot be loaded. What counts is the stored data; the toasts mainly tell when
 * a step has ended.
 */
import { expect, it } from 'vitest'
import { suggestionsOf } from '../../../../../server/sugarPlan/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { pageUrl } from '@/platform/navigation'

const patient = () => servers.world.users.sample('patient')
/**
 * Reads the server's data at each call, so `before` stays a snapshot while later calls show what
 * was added.
 */
const texts = () => suggestionsOf(patient()).flatMap(({ DailySugges }) => DailySugges.map(({ Content }) => Content))

async function openForm() {
  const { id: BbsuserId, userNumber: yhbh } = patient()
  const route =
    '/pages/doctor/patient/doctor-patient-plan/doctor-patient-plan-suggest-add/doctor-patient-plan-suggest-add'
  return openApp(pageUrl(route, { BbsuserId, yhbh }), { as: 'counselor' })
}

it('gives a piece of advice once, as it was written last, though an answer was lost', async () => {
  const before = texts()
  const app = await openForm()
  await app.type('请输入建议内容', '晚饭后走二十分钟')
  await app.tap('保存')
  expect(app.toasts).toEqual(['请选择类别'])
  await app.tap('类别')
  await app.tap('确认')

  // The counselor cannot tell whether the first wording was stored. The second save has to replace
  // it if it was, so that only the thirty minutes are new and the twenty are gone.
  servers.faults.next(sugarPlanEndpoints.SetDailySuggest, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toHaveLength(2))
  await app.type('请输入建议内容', '晚饭后走三十分钟')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  expect(texts().filter((text) => !before.includes(text))).toEqual(['晚饭后走三十分钟'])
})

it('leaves earlier advice alone that had the words of one that was never stored', async () => {
  const before = texts()
  const app = await openForm()
  await app.tap('类别')
  await app.tap('确认')
  // The failed text equals advice that exists already. If the next save looked for its predecessor
  // by the words alone, it would overwrite that older entry.
  await app.type('请输入建议内容', before[0] ?? '')
  servers.faults.next(sugarPlanEndpoints.SetDailySuggest, { status: 502 })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.type('请输入建议内容', '晚饭后走三十分钟')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  // Sorted because only the content matters; the whole lists are compared, so a missing old text
  // would show as well.
  expect(texts().toSorted()).toEqual([...before, '晚饭后走三十分钟'].toSorted())
})

it('saves no advice under a kind that nobody can read', async () => {
  const before = texts()
  let app = await openForm()
  await app.tap('类别')
  await app.tap('确认')
  await app.type('请输入建议内容', '晚饭后走二十分钟')
  // Hits the second opening: the text comes back from the draft, but without the list of kinds no
  // kind may count as chosen.
  servers.faults.next(sugarPlanEndpoints.DailySuggestOptions, { status: 500 })
  app = await openForm()
  await app.sees('已恢复上次未保存的内容')
  await app.tap('保存')
  expect(app.toasts.at(-1)).toBe('请选择类别')
  expect(texts()).toEqual(before)

  await app.tap('类别')
  await app.tap('重试')
  await app.tap('确认')
  await app.tap('保存')
  await eventually(() => expect(texts()).toHaveLength(before.length + 1))
})
