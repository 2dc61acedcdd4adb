/*
 * Shapes counselors and teams into what the member screens show: a tree of cards, or a row of a
 * flat list. nodeOf builds a team's node from its leader's person and the figures of everybody in
 * it, then adds a card for each member and calls itself for the lower teams. memberNode goes the
 * other way, from a counselor to the team that lists them, and makes the same card.
 */
import type { TeamMember } from '@/api/team'
import type { TeamTreeNode } from '@/api/teamMember'
import { filledReportsOf } from '../followUpReport/data'
import { everybodyIn, type Team, teamsOf } from '../team/data'
import { attainmentOf, messagesOf, patientsIn } from '../team/statistics'
import { sumOf, workOf } from '../workload/data'
import { type Counselor, worldOf } from '../world/users'

/**
 * Takes a list so that one function serves a card and a whole team. Team figures need not equal
 * the sum of the cards: a private chat between two members counts on both cards but once for the
 * team.
 */
function figuresOf(members: Counselor[]) {
  const patients = patientsIn(members)
  return {
    total_members: members.length,
    total_patient: patients.length,
    normal_sugar_ratio: attainmentOf(patients),
    total_chat: messagesOf(members),
    total_return_visit: patients.flatMap(filledReportsOf).length,
    history_workload: sumOf(members.flatMap(workOf)),
  }
}

const personOf = ({ id, name, avatar, adminUserId }: Counselor) => ({
  doc_bbsid: id,
  doc_name: name,
  doc_img: avatar,
  storeuserid: adminUserId,
})
const teamIn = ({ id, name, img }: Team) => ({ teamid: id, teamname: name, teamimg: img })

/**
 * The empty children end the recursion: a member is a leaf even when lower teams exist.
 */
const cardOf = (member: Counselor, team: Team): TeamTreeNode => ({
  ...personOf(member),
  ...figuresOf([member]),
  ...teamIn(team),
  is_teaminfo: false,
  children: [],
})

/** The tree from this team down. */
export const nodeOf = (team: Team): TeamTreeNode => ({
  ...personOf(team.leader),
  ...figuresOf(everybodyIn(team)),
  ...teamIn(team),
  is_teaminfo: true,
  children: [...team.members().map((member) => cardOf(member, team)), ...team.teams.map(nodeOf)],
})

/** A member's card in the tree. */
export function memberNode(member: Counselor): TeamTreeNode | undefined {
  // Looks through all teams of one level before it goes down, so the highest listing wins. A
  // counselor whom no members() list contains gives undefined.
  const find = (teams: readonly Team[]): Team | undefined =>
    teams.find((team) => team.members().includes(member)) ?? teams.map(({ teams }) => find(teams)).find(Boolean)
  const team = find(teamsOf(worldOf(member)))
  return team && cardOf(member, team)
}

/** A member's row in the flat list. */
export const memberRow = (member: Counselor): TeamMember => ({
  id: member.userNumber,
  bbsId: member.id,
  storeuserid: member.adminUserId,
  name: member.name,
  headImg: member.avatar,
  hospitalName: member.hospital,
  memberTags: [
    { key: '管理患者', value: String(patientsIn([member]).length) },
    { key: '工作量', value: String(sumOf(workOf(member))) },
  ],
})
