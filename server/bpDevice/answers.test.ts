/*
 * Checks through real requests that meters and patients are paired one to one.
 */
import { expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { bpDeviceEndpoints } from '@/api/bpDevice'
import type { RequestFailure } from '@/common/failure'
import { postNew } from '@/common/request'
import { bpMeterOf } from './data'

const servers = useLocalServers()

it('gives a blood-pressure meter one owner and an owner one meter', async () => {
  // Turns success and refusal alike into text, so the outcomes can be compared in one list.
  const bind = (imei: string) =>
    postNew(bpDeviceEndpoints.bindUserBPDevice, { imei }).then(
      () => 'done',
      ({ text }: RequestFailure) => text,
    )
  const { IMEI = '' } = bpMeterOf(servers.world.users.sample('patient')) ?? {}
  servers.signIn('newUser')
  // The awaits run in order: the third attempt fails only because the second has succeeded.
  expect([await bind(IMEI), await bind('868120000000001'), await bind('868120000000002')]).toEqual([
    '该血压计已被其他用户绑定',
    'done',
    '您已绑定血压计，请先解除绑定',
  ])
})
