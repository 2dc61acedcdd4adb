/*
 * Opens one team's page as a patient and as a counselor, and checks who is offered to leave.
 */
import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { findTeam, teamChoiceOf } from '../../../../server/team/data'
import { pageUrl } from '@/platform/navigation'

const open = (as: 'patient' | 'counselor' = 'patient') =>
  openApp(pageUrl('/pages/doctor/team-info/team-info', { id: 501 }), { as })

it('shows the team as text with its counselors, whom a patient can open and leave', async () => {
  const team = findTeam(servers.world, 501)
  // The tags have to appear as plain characters, not as bold text.
  if (team) team.about = '<b>一起</b>控糖'
  // Set before the page opens, so that the patient already belongs to a team.
  teamChoiceOf(servers.world.users.sample('patient')).isTeam = true
  const app = await open()
  await app.sees('<b>一起</b>控糖')
  await app.sees('（护士长）')
  await app.tap('解除绑定')
  await app.tap('确定')
  // Looks at the server's data, since that is where leaving has to take effect.
  await eventually(() => expect(servers.world.users.sample('patient').counselorId).toBeUndefined())
})

it('asks a counselor nothing about leaving', async () => {
  const app = await open('counselor')
  await app.sees('（护士长）')
  expect(app.text()).not.toContain('解除绑定')
})
