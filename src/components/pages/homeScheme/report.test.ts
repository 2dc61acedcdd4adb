import { bodyMassIndex } from '@/api/bodyMassIndex'
import { expect, it } from 'vitest'
import type { PlanPatientInfo } from '@/api/patientInfo'
import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { getCalorie, processBfz, reportOf } from '@/api/patientReportRules'
import { pastIllnesses } from '@/pages/doctor/patient/doctor-patient-detail-detail/caseRecord'
import { assess } from '@/pages/doctor/patient/doctor-patient-home-scheme/assessments'
import { getCookBook } from '@/pages/doctor/patient/doctor-patient-home-scheme/cookBook'
import { dietCareFor } from '@/pages/doctor/patient/doctor-patient-home-scheme/homeAdvice'
import {
  exercisesFor,
  targetsFor,
  weightAdviceFor,
} from '@/pages/doctor/patient/doctor-patient-home-scheme/prescriptions'
import { type Advice, harmedBy } from '@/pages/doctor/patient/doctor-patient-home-scheme/harmfulAdvice'
import { figuresOf, type OwnFacts } from '@/pages/doctor/patient/doctor-patient-home-scheme/reportFigures'
import { illnessesFor } from '@/pages/patient/patient-base-info/profileForm'
import { indicatorText } from './indicators'

const healthy = {
  ...{ sex: 1, age: 40, bc: 4, BMI: '22.0', bfz: '' },
  ...{ rkxt: 6, lkxt: 6, rcxt2: 8, lcxt2: 8, szyL: 80, ssyH: 120, tc: 4, tg: 1, ldl: 1.5 },
  ...{ bx: '2型糖尿病', BMIName: '正常', ssyHName: '正常', szyLName: '正常' },
} as StoredHomeSchemeReport
const figures = (change: Partial<StoredHomeSchemeReport>) => figuresOf({ ...healthy, ...change }, null)

/** The title and the first words of each statement. */
const statements = (change: Partial<StoredHomeSchemeReport>) =>
  assess(figures(change)).map(({ title, paragraphs: [first = ''] }) => `${title} ${first.slice(3, 11)}`)

it('says nothing but good of a healthy patient with a short course', () => {
  expect(statements({})).toEqual(['病程 您的病程较短，胰', 'BMI 您的体重属于正常', '血压 您的血压正常，请'])
})

it.each([
  [{ bc: 5 }, '病程 病程超过5年的2', true],
  [{ BMI: '23.9' }, 'BMI 您的体重属于正常', true],
  [{ BMI: '12.7', BMIName: '体重偏低' }, 'BMI', false],
  [{ BMI: '26.0', BMIName: '体重偏高', bx: '妊娠糖尿病' }, 'BMI', false],
  [{ BMI: '24.0' }, 'BMI 您的体重偏高。超', true],
  [{ BMI: '24.0', age: 17 }, 'BMI', false],
  [{ BMI: '24.0', age: 0 }, 'BMI', false],
  [{ BMI: '24.0', age: 18 }, 'BMI', true],
  // Patients who have type 1, or may have it, never read that diet and exercise are enough.
  [{ bx: '1型糖尿病' }, '病程', false],
  [{ bx: '1型糖尿病,2型糖尿病' }, '病程', false],
  [{ bx: '1' }, '病程', false],
  [{ bx: '' }, '病程', false],
  [{ bx: '前期与预防' }, '病程', true],
  [{ rkxt: 10, rcxt2: 20 }, '入院血糖', false],
  [{ rkxt: 10.1 }, '入院血糖', true],
  [{ rcxt2: 20.1 }, '入院血糖', true],
  [{ lkxt: 8, lcxt2: 9 }, '离院血糖', false],
  [{ lkxt: 7, lcxt2: 10.1 }, '离院血糖', false],
  [{ lkxt: 7.1, lcxt2: 10 }, '离院血糖', false],
  [{ lkxt: 7.1, lcxt2: 10.1 }, '离院血糖', true],
  [{ szyL: 90, ssyH: 140 }, '血压 您的血压正常', true],
  [{ szyL: 91 }, '血压 您的血压偏高', true],
  [{ ssyH: 141 }, '血压 您的血压偏高', true],
  [{ tc: 4.5, tg: 1.7, ldl: 1.7 }, '总胆固醇', false],
  [{ tc: 4.6 }, '总胆固醇', true],
  [{ tg: 1.8 }, '总胆固醇', true],
  [{ ldl: 1.8 }, '总胆固醇', true],
  [{ bfz: '/eye.png,眼部并发症' }, '并发症与合并症', true],
  // Unknown or impossible values: nothing is said, least of all that they are normal.
  [{ ssyH: 62, szyL: 40, ssyHName: '收缩压偏低', szyLName: '舒张压偏低' }, '血压', false],
  [{ bc: 0 }, '病程', false],
  [{ szyL: 0 }, '血压', false],
  [{ ssyH: 1200 }, '血压', false],
  [{ BMI: '' }, 'BMI', false],
] satisfies [Partial<StoredHomeSchemeReport>, string, boolean][])('%j: "%s" %s', (change, statement, isSaid) => {
  expect(statements(change).some((said) => said.startsWith(statement))).toBe(isSaid)
})

