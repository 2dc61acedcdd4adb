/*
 * Opens the pages for steps in the test app, and checks both what they show and what they ask the
 * test servers for.
 */
import { expect, it } from 'vitest'
import { stepsOf } from '../../../../server/stepCount/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { stepCountEndpoints } from '@/api/stepCount'

const patients = () => servers.world.users.patientsOf(servers.world.users.sample('counselor'))

it('opens the steps of who has linked WeChat, and says why not otherwise', async () => {
  const linked = patients().findIndex((patient) => stepsOf(patient).unionid)
  const other = patients().findIndex((patient) => !stepsOf(patient).unionid)
  const app = await openApp('/pages/doctor/sports/patient-sport-list/patient-sport-list', { as: 'counselor' })
  // Looks the row up anew at each call. A patient's index in the server's data serves as the row's
  // index, so the list has to keep that order.
  const row = (index: number) => document.querySelectorAll<HTMLElement>('.patient-steps')[index]
  await eventually(() => expect(row(other)).toBeDefined())
  row(other)?.click()
  expect(app.toasts).toEqual(['该患者未绑定微信,不能查看微信步数'])

  row(linked)?.click()
  await app.sees('近七日微信步数')
  const { unionid } = stepsOf(patients()[linked] ?? servers.world.users.sample('patient'))
  // One request in all: the earlier click on the patient without a link sent none.
  expect(servers.sentTo(stepCountEndpoints.GetWalkNum)).toEqual([{ unionid }])
  await app.sees('同步')
})

it("shows one's own steps without the button that asks WeChat for a patient's", async () => {
  const app = await openApp('/pages/doctor/sports/patient-sport-detail/patient-sport-detail', { as: 'patient' })
  await app.sees('近七日微信步数')
  // Without a `unionid` the request is for the user's own steps.
  expect(servers.sentTo(stepCountEndpoints.GetWalkNum)).toEqual([{}])
  expect(app.text()).not.toContain('同步')
})
