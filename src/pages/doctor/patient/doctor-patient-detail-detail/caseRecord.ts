import { numberOf, textOf } from '@/api/answers'
import { bodyLimits } from '@/api/bodyLimits'
import { bodyMassIndex } from '@/api/bodyMassIndex'
import type { CaseRecord, InjectedDrug, OralDrug } from '@/api/caseRecord'
import type { DrugRecord } from '@/api/drug'
import { illnessesIn, offeredIllnesses } from '@/api/illnesses'
import { getCountYear } from '@/common/dateFormat'
import type { BbsuserId } from '@/common/ids'
import { keepUntouched } from '@/common/keepUntouched'
import { merge } from '@/common/merge'
import { noValue } from '@/common/numberFormat'
import { isSame } from '@/common/plainData'
import { checkEmpty } from '@/common/storage'
import type { NumberLimits } from '@/common/typedNumber'
import { type PlanRecord, togetherInPlan } from '@/components/pages/doctor/patient/usePlanRecord'
import type { OwnVersions } from '@/mixin/mergeForm'
import { timesText, withUnit } from './withUnit'

/** A record as the form edits it, with the past illnesses one by one. */
export interface CaseForm extends Omit<CaseRecord, 'yiwanglishi'> {
  yiwanglishi: { bingfazheng: string[] }
}

/** Past illnesses in the order of the form. */
export const pastIllnesses = [
  ...['高血压', '冠心病', '肥胖', '脂肪肝', '糖尿病视网膜病变', '糖尿病足', '糖尿病肾病', '神经病变', '皮肤病变'],
  ...['颈动脉病变', '双下肢动脉病变', '高尿酸血症', '胆囊炎', '胆石症', '周围血管病变', '酮症酸中毒', '尿酮', '甲状腺'],
  ...['胰腺疾病', '眼部并发症', '肾脏并发症', '心血管并发症', '脑血管并发症', '其他'],
]

/** What somebody has written down besides the form's list comes last. */
export const chosenIllnesses = (bingfazheng: string): string[] => {
  const named = illnessesIn(bingfazheng)
  return offeredIllnesses(pastIllnesses, bingfazheng).filter((name) => named.includes(name))
}

interface Field<Name> {
  name: Name
  label: string
  placeholder: string
  /** Where the label does not say it. */
  unit?: string
  limits: NumberLimits
}

export const bodyValues: readonly Field<keyof CaseRecord['shentizhibiao']>[] = [
  { name: 'kognfuxuetang', label: '空腹血糖(mmol/L)', placeholder: '请输入空腹血糖', limits: bodyLimits.glucoseMmolL },
  {
    name: 'canhouxuetang',
    label: '餐后两小时血糖(mmol/L)',
    placeholder: '请输入餐后两小时血糖',
    limits: bodyLimits.glucoseMmolL,
  },
  {
    name: 'tanghuaxuehongdanbai',
    label: '糖化血红蛋白(Hb1Ac)',
    placeholder: '请输入糖化血红蛋白',
    unit: '%',
    limits: bodyLimits.glycatedPercent,
  },
  { name: 'shuzhangya', label: '舒张压', placeholder: '请输入舒张压', unit: 'mmHg', limits: bodyLimits.diastolicMmHg },
  { name: 'shousuoya', label: '收缩压', placeholder: '请输入收缩压', unit: 'mmHg', limits: bodyLimits.systolicMmHg },
  {
    name: 'danguchun',
    label: '总胆固醇(TC)',
    placeholder: '请输入总胆固醇',
    unit: 'mmol/L',
    limits: bodyLimits.cholesterolMmolL,
  },
  {
    name: 'ganyousanzhi',
    label: '甘油三脂(TG)',
    placeholder: '请输入甘油三脂',
    unit: 'mmol/L',
    limits: bodyLimits.triglyceridesMmolL,
  },
  {
    name: 'dimiduzhidanbai',
    label: '低密度脂蛋白(LDL)',
    placeholder: '请输入低密度脂蛋白',
    unit: 'mmol/L',
    limits: bodyLimits.lipoproteinMmolL,
  },
  {
    name: 'gaomiduzhidanbai',
    label: '高密度脂蛋白(HDL)',
    placeholder: '请输入高密度脂蛋白',
    unit: 'mmol/L',
    limits: bodyLimits.lipoproteinMmolL,
  },
]

