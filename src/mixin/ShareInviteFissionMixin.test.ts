/*
 * Checks `getInviteLaunchID` by its result and by the launches that reach the local servers, for
 * each kind of user and for failing requests.
 */
import { expect, it, vi } from 'vitest'
import { inviteEndpoints } from '@/api/invite'
import { useLocalServers } from '../../testing/localServers'
import { getInviteLaunchID } from './ShareInviteFissionMixin'

const servers = useLocalServers()
const launches = () => servers.sentTo(inviteEndpoints.InsertInviteLaunch)

it('gives a patient the id of a new launch, and a guest or a counselor 0 without a request', async () => {
  expect(await getInviteLaunchID('timeline')).toBe(0)
  servers.signIn('counselor')
  expect(await getInviteLaunchID('timeline')).toBe(0)
  expect(servers.requests).toEqual([])
  servers.signIn('patient')
  expect(await getInviteLaunchID('timeline')).toBeGreaterThan(0)
  expect(launches()).toEqual([{ chanel: 'timeline', inviteRuleID: 71 }])
})

// The two requests fail separately. Without the rule, the launch is still sent with rule 0 and
// yields an id. With the rule but no network for the launch, the result is 0, though the attempt
// is recorded with rule 71.
it('never fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  servers.signIn('patient')
  servers.faults.next(inviteEndpoints.GetInviteRule, { code: 500 })
  expect(await getInviteLaunchID()).toBeGreaterThan(0)
  servers.faults.next(inviteEndpoints.InsertInviteLaunch, { offline: true })
  expect(await getInviteLaunchID()).toBe(0)
  expect(launches()).toEqual([
    { chanel: '', inviteRuleID: 0 },
    { chanel: '', inviteRuleID: 71 },
  ])
})
