/*
 * Answers who looks after a patient, what team that counselor belongs to, and ends the bond on
 * request. Cards are put together on each call from the counselor, profile, medals and team, so
 * they follow changes made elsewhere. The bond itself is `counselorId` on the patient, and the
 * team choice is kept beside it, so both have to change together.
 */
import { type ConsultantCard, consultantEndpoints } from '@/api/consultant'
import { sameId } from '@/common/ids'
import { tagsOf } from '../account/data'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { profileOf } from '../counselorProfile/data'
import { medalsOf } from '../medal/data'
import { everybodyIn, findTeam, teamChoiceOf, teamOf } from '../team/data'
import { type Counselor, type User } from '../world/users'

/** Who looks after a patient. */
export default function consultant({ newApi, world }: LocalServers) {
  // Only patients, role 3, have a counselor; for others the result is undefined.
  const ofUser = (user: User) => (user.role === '3' ? world.users.counselorOf(user) : undefined)

  // The viewer matters only for `show_team`: the counselor must have a team, and the viewer must
  // be a patient who has chosen it.
  function cardOf(counselor: Counselor, viewer: User): ConsultantCard {
    const team = teamOf(counselor)
    return {
      id: counselor.userNumber,
      bbsId: counselor.id,
      doc_bbsid: counselor.id,
      doc_name: profileOf(counselor).nickname,
      doc_img: counselor.avatar,
      headimg: team?.teamImg ?? '',
      hospital: counselor.hospital,
      hospital_province: counselor.province,
      hospital_city: counselor.city,
      userMedal: medalsOf(counselor),
      usertag: tagsOf(counselor),
      teamid: team?.teamId ?? 0,
      team_name: team?.teamName ?? '',
      show_team: !!team && viewer.role === '3' && teamChoiceOf(viewer).isTeam,
    }
  }

  newApi.onGet(consultantEndpoints.getPatientConsultantInfo, ({ bbsid }, user) => {
    // An absent `bbsid`, 0 or a text that is no number means the caller's own counselor.
    const found = Number(bbsid) ? world.users.counselors().find(({ id }) => sameId(id, bbsid)) : ofUser(user)
    // Null is a regular answer here, for a patient without a bond or an unknown id.
    return found ? cardOf(found, user) : null
  })

  const teamFor = (id: string) => findTeam(world, id) ?? refuse(refusalCode.refused, '该团队已不存在')

  newApi.onGet(consultantEndpoints.getTeamInfo, ({ teamid }) => {
    const { name, about, leader } = teamFor(teamid)
    return { team_name: name, team_des: about, hospital_province: leader.province, hospital_city: leader.city }
  })
  newApi.onGet(consultantEndpoints.getTeamDescriptionMembers, ({ teamid }) =>
    everybodyIn(teamFor(teamid)).map((member) => ({
      docid: member.userNumber,
      doc_bbsid: member.id,
      doc_name: profileOf(member).nickname,
      doc_img: member.avatar,
      position: member.position,
      hospital: member.hospital,
      personalProfile: profileOf(member).introduction,
      userMedal: medalsOf(member),
    })),
  )

  newApi.patients.onGet(consultantEndpoints.isUnBindConsultant, (_, patient) => !!patient.counselorId)
  newApi.patients.on(consultantEndpoints.unBindConsultant, (_, patient) => {
    if (!patient.counselorId) refuse(refusalCode.refused, '您还没有绑定咨询师')
    delete patient.counselorId
    // The team choice belonged to the former counselor; left on, it would show the next
    // counselor's team unasked.
    teamChoiceOf(patient).isTeam = false
  })
}