it.each([
  [{ age: 30, bc: 1 }, '4.4~6.1'],
  [{ age: 30, bc: 2 }, '6.1~7.8'],
  [{ age: 30, bc: 15 }, '6.1~7.8'],
  [{ age: 30, bc: 16 }, '7.8~10.0'],
  [{ age: 59, bc: 1 }, '4.4~6.1'],
  [{ age: 60, bc: 1 }, '6.1~7.8'],
  [{ sex: 2, age: 49, bc: 1 }, '4.4~6.1'],
  [{ sex: 2, age: 50, bc: 1 }, '6.1~7.8'],
  [{ age: 75, bc: 1 }, '6.1~7.8'],
  [{ age: 76, bc: 1 }, '7.8~10.0'],
  [{ bx: '妊娠糖尿病' }, undefined],
  [{ bx: '1型糖尿病', bc: 16 }, undefined],
  [{ bx: '前期与预防', age: 80 }, undefined], // the goal for old people would already be diabetes
  [{ age: 17, bc: 1 }, undefined],
  [{ age: 0, bc: 1 }, undefined],
  [{ age: 127, bc: 1 }, undefined], // born in 1900, which stands for an unknown year
  // It is unknown for how long the patient has had diabetes. Up to the age of 75, the target depends on that.
  [{ bc: 0 }, undefined],
  [{ age: 76, bc: 0 }, '7.8~10.0'],
  // The sex is unknown. Only from 50 to 59 does the target depend on it.
  [{ sex: 0, age: 49, bc: 1 }, '4.4~6.1'],
  [{ sex: 0, age: 55, bc: 1 }, undefined],
  [{ sex: 0, age: 65, bc: 1 }, '6.1~7.8'],
] satisfies [Partial<StoredHomeSchemeReport>, string | undefined][])('%j: fasting glucose %s', (change, range) => {
  expect(targetsFor(figures(change), null)?.fasting).toBe(range)
})

it('shows the target that the counselor has set, also in a pregnancy', () => {
  const set = { cqdxt: 4.4, cqgxt: 5.3, chdxt: 4.4, chgxt: 6.7, refer: 4 }
  expect(targetsFor(figures({ bx: '妊娠糖尿病' }), set)).toEqual({
    fasting: '4.4~5.3',
    afterMeal: '4.4~6.7',
  })
  expect(targetsFor(figures({}), { ...set, chdxt: 0 })).toBeUndefined() // a target with a bound missing does not count
  // A preset for adults was set before the pregnancy.
  expect(targetsFor(figures({ bx: '妊娠糖尿病' }), { ...set, refer: 2 })).toBeUndefined()
})

