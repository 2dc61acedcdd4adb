/*
 * Tests binding and unbinding a meter through requests, with one test whose steps build on each
 * other. The order matters, since each binding changes what the next call may do.
 */
import { expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { glucoseMeterEndpoints } from '@/api/glucoseMeter'
import type { RequestFailure } from '@/common/failure'
import { meterNumber } from '@/common/ids'
import { postNew } from '@/common/request'
import { type SampleAccountName, spareMeterNumbers } from '../world/sampleAccounts'

const servers = useLocalServers()

it('gives a meter one owner and an owner one meter', async () => {
  const [first, second] = spareMeterNumbers
  // Turns success and refusal alike into a text, so that both can be compared.
  const outcome = (call: Promise<void>) =>
    call.then(
      () => 'done',
      ({ text }: RequestFailure) => text,
    )
  const bind = (account: SampleAccountName, number: string) => {
    servers.signIn(account)
    return outcome(postNew(glucoseMeterEndpoints.bindSugarDevice, { number: meterNumber(number) }))
  }
  expect(await bind('newUser', 'ZQ947100000')).toBe('该血糖仪已被其他用户绑定')
  expect(await bind('newUser', 'nonsense')).toBe('血糖仪编号不正确')
  // Binding one's own meter again succeeds and changes nothing.
  expect([await bind('newUser', first), await bind('newUser', first)]).toEqual(['done', 'done'])
  expect(await bind('newUser', second)).toBe('您已绑定血糖仪，请先解除绑定')
  // The array's elements are awaited in turn, so the first meter is released before the second is
  // bound.
  expect([await outcome(postNew(glucoseMeterEndpoints.unbindSugarDevice)), await bind('newUser', second)]).toEqual([
    'done',
    'done',
  ])
})
