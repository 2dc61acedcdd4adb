import { mayExert } from './prescriptions'
import type { ReportFigures } from './reportFigures'

type Condition = (patient: ReportFigures) => boolean

interface Assessment<Paragraph> {
  title: string
  paragraphs: readonly Paragraph[]
  /** The patient's complications are named above the text. */
  namesComplications?: true
}

interface AssessmentRule extends Assessment<string | { when: Condition; text: string }> {
  when: Condition
}

/** What a report says of its figures, in this order. The bounds stand beside the words, so that a physician can review both. */
const assessments: readonly AssessmentRule[] = [
  {
    title: '病程',
    when: ({ bc, mayRead }) => bc < 5 && mayRead('a short course is mild'),
    paragraphs: [
      '评估：您的病程较短，胰岛功能受损程度较轻，通过饮食和运动，或配合降糖药物，就可以把血糖控制得很好。请您积极配合医生治疗，保持良好的生活习惯，避免高血糖对身体造成伤害，不要掉以轻心。',
    ],
  },
  {
    title: '病程',
    when: ({ bc }) => bc >= 5,
    paragraphs: [
      {
        when: ({ mayRead }) => mayRead('treatment of type 2'),
        text: '评估：病程超过5年的2型糖尿病患者，胰岛功能大多有所减退，仅靠饮食和运动往往难以达标，需要在医生指导下配合药物或胰岛素治疗，避免高血糖对身体造成伤害、引发并发症。',
      },
      '您的病程较长，建议您定期到医院做并发症检查，重点检查眼睛、心脑血管、神经、足部和肾脏。',
    ],
  },
  {
    title: 'BMI',
    when: ({ BMI, hasNormalWeight, mayRead }) => BMI < 24 && hasNormalWeight && mayRead('rules for adults'),
    paragraphs: ['评估：您的体重属于正常，请继续保持'],
  },
  {
    title: 'BMI',
    when: ({ BMI, mayRead }) => BMI >= 24 && mayRead('rules for adults'),
    paragraphs: [
      '评估：您的体重偏高。超重和肥胖会造成胰岛素抵抗，是血糖升高、难以控制的主要原因之一。',
      '建议您，饮食上坚持低脂、低糖、低盐、高纤维，少吃垃圾食品。',
      { when: mayExert, text: '同时增加活动，每天至少进行20分钟中等强度的运动。' },
    ],
  },
  {
    title: '入院血糖',
    when: ({ rkxt, rcxt2 }) => rkxt > 10 || rcxt2 > 20,
    paragraphs: [
      '评估：您入院前的血糖控制得不好。',
      {
        when: ({ mayRead }) => mayRead('treatment of type 2'),
        text: '请您按照“五架马车”的方法管理血糖：控制饮食总量，坚持运动，监测血糖，戒烟限酒。',
      },
    ],
  },
  {
    title: '离院血糖',
    when: ({ lkxt, lcxt2 }) => lkxt > 7 && lcxt2 > 10,
    paragraphs: [
      '评估：您离院时的血糖达标情况还不够理想。控制血糖是一个长期的过程，请您坚持下去，离院后遵照医嘱治疗，定期回院复查，医护团队会一直支持您。',
    ],
  },
  {
    title: '血压',
    when: ({ szyL, ssyH }) => szyL > 90 || ssyH > 140,
    paragraphs: [
      '评估：您的血压偏高。糖尿病合并高血压，会增加心血管疾病、脑卒中、肾脏疾病和视网膜病变的风险，并使死亡率上升。',
      {
        when: ({ mayRead }) => mayRead('rules for adults'),
        text: '合理饮食、规律运动、戒烟、少盐和控制体重，都有助于降低血压。',
      },
    ],
  },
  {
    title: '血压',
    when: ({ szyL, ssyH, hasNormalPressure, mayRead }) =>
      szyL <= 90 && ssyH <= 140 && hasNormalPressure && mayRead('rules for adults'),
    paragraphs: ['评估：您的血压正常，请继续保持'],
  },
  {
    title: '总胆固醇、甘油三酯、低密度脂蛋白',
    when: ({ tc, tg, ldl, mayRead }) => (tc > 4.5 || tg > 1.7 || ldl >= 1.8) && mayRead('rules for adults'),
    paragraphs: [
      '评估：血脂偏高会加重高血压和糖尿病，可能引起脂肪肝、肝硬化，也是动脉粥样硬化的主要危险因素。请您首先坚持低脂饮食，其次进行适当的运动，最后在医生指导下进行药物治疗。',
    ],
  },
  {
    title: '并发症与合并症',
    when: ({ complications }) => complications.length > 0,
    namesComplications: true,
    paragraphs: [
      '评估：在控制血糖的同时，请您警惕其他疾病的发生，饮食、运动和用药都遵照医嘱，并定期到医院做并发症检查，这样才能保证生活质量，延长寿命。',
    ],
  },
]

export const assess = (patient: ReportFigures): Assessment<string>[] =>
  assessments
    .filter(({ when }) => when(patient))
    .map(({ title, paragraphs, namesComplications }) => ({
      title,
      namesComplications,
      paragraphs: paragraphs.flatMap((paragraph) => {
        if (typeof paragraph === 'string') return paragraph
        return paragraph.when(patient) ? paragraph.text : []
      }),
    }))
