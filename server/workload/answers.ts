/*
 * Registers the answers about workload on the two servers. The handlers take the works of one
 * patient or of a whole counselor from `./data`, narrow them by month, category or action, and
 * return a sum or a list of entries. No total is stored here: sums are made at each request, so
 * work added by `addOrderWork` or `addDailyWork` counts from the next request on.
 */
import { counselorWorkEndpoints, type WorkloadEntry, workloadEndpoints } from '@/api/workload'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor, patientsFor } from '../core/patientFor'
import { meterOf } from '../glucoseMeter/data'
import { workloadToEarn } from '../task/data'
import { poolOf } from '../withdrawal/data'
import { timeText } from '../world/times'
import { type Counselor, isApproved } from '../world/users'
import {
  categories,
  categoryIdOf,
  dailyTaskId,
  monthOf,
  orderActionId,
  sumOf,
  type Work,
  workloadOf,
  workOf,
} from './data'

/** What counselors and their patients bring in. */
export default function workload({ newApi: { counselors }, store, world }: LocalServers) {
  counselors.onGet(workloadEndpoints.patientWorkloadCount, ({ pat_bbs }, counselor) =>
    sumOf(workloadOf(patientFor(counselor, { BbsuserId: pat_bbs }))),
  )
  counselors.onGet(workloadEndpoints.patientWorkloadSerials, ({ pat_bbs, page, size }, counselor) =>
    pageOf(workloadOf(patientFor(counselor, { BbsuserId: pat_bbs })), page, size).map(
      ({ title, count_workload, created_at }) => ({ title, count_workload, created_at }),
    ),
  )
  store.onGet(counselorWorkEndpoints.GetMachineCount, ({ ssoUserId }, user) => {
    // An id that matches none of these patients gives the count 0, just like a patient without a
    // meter.
    const patient = patientsFor(user).find(({ ssoId }) => sameId(ssoId, ssoUserId))
    return [{ MachineCount: patient && meterOf(patient) ? 1 : 0 }]
  })

  // Both sides are "yyyy-MM" texts made by `timeText`, so the month turns at midnight on the
  // servers' clock and not in UTC.
  const ofThisMonth = (counselor: Counselor) =>
    workOf(counselor).filter((work) => monthOf(work) === timeText(world.now()).slice(0, 7))

  // Before the approval the answer is 0, whatever the tasks would bring.
  counselors.onGet(workloadEndpoints.countThisMonthWaitWorkLoad, (_, counselor) =>
    isApproved(counselor) ? workloadToEarn(counselor) : 0,
  )
  counselors.onGet(workloadEndpoints.getWorkloadPanel, (_, counselor) => {
    // The total and the categories share this one list. Each action's first digit is listed in
    // `categories`, so the category sums add up to `all`; an action with a new first digit would
    // count in the total only.
    const all = workOf(counselor)
    return {
      all: sumOf(all),
      current_month_add: sumOf(ofThisMonth(counselor)),
      can_withdrawal: poolOf(counselor, 1).workload,
      category: categories.map((category) => ({
        ...category,
        img: `/local/files/app/img/workload/${category.categoryid}.png`,
        count_workload: sumOf(all.filter((work) => categoryIdOf(work) === category.categoryid)),
      })),
    }
  })

  counselors.onGet(workloadEndpoints.getCategoryWorkloadEveryMonthDetail, ({ categoryid, year }, counselor) => {
    const works = workOf(counselor).filter(
      (work) => categoryIdOf(work) === Number(categoryid) && monthOf(work).startsWith(`${year}-`),
    )
    // One row stands for one action in one month. Two questionnaires in March 2024 share the row
    // "2024-03 12" and give 2 × 5 = 10. Since `workOf` sorts the latest first, the rows of the
    // latest month lead.
    const rowOf = (work: Work) => `${monthOf(work)} ${work.actionid}`
    return {
      count_workload: sumOf(works),
      detail: [...new Map(works.map((work) => [rowOf(work), work]))].map(([row, work]) => ({
        title: work.title,
        title_tag: [`${Number(monthOf(work).slice(5))}月`],
        count_workload: sumOf(works.filter((other) => rowOf(other) === row)),
        show_serial: work.actionid !== dailyTaskId, // daily tasks have no details to show
        actionid: work.actionid,
        yeay: Number(year),
        month: Number(monthOf(work).slice(5)),
      })),
    }
  })
  counselors.onGet(
    workloadEndpoints.getCategoryWorkloadMonthSerial,
    ({ actionid, year, month, page, size }, counselor) => {
      // `monthOf` gives two digits for the month, so "3" has to become "03"; unpadded, January to
      // September would match nothing.
      const works = workOf(counselor).filter(
        (work) => work.actionid === Number(actionid) && monthOf(work) === `${year}-${month.padStart(2, '0')}`,
      )
      return pageOf(works, page, size).map(entryOf)
    },
  )
  counselors.onGet(workloadEndpoints.currentMonthWorkloadDetail, (_, counselor) => ofThisMonth(counselor).map(entryOf))

  store.counselors.onGet(
    counselorWorkEndpoints.GetMyOrderAllListNewV2,
    ({ ssoUserId, adminUserId, page, pageSize }, counselor) => {
      // An id that is missing, 0 or not a number lifts the filter, and the orders of all patients
      // are listed.
      const isWanted = ({ patient }: Work) => !Number(ssoUserId) || sameId(patient?.ssoId, ssoUserId)
      // The id of another counselor empties the list instead of causing an error.
      const isOwn = !Number(adminUserId) || sameId(counselor.adminUserId, adminUserId)
      const orders = workOf(counselor).filter((work) => isOwn && work.actionid === orderActionId && isWanted(work))
      return pageOf(orders, page, pageSize).map(({ title, patient, created_at, count_workload }) => ({
        title,
        content: `会员：${patient?.name}`,
        created_at,
        workload: count_workload,
      }))
    },
  )
}

/**
 * Builds a title such as "03-05 陈建国 随访问卷". The counselor's own work has no patient, so the name
 * and its space drop out: "03-05 完成每日任务".
 */
const entryOf = ({ title, count_workload, created_at, patient }: Work): WorkloadEntry => ({
  title: `${created_at.slice(5, 10)} ${patient ? `${patient.name} ` : ''}${title}`,
  count_workload,
})