const emptyRecord = (bbsuserid: BbsuserId): CaseForm => ({
  bbsuserid,
  jichuxinxi: {
    xingbie: '',
    nianling: '',
    bingcheng: '',
    bingxing: '',
    shengao: '',
    tizhong: '',
    yaowei: '',
    wenhuachengdu: '',
    jiatingshouru: '',
    gerenshenghuoshi: '',
  },
  shentizhibiao: {
    kognfuxuetang: '',
    canhouxuetang: '',
    tanghuaxuehongdanbai: '',
    shuzhangya: '',
    shousuoya: '',
    danguchun: '',
    ganyousanzhi: '',
    dimiduzhidanbai: '',
    gaomiduzhidanbai: '',
  },
  yiwanglishi: { bingfazheng: [] },
  kou_fu_list: [],
  zhu_she_list: [],
  beizhu: { binglibeizhu: '' },
  blimgs: [],
})

/** The record as the form edits it: each field has a text, which is empty where the server leaves it out. */
export function editableRecord(bbsuserid: BbsuserId, answer: Partial<CaseRecord>): CaseForm {
  const empty = emptyRecord(bbsuserid)
  const jichuxinxi = filled(empty.jichuxinxi, answer.jichuxinxi)
  const { nianling, shengao, tizhong } = jichuxinxi
  const shentizhibiao = filled(empty.shentizhibiao, answer.shentizhibiao)
  return {
    bbsuserid,
    jichuxinxi: { ...jichuxinxi, nianling: ageFrom(nianling), shengao: String(shengao), tizhong: String(tizhong) },
    shentizhibiao: Object.fromEntries(
      Object.entries(shentizhibiao).map(([name, value]) => [name, withoutZeros(value)]),
    ) as typeof shentizhibiao,
    yiwanglishi: { bingfazheng: chosenIllnesses(textOf(answer.yiwanglishi?.bingfazheng)) },
    // As the drugs' own screens give them back, or a drug that was only looked at would count as changed.
    kou_fu_list: withOwnIds(listOf(answer.kou_fu_list).map(ofOralDrug)).map(oralDrug),
    zhu_she_list: withOwnIds(listOf(answer.zhu_she_list).map(ofInjectedDrug)).map(injectedDrug),
    beizhu: filled(empty.beizhu, answer.beizhu),
    blimgs: listOf(answer.blimgs),
  }
}

/**
 * What means something only as a whole: half of it from one counselor and half from another would be a dose of nobody's. All
 * doses of one drug belong together, whichever of them is changed.
 */
export function wholesIn({ shentizhibiao, kou_fu_list, zhu_she_list }: CaseForm): Record<string, string> {
  const { shousuoya, shuzhangya } = shentizhibiao
  const oral = dosesOf('口服', kou_fu_list.map(ofOralDrug), (drug) => doseText(drug, '毫克'))
  const injected = dosesOf(
    '注射',
    zhu_she_list.map(ofInjectedDrug),
    (drug) => `${doseText(drug, '单位')} ${drug.YYSJD}`,
  )
  const pressure = `血压 ${shousuoya || noValue}/${shuzhangya || noValue} mmHg`
  return { pressure, ...oral, ...injected }
}

/** By the drug's name, since a dose may be added or stopped, and by each dose's id, since its name may be corrected. */
function dosesOf(kind: string, drugs: ShownDrug[], textOf: (drug: ShownDrug) => string): Record<string, string> {
  const texts = drugs.map(({ YYBH, YPMC }) => {
    const doses = drugs.filter((drug) => drug.YPMC === YPMC).map((drug) => `${YPMC} ${textOf(drug)}`)
    return [`${kind} ${YPMC}`, `${kind}编号 ${YYBH}`].map((key) => [key, doses.sort().join('\n')]) // a server may reorder them
  })
  return Object.fromEntries(texts.flat()) as Record<string, string>
}

/** How much of a drug is taken, and how often. */
export const doseText = ({ YPYL, YPBZ }: ShownDrug, unit: string): string =>
  `每次${withUnit(YPYL || noValue, unit)} ${timesText(YPBZ || noValue)}`

/** A record as it is sent. */
export const recordOf = ({ yiwanglishi, ...form }: CaseForm): CaseRecord => ({
  ...form,
  yiwanglishi: { bingfazheng: chosenIllnesses(yiwanglishi.bingfazheng.join()).join() },
})

