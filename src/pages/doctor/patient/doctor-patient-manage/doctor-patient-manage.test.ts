/*
 * Runs the patient management screen against the simulated servers, once to end the care and once
 * to assign a group. Each test opens the screen through one helper, acts by tapping visible texts,
 * then checks the server's own records as well as the screen that is left showing.
 */
import { expect, it, vi } from 'vitest'
import { groupsOf } from '../../../../../server/patientGroup/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { events } from '@/common/events'
import { setDoctorPatientDetailPermisson, state } from '@/common/stateStore'
import { pageUrl } from '@/platform/navigation'

const open = (mayRemove: boolean) => {
  // The permission sits in shared state, so it has to be set before the app opens and is set anew
  // on each call.
  setDoctorPatientDetailPermisson({ ...state.doctorPatientDetailPermisson, permission_unbind_patient: mayRemove })
  const { users } = servers.world
  const [patient] = users.patientsOf(users.sample('counselor')).slice(-1)
  if (!patient) throw new Error('no patient')
  const { id: BbsuserId, userNumber: UserId, name } = patient
  const query = { BbsuserId, UserId, name }
  const app = openApp(pageUrl('/pages/doctor/patient/doctor-patient-manage/doctor-patient-manage', query), {
    as: 'counselor',
  })
  // The app is still a promise here and callers await it, while the patient can be used at once.
  return { patient, app }
}

it('ends the care for a patient only where the counselor may, though the answer gets lost', async () => {
  const limited = await open(false).app
  await limited.sees('分组设置')
  expect(limited.text()).not.toContain('删除患者')

  const { patient, app } = open(true)
  // The server does the work but its reply never arrives, so success must be found out by asking
  // again.
  servers.faults.next(patientDetailEndpoints.unBind, { answerLost: true })
  await (await app).tap('删除患者')
  await (await app).sees(`是否确认删除${patient.name}？ 删除后您将看不到该患者的任何信息？`)
  await (await app).tap('确定')
  await eventually(() => expect(patient.counselorId).toBeUndefined())
  await eventually(async () => expect((await app).screen()).toBe('pages/index/index/index'))
})

it('puts a patient into a group and goes back to the patient', async () => {
  const heard = vi.fn()
  const off = events.on('refreshDoctorPatientDetailGroups', heard)
  const { patient, app: opening } = open(false)
  const app = await opening
  await app.tap('分组设置')
  await app.tap('家庭随访（0人）')
  await app.sees(`确定把 ${patient.name} 设置到 家庭随访 分组吗?`)
  await app.tap('确定')
  await app.sees('设置成功')
  expect(heard).toHaveBeenCalledOnce()
  // Stops listening, so that the spy does not outlive this test.
  off()
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
  const group = groupsOf(servers.world.users.sample('counselor')).own.find(({ name }) => name === '家庭随访')
  // The group started with 0 members, so exactly this one is expected.
  expect([...(group?.members ?? [])]).toEqual([patient])
})
