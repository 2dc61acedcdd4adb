import type { GlucoseTarget } from '@/api/sugarPlan'
import { formatNumber } from '@/common/numberFormat'
import type { Block } from './blocks'
import type { ReportFigures } from './reportFigures'

type Rule<Advice> = Advice & { when: (patient: ReportFigures) => boolean }

const isBetween = (least: number, value: number, most: number) => least <= value && value <= most

/** Ranges in mmol/L, such as "4.4~6.1". */
export interface GlucoseTargets {
  fasting: string
  afterMeal: string
}

/** The first rule that fits counts. */
const glucoseTargets: readonly Rule<GlucoseTargets>[] = [
  {
    when: ({ bc, age }) => bc > 15 || age > 75,
    fasting: '7.8~10.0',
    afterMeal: '7.8~13.9',
  },
  {
    when: ({ sex, age, bc }) =>
      (sex === 1 && isBetween(60, age, 75)) || (sex === 2 && isBetween(50, age, 75)) || isBetween(2, bc, 15),
    fasting: '6.1~7.8',
    afterMeal: '7.8~10.0',
  },
  {
    when: ({ bc }) => bc < 2,
    fasting: '4.4~6.1',
    afterMeal: '6.1~7.8',
  },
]

type Bound = GlucoseTarget['cqdxt']

/**
 * The numbers of the presets for adults. For a child or in a pregnancy they do not count: they may have been set long
 * ago.
 */
const adultPresets = [1, 2, 3]

/** Years of diabetes, one example for each rule above. They stand in for an unknown number of years. */
const anyCourse = [1, 2, 16]

/**
 * The target that the counselor has set or, without one, the target for the patient's age, sex and years of diabetes.
 * If the sex or the years are unknown and would make a difference, there is none: a wrong target does harm.
 */
export function targetsFor(patient: ReportFigures, stored: GlucoseTarget | null): GlucoseTargets | undefined {
  if (stored && (patient.mayRead('rules for adults') || !adultPresets.includes(Number(stored.refer)))) {
    if ([stored.cqdxt, stored.cqgxt, stored.chdxt, stored.chgxt].some((bound) => !Number(bound))) return undefined
    const range = (low: Bound, high: Bound) => `${formatNumber(low, 1)}~${formatNumber(high, 1)}`
    return { fasting: range(stored.cqdxt, stored.cqgxt), afterMeal: range(stored.chdxt, stored.chgxt) }
  }
  if (!patient.mayRead('glucose goals')) return undefined
  const sexes = [1, 2].includes(patient.sex) ? [patient.sex] : [1, 2]
  const courses = Number.isNaN(patient.bc) ? anyCourse : [patient.bc]
  const [targets, ...others] = sexes.flatMap((sex) =>
    courses.map((bc) => glucoseTargets.find(({ when }) => when({ ...patient, sex, bc }))),
  )
  return others.every((other) => other === targets) ? targets : undefined
}

interface WeightAdvice {
  weightClass: string
  advice: (patient: ReportFigures) => string
  /** Only for patients who may exert themselves. */
  exercise?: string
}

const weightAdvice: readonly Rule<WeightAdvice>[] = [
  {
    when: ({ BMI }) => BMI <= 18.4,
    weightClass: 'BMI <=18.4(偏瘦)',
    advice: () => '建议:您的体重偏低，在控制血糖的同时，请注意加强营养，保证蛋白质的摄入。',
  },
  {
    when: ({ BMI }) => isBetween(18.5, BMI, 23.9),
    weightClass: 'BMI 18.5 ~ 23.9(正常)',
    advice: () => '建议：您的体重正常，请保持现有的生活方式和饮食习惯。',
  },
  {
    when: ({ BMI }) => isBetween(24, BMI, 27.9),
    weightClass: 'BMI 24.0 ~ 27.9(过重)',
    advice: () => '建议：您的体重超重，请改变生活方式，限制总热量的摄入，体重至少减轻5%。',
    exercise:
      '每天选择适合自己的方式运动30~50分钟，例如慢跑、动感单车、游泳、太极拳，循序渐进，持之以恒，并且不要熬夜。',
  },
  {
    when: ({ BMI }) => BMI >= 28,
    weightClass: 'BMI>=28.0（肥胖）',
    advice: ({ mayRead }) => {
      const greens = mayRead('much potassium') ? '，多吃富含维生素、矿物质和膳食纤维的新鲜蔬菜以及低糖水果' : ''
      return `建议：您的体重属于肥胖。肥胖会加重胰岛素抵抗，使血糖更难下降，请您首先减轻体重。饮食以清淡为主，避免油炸、高热量和吸收快的食物${greens}。`
    },
  },
]

