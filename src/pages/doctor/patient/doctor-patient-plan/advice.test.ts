import { expect, it } from 'vitest'
import { suggestionsOf } from '../../../../../server/sugarPlan/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { pageUrl } from '@/platform/navigation'

it('gives a piece of advice once, as it was written last, though an answer was lost', async () => {
  const patient = servers.world.users.sample('patient')
  const texts = () => suggestionsOf(patient).flatMap(({ DailySugges }) => DailySugges.map(({ Content }) => Content))
  const before = texts()
  const route =
    '/pages/doctor/patient/doctor-patient-plan/doctor-patient-plan-suggest-add/doctor-patient-plan-suggest-add'
  const app = await openApp(pageUrl(route, { BbsuserId: patient.id, yhbh: patient.userNumber }), { as: 'counselor' })
  await app.type('请输入建议内容', '晚饭后走二十分钟')
  await app.tap('保存')
  expect(app.toasts).toEqual(['请选择类别'])
  await app.tap('类别')
  await app.tap('确认')

  servers.faults.next(sugarPlanEndpoints.SetDailySuggest, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toHaveLength(2))
  await app.type('请输入建议内容', '晚饭后走三十分钟')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  expect(texts().filter((text) => !before.includes(text))).toEqual(['晚饭后走三十分钟'])
})