/**
 * A corrected record as it is sent. What nobody has corrected goes back as it is stored, such as the birth date of an
 * old record.
 */
export function correctedRecord(form: CaseForm, stored: Partial<CaseRecord>): CaseRecord {
  const written = recordOf(form)
  const untouched = recordOf(editableRecord(form.bbsuserid, stored))
  const sent = <Name extends 'jichuxinxi' | 'shentizhibiao' | 'yiwanglishi'>(section: Name) =>
    keepUntouched<CaseRecord[Name]>({
      written: written[section],
      untouched: untouched[section],
      stored: stored[section] ?? {},
    })
  return {
    ...keepUntouched({ written, untouched, stored }),
    bbsuserid: form.bbsuserid,
    jichuxinxi: sent('jichuxinxi'),
    shentizhibiao: sent('shentizhibiao'),
    yiwanglishi: sent('yiwanglishi'),
    kou_fu_list: sentDrugs(written.kou_fu_list, untouched.kou_fu_list, listOf(stored.kou_fu_list)),
    zhu_she_list: sentDrugs(written.zhu_she_list, untouched.zhu_she_list, listOf(stored.zhu_she_list)),
  }
}

const sentDrugs = <Drug>(written: Drug[], untouched: Drug[], stored: Drug[]): Drug[] =>
  written.map((drug) => stored[untouched.findIndex((one) => isSame(one, drug))] ?? drug)

/** Servers write a 7.3 also as "7.30". Without its last zeros, the app knows again what it has sent. */
function withoutZeros(value: unknown): string {
  const text = textOf(value)
  return /^\d+\.\d+$/.test(text) ? String(Number(text)) : text
}

const listOf = <Item>(given: readonly Item[] | null | undefined): Item[] =>
  Array.isArray(given) ? given.filter(Boolean) : []

/**
 * By its id a corrected dose finds its drug, also in a later answer. Some records leave the ids out, or have 0 for all: there the
 * name tells them apart.
 */
const withOwnIds = (drugs: readonly ShownDrug[]): ShownDrug[] =>
  drugs.map((drug, place) => {
    const before = drugs.slice(0, place)
    if (!checkEmpty(drug.YYBH) && !before.some(({ YYBH }) => String(YYBH) === String(drug.YYBH))) return drug
    return { ...drug, YYBH: `${drug.YPMC} ${before.filter(({ YPMC }) => YPMC === drug.YPMC).length}` }
  })

function filled<Section extends object>(empty: Section, given: Partial<Section> | null | undefined): Section {
  const known = Object.entries(given ?? {}).filter(([, value]) => value !== null && value !== undefined)
  return { ...empty, ...(Object.fromEntries(known) as Partial<Section>) }
}

/** Old records hold the birth date in place of the age. */
const ageFrom = (nianling: string | number): string =>
  String(/[-/]/.test(String(nianling)) ? getCountYear(nianling) || 0 : nianling)

/** What the drug pages show of a drug in the record. */
type ShownDrug = Pick<DrugRecord, 'YYBH' | 'YPMC' | 'YPYL' | 'YPBZ' | 'YYSJD' | 'YYBZ' | 'SFKY'>

export const oralDrug = ({ YYBH, YPMC, YPYL, YPBZ, YYBZ }: ShownDrug): OralDrug => ({
  id: YYBH,
  kou_fu_name: YPMC,
  kou_fu_yong_ling: YPYL,
  kou_fu_mei_ri_ci_shu: YPBZ,
  kou_fu_bei_zhu: YYBZ,
})

export const injectedDrug = ({ YYBH, YPMC, YPYL, YPBZ, YYSJD, YYBZ }: ShownDrug): InjectedDrug => ({
  id: YYBH,
  zhu_she_name: YPMC,
  zhu_she_yong_ling: YPYL,
  zhu_she_mei_ri_ci_shu: YPBZ,
  zhu_she_shi_jian: YYSJD,
  zhu_she_bei_zhu: YYBZ,
})

export const ofOralDrug = (drug: OralDrug): ShownDrug => ({
  YYBH: drug.id,
  YPMC: textOf(drug.kou_fu_name),
  YPYL: withoutZeros(drug.kou_fu_yong_ling),
  YPBZ: withoutZeros(drug.kou_fu_mei_ri_ci_shu),
  YYSJD: '',
  YYBZ: textOf(drug.kou_fu_bei_zhu),
  SFKY: 1,
})

