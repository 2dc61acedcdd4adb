import { afterEach, expect, it } from 'vitest'
import { casesOf } from '../../../../../server/patientDetail/caseRecords'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { setDoctorPatientDetailPermisson, setGroupMode, state } from '@/common/stateStore'
import { pageUrl } from '@/platform/navigation'

function openRecords() {
  const { id: bbsUserId, userNumber: userId } = servers.world.users.sample('patient')
  const route = '/pages/doctor/patient/doctor-patient-case-records/doctor-patient-case-records'
  return openApp(pageUrl(route, { bbsUserId, userId }), { as: 'counselor' })
}

afterEach(() => setGroupMode(false))

it.each([
  { inTeam: false, mayEdit: true, adds: true, deletes: true },
  { inTeam: false, mayEdit: false, adds: false, deletes: true },
  { inTeam: true, mayEdit: true, adds: false, deletes: true },
  { inTeam: true, mayEdit: false, adds: false, deletes: false },
])('offers what a counselor may do: %o', async ({ inTeam, mayEdit, adds, deletes }) => {
  setGroupMode(inTeam)
  setDoctorPatientDetailPermisson({ ...state.doctorPatientDetailPermisson, permission_cases: mayEdit })
  const app = await openRecords()
  await app.sees('用药记录')
  expect([app.text().includes('新建记录'), !!document.querySelector('[aria-label=删除]')]).toEqual([adds, deletes])
})

it('deletes the record that was meant', async () => {
  const cases = casesOf(servers.world.users.sample('patient'))
  const [first, ...others] = [...cases]
  const app = await openRecords()
  await app.tap('删除')
  await app.tap('确认')
  await app.sees('删除成功')
  expect(cases).toEqual(others)
  await eventually(() => expect(app.text()).not.toContain(first?.date.slice(11, 16)))
})

it('takes a record for deleted when the answer was lost and it is gone', async () => {
  const cases = casesOf(servers.world.users.sample('patient'))
  const known = cases.length
  const app = await openRecords()
  servers.faults.next(patientDetailEndpoints.removebingli, { answerLost: true })
  for (const _ of [1, 2]) {
    await app.tap('删除')
    await app.tap('确认')
    await eventually(() => expect(cases).toHaveLength(known - 1))
  }
  await app.sees('删除成功')
  expect(cases).toHaveLength(known - 1)
})

it('closes the calendar at a tap beside it, and only there', async () => {
  const app = await openRecords()
  await app.tap('记录筛选')
  const calendar = () => document.querySelector<HTMLElement>('dialog[open]')
  calendar()?.querySelector<HTMLElement>('.van-calendar__header')?.click()
  expect(calendar()).not.toBeNull()
  calendar()?.click()
  await eventually(() => expect(calendar()).toBeNull())
})
