/*
 * Checks the pump's path from the patient's phone to a reader, and the rules of binding. Requests
 * go through the app's own post function under a changing sign-in, while pumpOf looks straight
 * into the servers' state for what no answer shows.
 */
import { expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { vexaPumpEndpoints } from '@/api/vexaPump'
import { post } from '@/common/request'
import { pumpOf } from './data'

const servers = useLocalServers()
const sample = (name: 'patient' | 'newUser') => servers.world.users.sample(name)
const record = { totalCount: 1, number: 1, time: '2024-03-05 07:10', dosage: '0.05', mode: '02', duration: 60 }

it('gives the counselor what the patient has sent, digit for digit, and nobody else', async () => {
  // The sample patient starts with a pump, so its number is read, not made up.
  const number = pumpOf(sample('patient')).bound?.device.number ?? ''
  servers.signIn('patient')
  await post(vexaPumpEndpoints.syncLargedoseData, { number, updateTime: '2024-03-05 09:30', data: [record] })
  servers.signIn('counselor')
  // The duration went out as the number 60 and comes back as text. The list must match in length
  // too, so the single row shows that earlier doses were replaced.
  expect(await post(vexaPumpEndpoints.getLargedoseData, { number })).toMatchObject({
    updateTime: '2024-03-05 09:30',
    data: [{ time: '2024-03-05 07:10', dosage: '0.05', mode: '02', duration: '60' }],
  })
  servers.signIn('newUser')
  await expect(post(vexaPumpEndpoints.getLargedoseData, { number })).rejects.toThrow('无权查看')
})

it('binds a pump to one patient at a time, and takes a repeated binding for the same', async () => {
  const { device } = pumpOf(sample('patient')).bound ?? {}
  if (!device) throw new Error('The patient has no pump')
  servers.signIn('newUser')
  await expect(post(vexaPumpEndpoints.BindVexapump, device)).rejects.toThrow('该胰岛素泵已被其他用户绑定')
  servers.signIn('patient')
  await post(vexaPumpEndpoints.BindVexapump, device)
  // A fresh binding has no state. Finding one here shows that the repeated binding left the
  // records alone.
  expect(pumpOf(sample('patient')).bound?.state).toBeDefined()
  await post(vexaPumpEndpoints.UnBindVexapump, { bleAddress: device.bleAddress })
  expect(await post(vexaPumpEndpoints.getBindInfo, { bbsid: sample('patient').id })).toBeNull()
})
