import { glucosePeriods } from '@/api/glucoseRules'
import type { DailySuggestionGroup, GlucoseTarget, WeeklyTestPlan } from '@/api/sugarPlan'
import { perOwner } from '../world/collections'
import { isNew, type Patient } from '../world/users'

const weekdays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

/** New patients have heard nothing from their counselor yet. */
const isGuided = (patient: Patient): boolean => !!patient.counselorId && !isNew(patient)

/** What counselors usually plan: fasting every day, after meals and at bedtime on some days. */
const daysOf: Readonly<Record<string, string>> = {
  早餐前: weekdays.join(),
  早餐后: '周一,周三,周五',
  午餐后: '周二,周六',
  晚餐后: '周一,周四,周日',
  睡前: '周三,周六',
}

export const testPlanOf = perOwner((patient: Patient): WeeklyTestPlan => [
  glucosePeriods.map(({ name }) => ({ TimeLimitName: name })),
  weekdays.map((day) => ({
    WeekName: day,
    TimeLimits: glucosePeriods.map(({ name }) => ({
      TimeLimitName: name,
      Value: isGuided(patient) && !!daysOf[name]?.includes(day),
    })),
  })),
])

/** In mmol/L: what adults with diabetes aim at unless the counselor says otherwise. */
export const generalTarget: Readonly<GlucoseTarget> = {
  cqdxt: '3.9',
  cqgxt: '7.0',
  chdxt: '3.9',
  chgxt: '10.0',
  refer: 2,
}

export const targetOf = perOwner((_: Patient): GlucoseTarget => ({ ...generalTarget }))

/** The counselor's remark on the plan. */
export const planRemarkOf = perOwner((patient: Patient) => ({
  text: isGuided(patient) ? '餐后血糖从吃第一口饭开始计时，两小时后再测。' : '',
}))

export const suggestionsOf = perOwner((patient: Patient, world): DailySuggestionGroup[] =>
  [
    ['饮食建议', ['主食粗细搭配，每餐不超过一个拳头大小', '先吃蔬菜，再吃肉，最后吃主食']],
    ['运动建议', ['晚饭后一小时快走三十分钟，随身带几颗糖']],
    ['用药建议', ['二甲双胍随餐服用，不要自行停药']],
    ['监测建议', []],
  ].map(([name, advice], index) => ({
    SuggesTypeID: index + 1,
    SuggesTypeName: String(name),
    DailySugges: (isGuided(patient) ? [advice].flat() : []).map((Content = '') => ({ ID: world.nextId(), Content })),
  })),
)

export const adviceKinds = ['饮食建议', '运动建议', '用药建议', '监测建议']

export const commonAdvice = [
  ['饮食建议', ['每餐七八分饱，细嚼慢咽', '少喝粥，粥会使血糖升得快', '水果放在两餐之间吃']],
  ['运动建议', ['饭后一小时散步三十分钟', '运动前测血糖，低于5.5mmol/L先加餐']],
  ['用药建议', ['按时按量服药，漏服后不要补双倍']],
].map(([name, advice]) => ({
  SuggesTypeName: String(name),
  DailySugges: [advice].flat().map((Content = '') => ({ Content })),
}))
