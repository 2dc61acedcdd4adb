/*
 * Sends changes of case records through the request layer under three sign-ins and compares both
 * the refusal text and what is stored afterwards, then looks at the records of a patient who has
 * just come. The stored list is read straight from casesOf, which hands out the same array that
 * the handlers change.
 */
import { expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { patientDetailEndpoints as endpoints } from '@/api/patientDetail'
import type { RequestFailure } from '@/common/failure'
import { post } from '@/common/request'
import { casesOf } from './caseRecords'

const servers = useLocalServers()

it.each([
  ['teamMember', 'may change it', undefined],
  ['counselor', 'sees it as the head of the team', '没有编辑病历的权限'],
  ['busyCounselor', 'does not know the patient', '无权查看该患者的资料'],
] as const)('lets only the patient’s own counselor change a case record: %s %s', async (name, _, refusal) => {
  const { users } = servers.world
  const cases = users.patientsOf(users.sample('teamMember')).map(casesOf)
  const mine = cases.find(({ length }) => length > 0)
  if (!mine?.[0]) throw new Error('no record to try it with')
  const { nid, record } = mine[0]
  // A deep copy, because the handlers change this very array; without it, the last check would
  // compare the list with itself.
  const before = structuredClone(mine)

  servers.signIn(name)
  const told = (attempt: Promise<void>) =>
    attempt.then(
      () => undefined,
      (failure: RequestFailure) => failure.text,
    )
  const changed = { ...record, nid, beizhu: { binglibeizhu: '一周后复查' } }
  expect(await told(post(endpoints.updatebingli, changed))).toBe(refusal)
  expect(mine[0].record.beizhu.binglibeizhu === '一周后复查').toBe(!refusal)
  expect(await told(post(endpoints.removebingli, { nid }))).toBe(refusal)
  // The removal follows the update, so the edited first record is gone and the rest must be as
  // before.
  expect(mine).toEqual(refusal ? before : before.slice(1))
})

it('has no records from before a patient came', () => {
  const { users } = servers.world
  const newcomer = users.sample('newUser')
  // With a counselor set, casesOf gets past its early return, so the empty result has to come from
  // its filter on joinedAt.
  newcomer.counselorId = users.sample('counselor').id
  expect(casesOf(newcomer)).toEqual([])
})