const all = ['低强度有氧', '中强度有氧', '高强度有氧', '协调', '中、高强度抗组', '体操', '混合'] as const
it.each([
  [{ age: 49 }, [2, 3, 4, 5, 6]],
  [{ age: 49, BMI: '18.5' }, [3, 4, 5, 6]],
  [{ age: 49, BMI: '18.6' }, [2, 3, 4, 5, 6]],
  [{ age: 49, BMI: '23.9' }, [2, 3, 4, 5, 6]],
  [{ age: 49, BMI: '24.0' }, [3, 4, 5, 6]],
  [{ age: 50 }, [1, 2, 3, 4, 5, 6]],
  [{ age: 51 }, [1, 3, 4, 5, 6]],
  [{ age: 51, BMI: '18.5' }, [1, 3, 4, 5]],
  [{ age: 51, BMI: '18.6' }, [1, 3, 4, 5, 6]],
  [{ age: 70 }, [1, 3, 4, 5, 6]],
  [{ age: 71 }, [5]],
  [{ age: 74 }, [5]],
  [{ age: 75 }, [0, 5]],
  [{ sex: 2, age: 59, BMI: '23.9' }, [3, 4, 5, 6]],
  [{ sex: 2, age: 59, BMI: '24.0' }, [2, 3, 4, 5, 6]],
  [{ sex: 2, age: 60, BMI: '24.0' }, [1, 2, 3, 4, 5, 6]],
  [{ sex: 2, age: 61, BMI: '24.0' }, [1, 3, 4, 5, 6]],
  [{ sex: 2, age: 75 }, [0, 1, 3, 4, 5, 6]],
  [{ sex: 2, age: 76 }, [0, 5]],
  [{ sex: 2, age: 76, bfz: '/eye.png,眼部并发症' }, [0, 5]],
  [{ age: 49, bfz: '/eye.png,眼部并发症' }, [5]],
  [{ age: 49, ssyH: 179, szyL: 109 }, [2, 3, 4, 5, 6]],
  [{ age: 49, ssyH: 180 }, [5]],
  [{ age: 49, szyL: 110 }, [5]],
  [{ age: 0 }, []],
  [{ age: 30, bx: '妊娠糖尿病' }, []],
  [{ age: 17 }, []],
] satisfies [Partial<StoredHomeSchemeReport>, number[]][])('%j: exercises %j', (change, places) => {
  const titles = exercisesFor(figures(change)).map(({ title }) => all.findIndex((name) => title.startsWith(name)))
  expect(titles).toEqual(places)
})

it.each([
  ['18.4', 'BMI <=18.4(偏瘦)'],
  ['18.5', 'BMI 18.5 ~ 23.9(正常)'],
  ['23.9', 'BMI 18.5 ~ 23.9(正常)'],
  ['24.0', 'BMI 24.0 ~ 27.9(过重)'],
  ['27.9', 'BMI 24.0 ~ 27.9(过重)'],
  ['28.0', 'BMI>=28.0（肥胖）'],
])('a BMI of %s is "%s"', (BMI, weightClass) => {
  expect(weightAdviceFor(figures({ BMI }))[0]).toEqual({ bold: weightClass })
})

it('sends nobody jogging for whom only gentle exercise is prescribed', () => {
  const advice = (change: Partial<StoredHomeSchemeReport>) => {
    const patient = figures({ BMI: '26.0', ...change })
    return JSON.stringify([weightAdviceFor(patient), assess(patient)])
  }
  expect(advice({})).toMatch(/慢跑.*中等强度的运动/)
  for (const change of [{ age: 82 }, { bfz: '/foot.png,糖尿病足' }])
    expect(advice(change)).not.toMatch(/慢跑|中等强度的运动/)
})

it('finds each complication by every name that the lists of past illnesses have for it', () => {
  const kinds = {
    1: ['糖尿病足'],
    2: ['糖尿病视网膜病变', '眼部并发症'],
    3: ['糖尿病肾病', '肾脏并发症'],
    4: ['冠心病', '颈动脉病变', '双下肢动脉病变', '周围血管病变', '心血管并发症'],
    5: ['脑血管病变', '脑血管并发症'],
    6: ['神经病变'],
  }
  const found = [...new Set([...pastIllnesses, ...illnessesFor({})])].map((name) => [name, processBfz(name)])
  const known = Object.entries(kinds).flatMap(([code, names]) => names.map((name) => [name, code]))
  expect(Object.fromEntries(found.filter(([, codes]) => codes))).toEqual(Object.fromEntries(known))
})

