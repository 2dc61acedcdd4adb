/*
 * Checks that the endpoints about teams agree on how many people there are, and that they refuse
 * those who may not look. Each test starts signed in as the leader of team 501; the second one
 * then changes accounts.
 */
import { beforeEach, expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { statisticsEndpoints } from '@/api/statistics'
import { teamEndpoints } from '@/api/team'
import { teamMemberEndpoints, type TeamTreeNode } from '@/api/teamMember'
import { getNew } from '@/common/request'

const servers = useLocalServers()
const team = { teamid: 501 }

beforeEach(() => servers.signIn('counselor'))

it('counts the same people in the tree, in the statistics and in the list of members', async () => {
  const tree = await getNew(teamMemberEndpoints.getTeamLayerTree, team)
  const statistics = new Map(
    (await getNew(statisticsEndpoints.getTeamStatistics, team)).map(({ key, value }) => [key, value]),
  )
  const members = await getNew(teamEndpoints.getMyTeamMembers, team)
  // A team's node adds 0 and a person's 1, so only people are counted, at any depth.
  const counselorsIn = ({ is_teaminfo, children }: TeamTreeNode): number =>
    children.reduce((sum, child) => sum + counselorsIn(child), is_teaminfo ? 0 : 1)
  // A team's own total is skipped on the way down; adding it would count its patients twice.
  const patientsIn = ({ is_teaminfo, total_patient, children }: TeamTreeNode): number =>
    is_teaminfo ? children.reduce((sum, child) => sum + patientsIn(child), 0) : Number(total_patient)

  expect(counselorsIn(tree)).toBe(members.length)
  expect([String(statistics.get('1')), String(statistics.get('2'))]).toEqual([tree.total_members, tree.total_patient])
  expect(patientsIn(tree)).toBe(Number(tree.total_patient))
  expect(members.reduce((sum, { memberTags }) => sum + Number(memberTags[0]?.value), 0)).toBe(
    Number(tree.total_patient),
  )
})

it('lets members see their team, and its administrator alone what it brings in', async () => {
  // This account leads a team below 501. It belongs to 501 through that team, but `isAdmin` is
  // false because somebody else leads 501.
  servers.signIn('teamMember')
  expect(await getNew(teamEndpoints.getMyTeam, team)).toMatchObject({ teamId: 501, isAdmin: false })
  await expect(getNew(teamEndpoints.getTeamIncome, team)).rejects.toThrow('只有团队管理者可以查看')
  // Leads team 502 and is kept out of 501, though both belong to the sample data.
  servers.signIn('busyCounselor')
  await expect(getNew(teamEndpoints.getMyTeam, team)).rejects.toThrow('您不在该团队中')
})
