import { sugarPlanEndpoints, type WeeklyTestPlan } from '@/api/sugarPlan'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { planRemarkOf, suggestionsOf, targetOf, testPlanOf } from './data'

const noPlan: WeeklyTestPlan = [[], []]

/** What a patient aims at, when to measure, and the counselor's advice. Where no patient is named, a counselor has none. */
export default function sugarPlan({ main, newApi }: LocalServers) {
  newApi.onGet(sugarPlanEndpoints.getPatientSugarRange, ({ yhbh }, user) =>
    targetOf(patientFor(user, { UserId: yhbh })),
  )
  newApi.onGet(sugarPlanEndpoints.getSugarPlan, (_, user) => (user.role === '3' ? testPlanOf(user) : noPlan))
  newApi.onGet(sugarPlanEndpoints.getDailySuggests, (_, user) => (user.role === '3' ? suggestionsOf(user) : []))
  main.on(sugarPlanEndpoints.getWeekSuggestRemark, ({ userid, pat_bbsid }, user) =>
    user.role === '1' && !pat_bbsid && !Number(userid)
      ? ''
      : planRemarkOf(patientFor(user, { BbsuserId: pat_bbsid, UserId: userid })).text,
  )
  main.on(sugarPlanEndpoints.setWeekSuggestRemark, ({ yhbh, pat_bbsid, remark }, user) => {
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
}
