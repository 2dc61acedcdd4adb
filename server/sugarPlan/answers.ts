/*
 * Answers requests about glucose targets, weekly test plans, remarks and daily advice. Most
 * handlers turn the ids of the request into a patient through `patientFor`, then read or change
 * that patient's record from `./data`. Changes are made inside the record, so patients and
 * counselors, who come in through different registrations, meet the same data.
 */
import { sugarPlanEndpoints, type WeeklyTestPlan } from '@/api/sugarPlan'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { adviceKinds, commonAdvice, planRemarkOf, suggestionsOf, targetOf, testPlanOf } from './data'

/**
 * Has the shape of a test plan without periods or days. It is shared by the requests of users who
 * are not patients, so it must not be changed in place.
 */
const noPlan: WeeklyTestPlan = [[], []]

/** What patients aim at, when they measure, and their counselor's advice. Counselors have no plan of their own. */
export default function sugarPlan({ main, newApi, world }: LocalServers) {
  newApi.onGet(sugarPlanEndpoints.getPatientSugarRange, ({ yhbh }, user) =>
    targetOf(patientFor(user, { UserId: yhbh })),
  )
  newApi.onGet(sugarPlanEndpoints.getSugarPlan, (_, user) => (user.role === '3' ? testPlanOf(user) : noPlan))
  newApi.onGet(sugarPlanEndpoints.getDailySuggests, (_, user) => (user.role === '3' ? suggestionsOf(user) : []))
  // A counselor who names no patient gets an empty remark. `Number` makes a missing id NaN and '0'
  // zero, and both count as no id.
  main.on(sugarPlanEndpoints.getWeekSuggestRemark, ({ userid, pat_bbsid }, user) =>
    user.role === '1' && !pat_bbsid && !Number(userid)
      ? ''
      : planRemarkOf(patientFor(user, { BbsuserId: pat_bbsid, UserId: userid })).text,
  )
  main.on(sugarPlanEndpoints.setWeekSuggestRemark, ({ yhbh, pat_bbsid, remark }, user) => {
    // There is no return here: the line below relies on `refuse` not coming back.
    if (user.role !== '1') refuse(refusalCode.refused, '只有咨询师可以修改')
    planRemarkOf(patientFor(user, { BbsuserId: pat_bbsid, UserId: yhbh })).text = remark
  })
  main.on(sugarPlanEndpoints.getWeekSuggestCommonWords, () =>
    [
      '餐后血糖从吃第一口饭开始计时，两小时后再测。',
      '测血糖前用温水洗手，不要用力挤压手指。',
      '感到心慌、出汗时立即加测一次。',
    ].map((label) => ({ label })),
  )

  const { counselors } = newApi
  counselors.onGet(sugarPlanEndpoints.getConsultantSugarRange, ({ yhbh }, counselor) =>
    targetOf(patientFor(counselor, { UserId: yhbh })),
  )
  counselors.on(sugarPlanEndpoints.SetBloodSugarHighLowValue, ({ yhbh, cqg, cqd, chg, chd, refer }, counselor) => {
    // Targets are kept as text with one decimal, like the general target: 7 becomes '7.0'.
    const text = (value: number) => value.toFixed(1)
    const values = { cqgxt: text(cqg), cqdxt: text(cqd), chgxt: text(chg), chdxt: text(chd), refer }
    Object.assign(targetOf(patientFor(counselor, { UserId: yhbh })), values)
  })
  counselors.onGet(sugarPlanEndpoints.WeekSuggest, ({ yhbh, bbsid }, counselor) =>
    testPlanOf(patientFor(counselor, { BbsuserId: bbsid, UserId: yhbh })),
  )
  counselors.on(sugarPlanEndpoints.SetWeekSuggest, (days, counselor, { query }) => {
    if (days.length !== 7) refuse(refusalCode.refused, '方案不完整')
    // A plan is a pair of period names and days. Only the days are replaced; the names at index 0
    // stay.
    testPlanOf(patientFor(counselor, { BbsuserId: query.bbsid }))[1] = days
  })
  counselors.onGet(sugarPlanEndpoints.DailySuggest, ({ yhbh, bbsid }, counselor) =>
    suggestionsOf(patientFor(counselor, { BbsuserId: bbsid, UserId: yhbh })),
  )
  counselors.on(sugarPlanEndpoints.SetDailySuggest, ({ bbsid, suggesTypeID, content }, counselor) => {
    const group = suggestionsOf(patientFor(counselor, { BbsuserId: bbsid })).find(
      ({ SuggesTypeID }) => SuggesTypeID === suggesTypeID,
    )
    if (!group) return refuse(refusalCode.refused, '请选择类别')
    group.DailySugges.push({ ID: world.nextId(), Content: content })
  })
  counselors.on(sugarPlanEndpoints.DelDailySuggest, ({ id, bbsid }, counselor) => {
    // The id is looked for in every group, as the request names none. An unknown id changes
    // nothing.
    for (const group of suggestionsOf(patientFor(counselor, { BbsuserId: bbsid })))
      group.DailySugges = group.DailySugges.filter(({ ID }) => ID !== id)
  })
  // Ids are positions plus one, as in `suggestionsOf`, so both lists have to keep the same order:
  // 运动建议 is 2 in each.
  main.on(sugarPlanEndpoints.DailySuggestOptions, () =>
    adviceKinds.map((SuggesTypeName, index) => ({ SuggesTypeID: index + 1, SuggesTypeName })),
  )
  main.on(sugarPlanEndpoints.FastDailyTypeSugges, () => commonAdvice)
}
