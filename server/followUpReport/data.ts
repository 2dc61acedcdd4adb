/*
 * Holds the questionnaires as compact text and derives three things from them: `templates` for the
 * lists, blank questions through `fieldsOf`, and sample reports through `filledReportsOf`. New
 * reports are added to the list that `filledReportsOf` returns, so it must stay the same list for
 * a patient.
 */
import type { FollowUpField, FollowUpRecord, FollowUpTemplate } from '@/api/followUpReport'
import { careOf } from '../patientGroup/care'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { isNew, type Patient } from '../world/users'

/**
 * The hospital's questionnaires, the latest first. A question begins with its `ZDLXBH`, after a star where an answer is
 * required; its options follow.
 */
const questionnaires: readonly (readonly [title: string, about: string, ...questions: string[]])[] = [
  [
    '糖尿病月度随访',
    '了解近一个月的血糖、用药和生活方式',
    '*4最近一个月低血糖次数|没有|1～2次|3次及以上',
    '*2最近一次空腹血糖（mmol/L）',
    '3最近一次化验糖化血红蛋白的日期',
    '*5正在使用的治疗方式|饮食和运动|口服药|胰岛素',
    '1漏服药物最多的时间',
    '6还想告诉咨询师的情况',
  ],
  [
    '低血糖事件调查',
    '最近是否出现过心慌、出汗、手抖',
    '*3发生日期',
    '*5当时的感觉|心慌|出汗|手抖|头晕|没有感觉',
    '2当时的血糖（mmol/L）',
    '4怎样缓解|吃糖或甜饮料|吃正餐|去医院|自行缓解',
  ],
  ['胰岛素注射随访', '注射部位、针头更换和剂量调整', '*5注射部位|腹部|大腿|上臂|臀部', '*4针头多久更换|每次|每天|更久'],
  ['饮食习惯调查', '三餐时间、主食量与加餐', '*4三餐是否定时|定时|偶尔不定时|不定时', '2每餐主食（克）', '1常吃的加餐'],
  [
    '运动情况随访',
    '每周运动的次数、时间和强度',
    '*2每周运动次数',
    '2每次运动时间（分钟）',
    '5运动方式|快走|太极|游泳|骑车',
  ],
  ['足部自查', '皮肤、感觉和鞋袜，每月一次', '*4双脚有伤口吗|没有|有', '*4双脚发麻吗|没有|偶尔|经常', '6其他发现'],
  ['睡眠质量调查', '入睡、夜醒与白天精神状态', '*2每晚睡眠时间（小时）', '4夜里醒来几次|没有|1～2次|3次及以上'],
  ['高血压合并随访', '家庭血压、服药与头晕情况', '*2收缩压（mmHg）', '*2舒张压（mmHg）', '4是否头晕|没有|有'],
  ['妊娠期血糖随访', '孕周、空腹与餐后血糖、胎动', '*2孕周', '*2空腹血糖（mmol/L）', '2餐后两小时血糖（mmol/L）'],
  ['出院后两周随访', '出院带药是否按时服用，复诊安排', '*4按时服药吗|是|偶尔忘记|已停药', '3预约复诊日期'],
  ['血糖仪使用反馈', '试纸、校准与数据上传', '*4数据能自动上传吗|能|有时不能|不能', '6遇到的问题'],
  ['视力与眼底随访', '近一年是否做过眼底检查', '*4近一年做过眼底检查吗|做过|没有', '3检查日期'],
  ['情绪与压力问卷', '与疾病相处的感受，没有对错之分', '4最近心情|轻松|一般|低落', '6想说的话'],
  ['老年患者照护调查', '由家属协助填写', '*1照护人姓名', '4能自己测血糖吗|能|需要帮助'],
]

/**
 * The id comes from the place, 7100 for the first, so inserting a questionnaire in front shifts
 * the ids after it. `ZDZS` is the count that a submission must match.
 */
export const templates: readonly FollowUpTemplate[] = questionnaires.map(([BBMC, BBSM, ...questions], index) => ({
  BBBH: 7100 + index,
  BBMC,
  BBSM,
  ZDZS: questions.length,
}))

/** The questions of a questionnaire as nobody has answered them yet. */
export function fieldsOf(template: FollowUpTemplate): FollowUpField[] {
  // `indexOf` compares identity: pass an element of `templates`, as a copy would yield no
  // questions.
  const [, , ...questions] = questionnaires[templates.indexOf(template)] ?? []
  return questions.map((question) => {
    // `*2孕周` splits into the star, type 2 and the text `孕周`. In `*4双脚有伤口吗|没有|有` the text before
    // the first bar is the question, and the two options get the numbers 1 and 2.
    const [, star, type = '', text = ''] = /^(\*?)(\d)(.*)$/.exec(question) ?? []
    const [ZDMC = '', ...options] = text.split('|')
    return {
      ZDMC,
      ZDLXBH: Number(type),
      SFBT: star ? '1' : '0',
      XXNR: '',
      zdxxxx: options.map((XXMC, place) => ({ ZDXXBH: place + 1, XXMC, IsChecked: false })),
    }
  })
}

/**
 * Keeps the answers beside the data that the lists show.
 */
interface FilledReport extends FollowUpRecord {
  fields: FollowUpField[]
}

/**
 * Matched by place to the types 2, 1 and 6 in `filledReportsOf`: type 2 gets `6.4`, type 1 `早餐后`,
 * type 6 the thanks.
 */
const answers = ['6.4', '早餐后', '一切都好，谢谢关心。']

/** What a patient has filled in, the latest first. */
export const filledReportsOf = perOwner((patient: Patient, world): FilledReport[] => {
  const random = world.random('filled questionnaires', patient.id)
  if (isNew(patient) || !patient.counselorId) return []
  const isSample = patient === world.users.sample('patient')
  // The sample patient gets up to three reports, others at most one. Their ages fall into 1 to 20,
  // 31 to 50 and 61 to 80 days; as these spans do not overlap, the latest stays first.
  const filled = templates.slice(0, isSample ? 3 : random.whole(0, 1)).map((template, place) => ({
    SJBH: world.nextId(),
    BBMC: template.BBMC,
    ZDZS: template.ZDZS,
    CZYH: patient.name,
    CZSJ: timeText(daysBefore(world.now(), place * 30 + random.whole(1, 20), 19, random.whole(0, 59))),
    fields: fieldsOf(template).map((field) => {
      // `Math.max` keeps the range valid for a question without options, where the draw ticks
      // nothing.
      const chosen = random.whole(1, Math.max(1, field.zdxxxx.length))
      const isText = !field.zdxxxx.length
      const day = timeText(daysBefore(world.now(), 40)).slice(0, 10)
      return {
        ...field,
        ...(isText && { XXNR: field.ZDLXBH === 3 ? day : (answers[[2, 1, 6].indexOf(Number(field.ZDLXBH))] ?? '') }),
        ...(field.ZDLXBH === 4 && { XXBH: chosen }),
        zdxxxx: field.zdxxxx.map((option) => ({ ...option, IsChecked: option.ZDXXBH === chosen })),
      }
    }),
  }))
  // Drops reports older than the patient's care, so even the sample patient may have fewer than
  // three.
  return filled.filter(({ CZSJ }) => CZSJ >= careOf(patient).joinedAt)
})
