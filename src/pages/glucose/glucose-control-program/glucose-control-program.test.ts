/*
 * Runs the control programme page against the simulated servers, once as a patient and otherwise
 * as a counselor who opens it with a patient's bbsUserId. The tests change the server's data
 * through planRemarkOf, testPlanOf, targetOf and suggestionsOf, then read the screen. Data that
 * must be there at the first load is changed before openApp. What is changed afterwards reaches
 * the page only through an event, a chat message or a renewed hub connection.
 */
import { expect, it, vi } from 'vitest'
import { planRemarkOf, suggestionsOf, targetOf, testPlanOf } from '../../../../server/sugarPlan/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { patientInfo } from '@/api/patientInfo'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { chatMessageType } from '@/common/chatTypes'
import { events } from '@/common/events'
import { pageUrl } from '@/platform/navigation'

const route = '/pages/glucose/glucose-control-program/glucose-control-program'

it('shows a patient when to measure, what to aim at and what the counselor advises', async () => {
  const patient = servers.world.users.sample('patient')
  planRemarkOf(patient).text = ''
  // Leaves one planned cell in the whole week, the first day after breakfast, so the list gathered
  // below has exactly one entry.
  testPlanOf(patient)[1].forEach((day, index) => {
    day.TimeLimits.forEach((limit) => (limit.Value = index === 0 && limit.TimeLimitName === '早餐后'))
  })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('建议按方案中的时间点去测量血糖')
  // Turns each marked cell into its row head and column head, such as "周一 早餐后". The column index
  // counts td cells alone and is used directly on the head's th cells.
  const planned = [...document.querySelectorAll('.week-plan tbody tr')].flatMap((row) =>
    [...row.querySelectorAll('td')].flatMap((cell, column) =>
      cell.textContent.includes('测量')
        ? [
            `${row.querySelector('th')?.textContent} ${document.querySelectorAll('.week-plan thead th')[column]?.textContent}`,
          ]
        : [],
    ),
  )
  expect(planned).toEqual(['周一 早餐后'])
  expect(app.text()).not.toContain('咨询师提示：')

  await app.tap('控糖目标')
  await app.sees('餐后2小时(mmol/L) 3.9~10.0')
  await app.tap('控糖建议')
  await app.sees('先吃蔬菜，再吃肉，最后吃主食')
  expect(app.text()).not.toContain('监测建议') // the counselor has given no such advice
})

it('follows what the counselor changes while it is open, and while the phone was out of touch', async () => {
  const patient = servers.world.users.sample('patient')
  const app = await openApp(route, { as: 'patient' })
  await app.sees(planRemarkOf(patient).text)
  planRemarkOf(patient).text = '加测凌晨三点'
  events.emit('receiveEvent', { Type: chatMessageType.glucoseProgramme, FromUserId: patient.id, CreateTime: '' })
  await app.sees('加测凌晨三点')

  await app.tap('控糖目标')
  await app.sees('空腹/餐前(mmol/L) 3.9~7.0')
  Object.assign(targetOf(patient), { cqgxt: '6.1' })
  // The clock moves on before the connection is reported, so the page handles hubConnected at the
  // later time. No message tells of the new target here.
  vi.setSystemTime(new Date('2024-03-05T18:00:00+08:00'))
  events.emit('hubConnected', {})
  await app.sees('空腹/餐前(mmol/L) 3.9~6.1')
})

it("shows a counselor the patient's own programme", async () => {
  const patient = servers.world.users.sample('patient')
  planRemarkOf(patient).text = '餐后两小时测量'
  // Without a first group nothing is pushed, and the test then fails where it looks for this
  // advice.
  suggestionsOf(patient)[0]?.DailySugges.push({ ID: 1, Content: '少吃荔枝' })
  const app = await openApp(pageUrl(route, { bbsUserId: patient.id }), { as: 'counselor' })
  await app.sees('餐后两小时测量')
  expect(document.querySelectorAll('.week-plan tbody tr')).toHaveLength(7)
  await app.tap('控糖建议')
  await app.sees('少吃荔枝')
})

it("shows a counselor the patient's targets, and none while nobody knows them", async () => {
  const { users } = servers.world
  const patient = users.patientsOf(users.sample('counselor'))[0]
  if (!patient) throw new Error('The counselor has no patient')
  Object.assign(targetOf(patient), { cqdxt: '4.4', cqgxt: '6.1' })
  // Both faults hit the first visit. The failed number lookup brings up the retry button, and
  // after the retry the range comes back as null, so the target reads "--" although the server
  // holds 4.4 and 6.1. The second visit meets no fault and shows them.
  servers.faults.next(patientInfo.getyhbh, { status: 500 })
  servers.faults.next(sugarPlanEndpoints.getPatientSugarRange, { body: '{"code":200,"data":null}' })
  const app = await openApp(pageUrl(route, { bbsUserId: patient.id }), { as: 'counselor' })
  await app.tap('重试')
  await app.tap('控糖目标')
  await app.sees('空腹/餐前(mmol/L) -- ')

  const again = await openApp(pageUrl(route, { bbsUserId: patient.id }), { as: 'counselor' })
  await again.tap('控糖目标')
  await again.sees('空腹/餐前(mmol/L) 4.4~6.1')
  // Looks at the last request only, since the first visit asked the same endpoint.
  await eventually(() =>
    expect(servers.sentTo(sugarPlanEndpoints.getPatientSugarRange).at(-1)).toEqual({
      yhbh: String(patient.userNumber),
    }),
  )
})
