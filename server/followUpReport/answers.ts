/*
 * Lets users read questionnaires and patients fill them in. A filled one is stored with its
 * patient and announced by a card in a chat; the card carries the report's id, with which the chat
 * later asks whose report it is. Lists send the records without answers, which are fetched one
 * report at a time.
 */
import { followUpReportEndpoints } from '@/api/followUpReport'
import { bbsuserId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor, patientsFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { chatsOf, say } from '../hub/chats'
import { messageType } from '../hub/messageType'
import { timeText } from '../world/times'
import type { User } from '../world/users'
import { fieldsOf, filledReportsOf, templates } from './data'

/** The questionnaires with which counselors follow their patients up. */
export default function followUpReport({ main, world }: LocalServers) {
  // Both ids are compared as text, so a number and the same digits from a query string match.
  const templateOf = (id: unknown) =>
    templates.find(({ BBBH }) => String(BBBH) === String(id)) ?? refuse(refusalCode.refused, '问卷不存在')

  /** A filled questionnaire, for those who may see it. */
  function filled(user: User, id: unknown) {
    // Searches only the patients that `patientsFor` grants the user. A report of anyone else looks
    // the same as one that does not exist.
    for (const patient of patientsFor(user)) {
      const report = filledReportsOf(patient).find(({ SJBH }) => String(SJBH) === String(id))
      if (report) return { patient, report }
    }
    return undefined
  }

  main.onGet(followUpReportEndpoints.GetReportList, ({ pageIndex, pageSize }) => pageOf(templates, pageIndex, pageSize))
  main.onGet(followUpReportEndpoints.GetRerpotFiled, ({ reportId }) => fieldsOf(templateOf(reportId)))

  main.patients.on(followUpReportEndpoints.SavePatientReport, ({ reportId, reportData, type }, patient) => {
    const { BBMC, ZDZS } = templateOf(reportId)
    // The count shows whether the answers fit the template: five answers to a questionnaire of six
    // questions are refused.
    if (reportData.length !== ZDZS) refuse(refusalCode.refused, '问卷已更新，请重新填写')
    const SJBH = world.nextId()
    const CZSJ = timeText(world.now())
    // Put in front, because the list runs from the latest to the oldest. It is stored before the
    // counselor is looked up, so a patient without one keeps the report and merely sends no card.
    filledReportsOf(patient).unshift({ SJBH, BBMC, ZDZS, CZYH: patient.name, CZSJ, fields: [...reportData] })

    const counselor = world.users.counselorOf(patient)
    if (!counselor) return
    const chats = chatsOf(world)
    // Type 2 looks for the patient's group chat that has the counselor as a member. Without such a
    // group, or with another type, the card goes to the chat between the two.
    const group =
      type === 2
      && chats.all.find(({ group, members }) => group?.patientId === patient.id && members.includes(counselor.id))
    const card = { Type: messageType.questionnaire, Title: `[已填写]${BBMC}`, Describe: CZSJ, ExtraId: SJBH }
    say(world, group || chats.between(patient.id, counselor.id), patient, card)
  })

  main.onGet(followUpReportEndpoints.GetPatientReportList, ({ bbsUserId, pageIndex, pageSize }, user) =>
    pageOf(filledReportsOf(patientFor(user, { BbsuserId: bbsUserId })).map(recordOf), pageIndex, pageSize),
  )
  main.counselors.onGet(followUpReportEndpoints.GetDoctorCustomReportList, ({ pageIndex, pageSize }, counselor) => {
    const reports = patientsFor(counselor).flatMap(filledReportsOf)
    // `flatMap` has made a new array, so sorting leaves each patient's own list alone.
    reports.sort((one, other) => other.CZSJ.localeCompare(one.CZSJ))
    return pageOf(reports.map(recordOf), pageIndex, pageSize)
  })
  main.onGet(
    followUpReportEndpoints.GetPatientReportInfo,
    ({ dataId }, user) => filled(user, dataId)?.report.fields ?? refuse(refusalCode.refused, '问卷不存在'),
  )
  main.onGet(followUpReportEndpoints.GetChatMessageReportInfo, ({ Id }, user) => {
    // A report that is not found gives zeros here, whereas `GetPatientReportInfo` refuses.
    const found = filled(user, Id)
    return { DataId: found?.report.SJBH ?? 0, UserId: found?.patient.id ?? bbsuserId(0) }
  })
}

const recordOf = ({ SJBH, BBMC, ZDZS, CZYH, CZSJ }: ReturnType<typeof filledReportsOf>[number]) => ({
  SJBH,
  BBMC,
  ZDZS,
  CZYH,
  CZSJ,
})