const withheld = (facts: Partial<OwnFacts>) => {
  const { mayRead } = figuresOf(healthy, { target: null, diabetesType: '2型', illnesses: '', ownWords: '', ...facts })
  return Object.keys(harmedBy).filter((advice) => !mayRead(advice as Advice))
}

it.each([
  [{ illnesses: '高血压' }, []],
  [{ diabetesType: '1型' }, ['glucose goals', 'treatment of type 2', 'a short course is mild']],
  [{ diabetesType: '特殊型' }, ['a short course is mild']],
  [{ illnesses: '胰腺疾病' }, ['a short course is mild']],
  [{ illnesses: '尿酮' }, ['a short course is mild', 'exertion']],
  [{ illnesses: '脑血管病变' }, ['exertion']],
  [{ illnesses: '糖尿病足' }, ['exertion', 'brisk walking']],
  [{ illnesses: '冠心病' }, ['exertion', 'much water']],
  [{ illnesses: '心功能不全' }, ['exertion', 'much water']],
  [{ illnesses: '其他' }, ['exertion', 'much water']],
  [{ illnesses: '糖尿病肾病' }, ['exertion', 'much water', 'much potassium']],
  // Whatever patients write themselves may be an illness, unless it says that there is none.
  [{ ownWords: '装了起搏器' }, ['exertion', 'much water']],
  [{ ownWords: '没有高血压，眼底出血' }, ['exertion', 'much water']],
  [{ ownWords: '其他疾病' }, ['exertion', 'much water']],
  [{ ownWords: '无高血压，肾病5年' }, ['exertion', 'much water', 'much potassium']],
  [{ ownWords: '没有肾功能了' }, ['exertion', 'much water', 'much potassium']],
  [{ ownWords: '肌酐400' }, ['exertion', 'much water', 'much potassium']],
  [{ ownWords: '全胰切除' }, ['a short course is mild', 'exertion', 'much water']],
  [{ ownWords: 'Lada' }, ['glucose goals', 'treatment of type 2', 'a short course is mild', 'exertion', 'much water']],
  [{ ownWords: '血透' }, ['exertion', 'much water', 'much potassium']],
  [{ ownWords: 'CKD3期' }, ['exertion', 'much water', 'much potassium']],
  [{ ownWords: '无' }, []],
  [{ ownWords: ' 没有其他病史。\n' }, []],
  [{ ownWords: '否认特殊病史' }, []],
  [{ ownWords: '无肾病' }, []],
  [{ ownWords: '否认冠心病、肾病，没有其他疾病' }, []],
] satisfies [Partial<OwnFacts>, Advice[]][])(
  'keeps from somebody with %j what would harm them: %j',
  (facts, advice) => {
    expect(withheld(facts)).toEqual(advice)
  },
)

it('recommends neither fruit nor greens nor much water to somebody with ill kidneys', () => {
  const advice = (bfz: string) => {
    const patient = figures({ bfz, BMI: '30.0' })
    return JSON.stringify([dietCareFor(patient), weightAdviceFor(patient)])
  }
  expect(advice('').match(/苹果|1）多吃蔬菜|全谷物，多吃青菜|多喝水|新鲜蔬菜/g)).toHaveLength(5)
  expect(advice('/kidney.png,肾脏并发症')).not.toMatch(/果|绿叶|青菜|全谷物|多喝水|新鲜蔬菜/)
  expect(advice('/kidney.png,肾脏并发症')).toMatch(/1）先吃蔬菜再吃主食；.*食物；.*定时定量，不吸烟.*吸收快的食物。/)
})

it('names only those complications that the report holds', () => {
  const facts = { target: null, diabetesType: '2型', illnesses: '糖尿病肾病', ownWords: '' }
  expect(figuresOf(healthy, facts).complications).toEqual([])
})