export function weightAdviceFor(patient: ReportFigures): readonly Block[] {
  const found = patient.mayRead('rules for adults') && weightAdvice.find(({ when }) => when(patient))
  if (!found) return []
  const { weightClass, advice, exercise } = found
  return [{ bold: weightClass }, advice(patient), ...(exercise && mayExert(patient) ? [exercise] : [])]
}

interface Exercise {
  title: string
  /** Also shown to patients whom exertion would harm. */
  isGentle?: true
  /** What to do, how hard, for how long and how often. */
  lines: readonly [string, string, string, string]
}

const canCoordinate = ({ sex, age }: ReportFigures) => (sex === 1 && age <= 70) || (sex === 2 && age <= 75)

/** Every exercise whose rule fits is shown. The normal BMI begins at 18.6 here, not at 18.5 as above. */
const exercises: readonly Rule<Exercise>[] = [
  {
    title: '低强度有氧运动处方',
    isGentle: true,
    when: ({ age, mayRead }) => age >= 75 && mayRead('brisk walking'),
    lines: [
      '中速走（70-80米/分钟）或健身走（90-100米/分钟）',
      '低、中（以目标心律或主观身体感觉计算）',
      '10-15分钟/天',
      '3-4天/周',
    ],
  },
  {
    title: '中强度有氧运动处方',
    when: ({ sex, age }) => (sex === 1 && isBetween(50, age, 70)) || (sex === 2 && isBetween(60, age, 75)),
    lines: ['健身走或慢跑（110-120米/分钟）', '中、高（以目标心率或主观体力感觉计算）', '30分钟/天', '4-5天/周'],
  },
  {
    title: '高强度有氧运动处方',
    when: ({ sex, age, BMI }) =>
      (sex === 1 && age <= 50 && isBetween(18.6, BMI, 23.9)) || (sex === 2 && age <= 60 && BMI >= 24),
    lines: ['健身走或中速跑（120-140米/分钟）', '中、高（以目标心率或主观体力感觉计算）', '30分钟/天', '3-4天/周'],
  },
  {
    title: '协调运动处方',
    when: canCoordinate,
    lines: [
      '跳绳、踢毽、单腿跳、单脚为轴的前后转体、左右侧滑步移动',
      '中、高（按目标心率和主观体力感觉计算）',
      '2-3次一组，2-3组，组间休息5-7分钟',
      '3-5天/周',
    ],
  },
  {
    title: '中、高强度抗组训练处方',
    when: canCoordinate,
    lines: [
      '举重物或其他抗阻训练，如器械联系阻力达本人最大力量的50%-75%以上',
      '中、高（按RM%计算）',
      '30分钟/天',
      '2-3天/周',
    ],
  },
  {
    title: '体操',
    isGentle: true,
    when: () => true,
    lines: [
      '广播体操、太极拳、有氧舞蹈、各种伸臂、踢腿练习、各种摆腿练习等',
      '练习幅度由小到大',
      '每个动作练习2个8拍',
      '3-5天/周',
    ],
  },
  {
    title: '混合运动处方',
    when: ({ sex, age, BMI }) => {
      const [young, old] = sex === 1 ? [50, 70] : [60, 75]
      const isFitEnough = isBetween(18.6, BMI, 23.9) || BMI >= 24
      return [1, 2].includes(sex) && (age <= young || (isBetween(young, age, old) && isFitEnough))
    },
    lines: [
      '篮球、足球、羽毛球等。也可将高强度运动和中低强度运动结合起来进行',
      '中、高（按目标心率和主观体力感觉计算）',
      '30-60分钟/天',
      '3-5天/周',
    ],
  },
]

export function exercisesFor(patient: ReportFigures): readonly Exercise[] {
  if (!patient.mayRead('rules for adults')) return []
  return exercises.filter(({ when, isGentle }) => when(patient) && (isGentle || patient.mayRead('exertion')))
}

/** Whether more than gentle exercise fits. */
export const mayExert = (patient: ReportFigures): boolean => exercisesFor(patient).some(({ isGentle }) => !isGentle)
