/*
 * Answers what a counselor sees and changes on the page of one patient. Nearly every request names
 * the patient by an id, which patientFor turns into the patient for the user who asks; the rest
 * works on that object. Remarks, attention and time slots are changed in the stored objects, so
 * later requests find the new values.
 */
import { hospitalData } from '@/api/hospitalData'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientInfo } from '@/api/patientInfo'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { careOf } from '../patientGroup/care'
import { groupsOf } from '../patientGroup/data'
import { meterOf } from '../glucoseMeter/data'
import { timeSlotsOf } from '../glucoseTimeSlots/data'
import { attentionOf, permissionsFor, profileOf } from './data'

/** A single patient, as the counselor sees them. */
export default function patientDetail({ main, newApi: { counselors }, world }: LocalServers) {
  // The profile is wrapped in a list of one.
  counselors.onGet(patientDetailEndpoints.PatientDetail, ({ bbsid, UserID }, counselor) => [
    profileOf(patientFor(counselor, { BbsuserId: bbsid, UserId: UserID }), counselor),
  ])
  counselors.onGet(
    patientInfo.getPatientSso,
    ({ bbsid }, counselor) => patientFor(counselor, { BbsuserId: bbsid }).ssoId,
  )
  counselors.onGet(patientDetailEndpoints.getBindConsultantInfo, ({ bbsid }, counselor) => {
    const { counselorId } = patientFor(counselor, { BbsuserId: bbsid })
    // A patient without a counselor gives an empty name.
    return { doc_name: world.users.all.find(({ id }) => id === counselorId)?.name ?? '' }
  })
  counselors.onGet(patientDetailEndpoints.getAction, ({ pat_bbsid }, counselor) =>
    permissionsFor(patientFor(counselor, { BbsuserId: pat_bbsid }), counselor),
  )
  counselors.on(patientDetailEndpoints.unBind, ({ pat_bbsid }, counselor) => {
    const patient = patientFor(counselor, { BbsuserId: pat_bbsid })
    // Checked before anything changes, so a refused request leaves groups and counselor as they
    // were.
    if (!permissionsFor(patient, counselor).permission_unbind_patient)
      refuse(refusalCode.refused, '没有删除该患者的权限')
    // The groups hold patients on their own; clearing counselorId alone would leave the patient in
    // them.
    for (const { members } of groupsOf(counselor).own) members.delete(patient)
    patient.counselorId = undefined
  })

  counselors.onGet(patientDetailEndpoints.GetAttentionStatus, ({ bbsid, yhbh }, counselor) =>
    attentionOf(counselor).has(patientFor(counselor, { BbsuserId: bbsid, UserId: yhbh }).id),
  )
  counselors.on(patientDetailEndpoints.SetAttentionStatus, ({ bbsid, yhbh, status }, counselor) => {
    const { id } = patientFor(counselor, { BbsuserId: bbsid, UserId: yhbh })
    // The set belongs to the counselor, so attention from one says nothing about another. Setting
    // the same status twice changes nothing.
    if (status) attentionOf(counselor).add(id)
    else attentionOf(counselor).delete(id)
  })
  counselors.on(patientDetailEndpoints.SetPatientNameRemark, ({ bbsid, yhbh, remark }, counselor) => {
    careOf(patientFor(counselor, { BbsuserId: bbsid, UserId: yhbh })).remark = remark
  })

  // Only names are stored, so the relation follows from the position: the first two are children,
  // the others siblings.
  counselors.onGet(patientDetailEndpoints.getPatientFriend, ({ patbbs }, counselor) =>
    careOf(patientFor(counselor, { BbsuserId: patbbs })).relatives.map((friendName, index) => ({
      friendHeadimg: '',
      friendName,
      relationType: index < 2 ? '子女' : '兄弟姐妹',
    })),
  )
  // The device is derived from the complications: a patient with 高血压 has one, and others get null.
  counselors.onGet(patientDetailEndpoints.getSphygmomanometer, ({ patbbs }, counselor) =>
    patientFor(counselor, { BbsuserId: patbbs }).complications.includes('高血压') ? { imei: '868120000000001' } : null,
  )
  counselors.onGet(patientDetailEndpoints.getAutoReplyPatMessage, () => [])
  main.onGet(patientDetailEndpoints.getSourceName, ({ bbsid }, user) =>
    meterOf(patientFor(user, { BbsuserId: bbsid })) ? '医院赠送' : '',
  )
  // True for the sample counselor alone.
  main.onGet(
    hospitalData.HasInHospitalTab,
    (_, user) => user.role === '1' && sameId(user.id, world.users.sample('counselor').id),
  )

  counselors.onGet(patientDetailEndpoints.patientdetailGetSugarTimeSlot, ({ patbbs }, counselor) =>
    timeSlotsOf(patientFor(counselor, { BbsuserId: patbbs })),
  )
  // The patient's id is taken out first, so that only slots are written. Slots that the request
  // leaves out keep their values.
  counselors.on(patientDetailEndpoints.patientdetailSetSugarTimeSlot, ({ patbbsid, ...slots }, counselor) => {
    Object.assign(timeSlotsOf(patientFor(counselor, { BbsuserId: patbbsid })), slots)
  })
  counselors.on(patientDetailEndpoints.patientdetailSetMyPatientSugarTimeSlot, (slots, counselor) => {
    // Copies the slots into each patient's own object, so one patient can still be changed alone
    // afterwards.
    for (const patient of world.users.patientsOf(counselor)) Object.assign(timeSlotsOf(patient), slots)
  })
}