export const ofInjectedDrug = (drug: InjectedDrug): ShownDrug => ({
  YYBH: drug.id,
  YPMC: textOf(drug.zhu_she_name),
  YPYL: withoutZeros(drug.zhu_she_yong_ling),
  YPBZ: withoutZeros(drug.zhu_she_mei_ri_ci_shu),
  YYSJD: textOf(drug.zhu_she_shi_jian),
  YYBZ: textOf(drug.zhu_she_bei_zhu),
  SFKY: 1,
})

/**
 * A drug that the user and a colleague have both added is one drug: the user's takes the id of the colleague's, so that they are
 * asked about the two doses and none is stored beside the other. The same goes for a drug that a colleague has taken out and
 * written down anew. Doses for different times of the day both stay, but only where both times are certain: one dose too many is
 * worse than one question.
 */
export function withSharedDrugs(own: OwnVersions<CaseForm>, theirs: CaseForm): (form: CaseForm) => CaseForm {
  const oral = drugSharing(own, theirs, (form) => form.kou_fu_list, ofOralDrug)
  const injected = drugSharing(own, theirs, (form) => form.zhu_she_list, ofInjectedDrug)
  return (form) => ({
    ...form,
    kou_fu_list: form.kou_fu_list.map(oral),
    zhu_she_list: form.zhu_she_list.map(injected),
  })
}

function drugSharing<Drug extends OralDrug | InjectedDrug>(
  own: OwnVersions<CaseForm>,
  theirs: CaseForm,
  drugsIn: (form: CaseForm) => Drug[],
  shownOf: (drug: Drug) => ShownDrug,
): (drug: Drug) => Drug {
  const drugs = { base: drugsIn(own.base), sent: drugsIn(own.sent), mine: drugsIn(own.mine) }
  const twins = findTwins(drugs, drugsIn(theirs), shownOf)
  return (drug) => {
    const twin = twins.get(String(drug.id))
    if (!twin) return drug
    if (findById(drugs.base, drug)) return { ...drug, id: twin.id }
    // What the user has left empty in a new drug is as the colleague has it.
    const written = Object.entries(drug).filter(([, value]) => value !== '')
    return { ...twin, ...Object.fromEntries(written), id: twin.id }
  }
}

/** Finds the drugs of the user's that the colleague has under another id. Gives the colleague's, by the ids of the user's. */
function findTwins<Drug extends OralDrug | InjectedDrug>(
  { base, sent, mine }: OwnVersions<Drug[]>,
  theirs: Drug[],
  shownOf: (drug: Drug) => ShownDrug,
): Map<string, Drug> {
  const changed = mine.filter((drug) => !isSame(drug, findById(base, drug)))
  const removed = [...sent, ...base].filter((drug) => !findById(mine, drug))
  // The changed ones choose first: without a twin, they would be stored beside the colleague's.
  const missing = [...changed, ...removed, ...mine].filter((drug) => !findById(theirs, drug))
  const added = new Set(theirs.filter((drug) => !findById([...mine, ...removed], drug)))

  const isCopyFrom = (drugs: Drug[]) => (drug: Drug, other: Drug) =>
    isSame({ ...findById(drugs, drug), id: other.id }, other)
  const haveSameName = (drug: Drug, other: Drug) => shownOf(drug).YPMC === shownOf(other).YPMC
  const mealsOf = (drug: Drug) => mealsIn(shownOf(drug).YYSJD)
  /** What shows that two drugs are the same one. The surest comes first. */
  const signs = [
    isCopyFrom(base),
    isCopyFrom(sent),
    (drug: Drug, other: Drug) =>
      haveSameName(drug, other) && mealsOf(other).some((meal) => mealsOf(drug).includes(meal)),
    (drug: Drug, other: Drug) => haveSameName(drug, other) && !(mealsOf(other).length && mealsOf(drug).length),
  ]

  const twins = new Map<string, Drug>()
  for (const areSame of signs)
    for (const drug of missing) {
      const twin = !twins.has(String(drug.id)) && [...added].find((other) => areSame(drug, other))
      if (!twin) continue
      twins.set(String(drug.id), twin)
      added.delete(twin)
    }
  return twins
}

/** The drug with the same id in another version of its list. */
const findById = <Drug extends OralDrug | InjectedDrug>(drugs: readonly Drug[], { id }: Drug): Drug | undefined =>
  drugs.find((drug) => String(drug.id) === String(id))

