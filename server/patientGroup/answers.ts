/*
 * Answers counselors' requests about patient groups: counts, lists, members, and creating,
 * renaming or deleting a group. A nonzero dataId names a group that the counselor has put
 * together; otherwise wayId picks a rule from subsets. Lists go through patientPage, and changes
 * act on the state that groupsOf keeps for the counselor, so the next count or list reflects them.
 */
import {
  type GroupFilterCatalogue,
  type PatientGroup,
  patientGroupEndpoints,
  type SelectablePatient,
} from '@/api/patientGroup'
import { type BbsuserId, sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { teamOf } from '../team/data'
import { type Counselor, type Patient, worldOf } from '../world/users'
import { careOf } from './care'
import { groupsOf, type OwnGroup, ownGroupWay, teamPatientsFor } from './data'
import { ownGroup, patientsIn } from './groups'
import { patientPage } from './patientPage'
import { subsets } from './subsets'

/**
 * Keys of subsets, in the order in which the rows are shown. Each needs an entry there, because
 * patientsIn refuses an unknown way and the whole answer would fail with it.
 */
const glucoseWorkbench = [0, 21, 18, 1, 2]
const pressureWorkbench = [36, 37, 38, 21]

export default function patientGroup({ newApi: { counselors }, world }: LocalServers) {
  const { users } = world

  // All of a counselor's own groups share one WayId, so DataId is what tells them apart.
  const groupRow = ({ id, name, members }: OwnGroup): PatientGroup => ({
    WayId: ownGroupWay,
    Way: name,
    PatientsCount: members.size,
    DataId: id,
  })

  // Counts with patientsIn, which also feeds getGroupPatients, so that a row and the unfiltered
  // list behind it agree. The DataId of 0 leads a later request back to the subset.
  function subsetRow(counselor: Counselor, way: number): PatientGroup {
    return {
      WayId: way,
      Way: subsets[way]?.name ?? '',
      PatientsCount: patientsIn(counselor, { wayId: way, dataId: 0 }).length,
      DataId: '0',
    }
  }

  counselors.onGet(patientGroupEndpoints.getWorkBenchGroups, (_, counselor) =>
    glucoseWorkbench.map((way) => subsetRow(counselor, way)),
  )
  counselors.onGet(patientGroupEndpoints.getWorkBenchBpGroups, (_, counselor) =>
    pressureWorkbench.map((way) => subsetRow(counselor, way)),
  )
  counselors.onGet(patientGroupEndpoints.getPatientGroups, (_, counselor) => {
    const { own, removedWays } = groupsOf(counselor)
    // Way 5 comes first unless the counselor has removed it; their own groups follow in the order
    // of creation.
    return [...(removedWays.has(5) ? [] : [subsetRow(counselor, 5)]), ...own.map(groupRow)]
  })
  counselors.onGet(patientGroupEndpoints.getMyCustomPatientGroups, (_, counselor) =>
    groupsOf(counselor).own.map(groupRow),
  )
  counselors.onGet(patientGroupEndpoints.getPatientListQueryGroup, () => {
    const catalogue: GroupFilterCatalogue = {}
    // Object.entries gives the keys as text, hence Number(id). Subsets without a section are left
    // out of the catalogue.
    for (const [id, { name, section }] of Object.entries(subsets)) {
      if (section) (catalogue[section] ??= []).push({ id: Number(id), name })
    }
    return catalogue
  })

  // This list and the two after it differ in the patients they start from; searching, sorting and
  // paging are the same for all three.
  counselors.onGet(patientGroupEndpoints.getAllPatients, (query, counselor) =>
    patientPage(users.patientsOf(counselor), query, counselor),
  )
  counselors.onGet(patientGroupEndpoints.getGroupPatients, (query, counselor) =>
    patientPage(patientsIn(counselor, query), query, counselor),
  )
  counselors.onGet(patientGroupEndpoints.getOpenTeamPatients, (query, counselor) =>
    patientPage(teamPatientsFor(counselor), query, counselor),
  )
  counselors.onGet(patientGroupEndpoints.getMassMessagePatients, (group, counselor) =>
    patientsIn(counselor, group).map(selectable),
  )
  counselors.onGet(patientGroupEndpoints.getGroupMemberManagePatients, ({ dataId }, counselor) => {
    const { members } = ownGroup(counselor, dataId)
    // Lists every patient of the counselor, members or not, so that the page can offer both adding
    // and removing.
    return users.patientsOf(counselor).map((patient) => ({ ...selectable(patient), IsExist: members.has(patient) }))
  })

  // Here opengroup tells whether a group could be opened at all, which takes a team. In
  // getGroupConfig it tells whether the given group is open.
  counselors.onGet(patientGroupEndpoints.getPatientGroupCreateOptions, (_, counselor) => ({
    opengroup: !!teamOf(counselor),
  }))
  counselors.onGet(patientGroupEndpoints.getGroupConfig, ({ groupid }, counselor) => ({
    opengroup: ownGroup(counselor, groupid).isOpen,
  }))

  counselors.on(patientGroupEndpoints.createGroup, ({ name, openGroup }, counselor) => {
    // Runs before the id is drawn and the group added, so a refused name leaves nothing behind.
    // Without a team, a request for an open group is stored as closed.
    checkName(counselor, name)
    const group = {
      id: String(world.nextId()),
      name,
      isOpen: openGroup && !!teamOf(counselor),
      members: new Set<Patient>(),
    }
    groupsOf(counselor).own.push(group)
  })
  counselors.on(patientGroupEndpoints.updateGroupName, ({ name, dataId, openGroup }, counselor) => {
    const group = ownGroup(counselor, dataId)
    // The group itself is passed along, so saving it under its present name is not taken for a
    // duplicate.
    checkName(counselor, name, group)
    // Changes the stored object in place; its id and members stay.
    Object.assign(group, { name, isOpen: openGroup && !!teamOf(counselor) })
  })
  counselors.on(patientGroupEndpoints.delGroup, ({ wayId, dataId }, counselor) => {
    const groups = groupsOf(counselor)
    // A dataId of 0, null or empty text means a system group, which is merely noted as removed.
    // For an own group, ownGroup refuses an unknown id before splice runs; an index of -1 would
    // otherwise take away the last group.
    if (!Number(dataId)) groups.removedWays.add(Number(wayId))
    else groups.own.splice(groups.own.indexOf(ownGroup(counselor, dataId)), 1)
  })

  counselors.on(patientGroupEndpoints.setGroupPatients, ({ dataId, patients }, counselor) => {
    // Replaces all members at once. One patient who is not the counselor's own refuses the request
    // before the assignment, so the old members remain.
    ownGroup(counselor, dataId).members = new Set(patients.map(({ bbsuserId }) => ownPatient(counselor, bbsuserId)))
  })
  counselors.on(patientGroupEndpoints.addGroupPatients, ({ groupid, patients }, counselor) => {
    const { members } = ownGroup(counselor, groupid)
    // All ids are looked up before the first is added: if the third of three is refused, the first
    // two are not added either. Patients who are already members change nothing.
    for (const patient of patients.map((id) => ownPatient(counselor, id))) members.add(patient)
  })
}

/**
 * Searches the counselor's own patients, not those of the team, so a colleague's patient cannot be
 * put into a group.
 */
function ownPatient(counselor: Counselor, id: BbsuserId): Patient {
  const patient = worldOf(counselor)
    .users.patientsOf(counselor)
    .find((one) => sameId(one.id, id))
  return patient ?? refuse(refusalCode.refused, '无权查看该患者的资料')
}

/**
 * When a group is renamed, it is passed as renamed and may match itself. A name of nothing but
 * spaces counts as empty.
 */
function checkName(counselor: Counselor, name: string, renamed?: OwnGroup) {
  if (!name.trim()) refuse(refusalCode.refused, '请输入分组名称')
  const twin = groupsOf(counselor).own.find((group) => group.name === name)
  if (twin && twin !== renamed) refuse(refusalCode.refused, '已有同名分组')
}

const selectable = (patient: Patient): SelectablePatient => ({
  BbsuserId: patient.id,
  UserId: patient.userNumber,
  UserName: patient.name,
  UserImg: patient.avatar,
  UserRemark: careOf(patient).remark,
})