it.each([
  [{ sex: 2, age: 30 }, true],
  [{ sex: 0, age: 30 }, true],
  [{ sex: 2, age: 70 }, false],
  [{ sex: 1, age: 30 }, false],
] satisfies [Partial<StoredHomeSchemeReport>, boolean][])(
  '%j may be pregnant where the own words speak of it or nobody knows them: %s',
  (change, isPossible) => {
    const told = { target: null, diabetesType: '2型', illnesses: '', ownWords: '怀孕5个月' }
    for (const facts of [told, undefined])
      expect(figuresOf({ ...healthy, ...change }, facts).mayRead('rare eye checks')).toBe(!isPossible)
  },
)

it.each([
  ['妊娠20周', true],
  ['双胎34周', true],
  ['孕前糖尿病', true],
  ['14周，无孕吐，未孕检', true],
  ['多囊卵巢，不孕', false],
  ['服避孕药', false],
  ['没有怀孕', false],
])('a woman who writes "%s" may be pregnant: %s', (ownWords, isPossible) => {
  const facts = { target: null, diabetesType: '2型', illnesses: '', ownWords }
  expect(figuresOf({ ...healthy, sex: 2, age: 30 }, facts).mayRead('rules for adults')).toBe(!isPossible)
})

it('tells a man whose profile is unknown what fits every man, and a woman only what fits a pregnancy, too', () => {
  const advice = (change: Partial<StoredHomeSchemeReport>) => {
    const patient = figuresOf({ ...healthy, ...change }, undefined)
    const titles = exercisesFor(patient).map(({ title }) => title)
    return [titles, assess(patient).map(({ title }) => title), JSON.stringify(dietCareFor(patient)).includes('多喝水')]
  }
  expect(advice({ sex: 1 })).toEqual([['体操'], ['BMI', '血压'], false])
  expect(advice({ sex: 2 })).toEqual([[], [], false])
})

it.each([
  [{ rxtd: 0, rkxt: 0, rcxt2: 0 }, '--'],
  [{ rxtd: 0, rkxt: 9 }, '--'], // the reading was entered without the rate
  [{ rxtd: 40, rkxt: 0, rcxt2: 0 }, '40%'],
])('%j: %s of the readings are on target', (report, text) => {
  expect(indicatorText({ ...healthy, ...report }, { label: '', field: 'rxtd', unit: '%' })).toBe(text)
})

it.each(['', 'null', '{"Week":1', '{}', '[null]'])('a report with the cookbook %j has no menus', (text) => {
  expect(getCookBook(text)).toEqual([])
})

it('reckons BMI and calories', () => {
  expect([bodyMassIndex(200, 89), bodyMassIndex('170', '81'), bodyMassIndex(0, 81)]).toEqual(['22.3', '28.0', ''])
  const needs = [
    [1, 170, 22],
    [2, 160, 26],
    [1, 165, 17],
    [1, 165, 18.4],
    [1, 165, 18.5],
    [1, 170, 23.9],
    [1, 170, 24],
    [0, 165, 22],
    [1, 0, 22],
    [1, 1700, 22],
    [1, 144.4, 22],
    [1, 144.5, 22],
    [2, 150, 24],
  ] as const
  expect(needs.map(([sex, h, BMI]) => getCalorie(figures({ sex, h, BMI })))).toEqual([
    1890, 1288, 2048, 2048, 1755, 1890, 1575, 0, 0, 0, 0, 1202, 0,
  ])
})

it.each([
  [
    { bx: '1型', bc: '刚确诊/1年内', bfz: '肾脏并发症,糖尿病足', sex: '女' },
    { bx: '1', bc: 1, bfz: '1,3', sex: 2 },
  ],
  [
    { bx: '2型,预防', bc: '30年以上', bfz: '无', sex: '' },
    { bx: '5', bc: 31, bfz: '', sex: 0 },
  ],
  [
    { bx: '1型2型', bc: '', bfz: '', sex: '男' },
    { bx: '1,2', bc: 0, bfz: '', sex: 1 },
  ],
  [{ bx: '1型,预防', bc: '', bfz: '', sex: '' }, { bx: '1' }],
  [{ bx: '妊娠糖尿病,预防', bc: '', bfz: '', sex: '' }, { bx: '3' }],
])('writes the record %j as %j', (record, report) => {
  expect(reportOf(record as PlanPatientInfo, '林佳慧')).toMatchObject(report)
})