/** In which hours people inject before a meal or before sleep. Where two overlap, it may be either. */
const injectionHours = { 早: [4, 10], 午: [10, 15], 晚: [15, 21], 睡: [20, 25] } as const

/**
 * Before which meals an injection may be meant, or before sleep (睡). People write its time in their own words: "早餐前", "早饭前"
 * and "7点" are the same, and "晚上" may be before the meal or before sleep. Empty where nobody can tell, as with "随餐".
 */
function mealsIn(time: string): string[] {
  const clocks = [...time.matchAll(/(下午|晚上?)? *(\d+) *[:：点时]/g)]
  if (!clocks.length || /[餐饭睡]/.test(time)) {
    const words = time.replace('中餐', '午餐').replace(/[上下]午/g, '')
    return words.replace(/晚(?![餐饭])/g, '晚睡').match(/[早午晚睡]/g) ?? []
  }
  const hours = clocks.map(([, late, clock]) => Number(clock) + (late && Number(clock) <= 12 ? 12 : 0))
  const isMeant = ([from, to]: readonly [number, number]) => hours.some((hour) => from <= hour && hour < to)
  return Object.entries(injectionHours).flatMap(([meal, range]) => (isMeant(range) ? meal : []))
}

/** Whether the record has exactly this drug, as `drugInfo` has told it to the drug's page. */
export const hasDrug = ({ kou_fu_list, zhu_she_list }: CaseForm, drug: Partial<DrugRecord>): boolean =>
  [...kou_fu_list.map(ofOralDrug), ...zhu_she_list.map(ofInjectedDrug)].some((one) => isSame(one, drug))

/** Puts the drug in its old place, or at the end. */
export function withDrug<Drug extends { id: string | number }>(drugs: readonly Drug[], drug: Drug): Drug[] {
  const isKnown = drugs.some(({ id }) => String(id) === String(drug.id))
  return isKnown ? drugs.map((other) => (String(other.id) === String(drug.id) ? drug : other)) : [...drugs, drug]
}

/** Case records count whole centimetres and kilograms. */
export const wholeBodyIndex = (cm: number, kg: number): string => bodyMassIndex(Math.trunc(cm), Math.trunc(kg))

/** The plan with what was corrected in a case record, or is written down in a new one. */
export function changedPlan(plan: PlanRecord, written: CaseForm, opened?: CaseForm): PlanRecord {
  if (!opened) return planOf(written, plan)
  const withAllIllnesses = (form: CaseForm) => ({ ...planOf(form, plan), bfz: form.yiwanglishi.bingfazheng })
  const versions = { base: withAllIllnesses(opened), mine: withAllIllnesses(written), theirs: plan }
  return merge(versions, togetherInPlan)
}

/**
 * Where nothing was written down, the plan keeps what it has. Its illnesses all stay, since a record need not name each
 * of them.
 */
function planOf({ jichuxinxi, shentizhibiao, yiwanglishi }: CaseForm, plan: PlanRecord): PlanRecord {
  const fasting = numberOf(shentizhibiao.kognfuxuetang)
  const afterMeal = numberOf(shentizhibiao.canhouxuetang)
  return {
    ...plan,
    age: numberOf(jichuxinxi.nianling) ?? plan.age,
    h: numberOf(jichuxinxi.shengao) ?? plan.h,
    w: numberOf(jichuxinxi.tizhong) ?? plan.w,
    bc: jichuxinxi.bingcheng || plan.bc,
    sex: jichuxinxi.xingbie || plan.sex,
    rkxt: fasting ?? plan.rkxt,
    lkxt: fasting ?? plan.lkxt,
    rcxt2: afterMeal ?? plan.rcxt2,
    lcxt2: afterMeal ?? plan.lcxt2,
    thxhdb: numberOf(shentizhibiao.tanghuaxuehongdanbai) ?? plan.thxhdb,
    szyL: numberOf(shentizhibiao.shuzhangya) ?? plan.szyL,
    ssyH: numberOf(shentizhibiao.shousuoya) ?? plan.ssyH,
    tc: numberOf(shentizhibiao.danguchun) ?? plan.tc,
    tg: numberOf(shentizhibiao.ganyousanzhi) ?? plan.tg,
    ldl: numberOf(shentizhibiao.dimiduzhidanbai) ?? plan.ldl,
    bfz: [...new Set([...plan.bfz, ...yiwanglishi.bingfazheng])],
  }
}
