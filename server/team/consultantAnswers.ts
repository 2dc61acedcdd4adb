/*
 * Lets patients find and choose a counselor or a whole team. The list holds rows for teams and
 * then for approved counselors, both made by `rowOf`, with a team's data laid over its leader's
 * row. The `docid` of a row comes back when the patient chooses, and is looked up among the
 * counselors first and the teams second. The choice is written to the patient's records before a
 * token is issued.
 */
import { type ConsultantListItem, glucoseEndpoints } from '@/api/glucose'
import { sameId, userId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { refusalCode, refuse } from '../core/refuse'
import { medalsOf } from '../medal/data'
import { careOf } from '../patientGroup/care'
import { tagsOf } from '../account/data'
import { timeText } from '../world/times'
import { type Counselor, isApproved } from '../world/users'
import { teamChoiceOf, teamOf } from './data'

/** The counselors and teams among whom patients choose theirs. */
export default function consultants({ main, newApi, world, issueToken }: LocalServers) {
  // Worked out anew on each call, so a counselor approved in the meantime appears in the next
  // answer.
  const approved = () => world.users.counselors().filter(isApproved)

  function rowOf(counselor: Counselor): ConsultantListItem {
    return {
      docid: counselor.userNumber,
      doc_name: counselor.name,
      doc_img: counselor.avatar,
      userMedals: medalsOf(counselor),
      usertag: tagsOf(counselor),
      teamid: 0,
      hospital: counselor.hospital,
      doc_des: '',
      hospital_province: counselor.province,
      hospital_city: counselor.city,
    }
  }

  /** A team stands in the list once, before its members, and is chosen through its leader. */
  const teams = () =>
    approved().flatMap((counselor) => {
      const team = teamOf(counselor)
      // Only the leader passes, which is why a team appears once. Leaders of lower teams are
      // skipped, as `teamOf` gives them the top team.
      if (!team?.isAdmin) return []
      // The description is cut after each 。 and every sentence becomes a paragraph of its own.
      const { teamId, teamName, teamDes, teamImg } = team
      return [
        {
          row: {
            ...rowOf(counselor),
            docid: userId(teamId),
            doc_name: teamName,
            doc_img: teamImg,
            userMedals: [],
            usertag: [],
            teamid: teamId,
            doc_des: teamDes.replace(/[^。]+。?/g, '<p>$&</p>'),
          },
          leader: counselor,
        },
      ]
    })

  newApi.anyone.onGet(glucoseEndpoints.getConsultants, ({ hosid, search, page, size, province }) => {
    // The hospital's id travels beside the row for the filter below and is dropped before the
    // answer.
    const all = [
      ...teams().map(({ row, leader }) => ({ row, hospitalId: leader.hospitalId })),
      ...approved().map((counselor) => ({ row: rowOf(counselor), hospitalId: counselor.hospitalId })),
    ]
    // A `hosid` that is missing or 0 lets every hospital through. `province` may also be the name
    // of a city.
    const found = all.filter(
      ({ row, hospitalId }) =>
        (!Number(hosid) || hospitalId === Number(hosid))
        && (!province || [row.hospital_province, row.hospital_city].includes(province))
        && `${row.doc_name}${row.hospital}`.includes(search),
    )
    // Pages are cut after filtering, so a page is not thinned out by rows that do not match.
    return pageOf(found, page, size).map(({ row }) => row)
  })

  main.anyone.onGet(glucoseEndpoints.GetHospital, ({ province, city }) => {
    const there = approved().filter((counselor) => counselor.province === province && counselor.city === city)
    // The map keeps each hospital once, however many of its counselors are found.
    return [...new Map(there.map(({ hospitalId, hospital }) => [hospitalId, hospital]))].map(([hosid, hosname]) => ({
      hosid,
      hosname,
    }))
  })

  main.patients.on(glucoseEndpoints.UnionConsultantByUser, ({ docid }, patient) => {
    const counselor = approved().find(({ userNumber }) => sameId(userNumber, docid))
    // A refusal has to come before the lines below, so that a failed choice leaves the patient
    // unchanged.
    const { id } =
      counselor
      ?? teams().find(({ row }) => sameId(row.docid, docid))?.leader
      ?? refuse(refusalCode.refused, '该咨询师暂时不能选择')
    patient.counselorId = id
    // Starts the care afresh, even when the same counselor is chosen again: the remark is emptied
    // and the joining time is now.
    Object.assign(careOf(patient), { remark: '', joinedAt: timeText(world.now()) })
    // No counselor found directly means that the `docid` was a team's.
    teamChoiceOf(patient).isTeam = !counselor
    return issueToken(patient)
  })
}
