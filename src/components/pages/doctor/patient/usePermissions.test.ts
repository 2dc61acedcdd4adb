import { expect, it } from 'vitest'
import { openApp, servers } from '../../../../../testing/app'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { pageUrl } from '@/platform/navigation'

it('learns what the counselor may do also where a reload has left no page of the patient below', async () => {
  const { id: bbsUserId, userNumber: userId } = servers.world.users.sample('patient')
  const route = '/pages/doctor/patient/doctor-patient-case-records/doctor-patient-case-records'
  const app = await openApp(pageUrl(route, { bbsUserId, userId }), { as: 'counselor' })
  await app.sees('新建记录')
  expect(servers.sentTo(patientDetailEndpoints.getAction)).toHaveLength(1)
})
