/*
 * Makes up the case records of a patient and keeps them for the handlers to change. newCase fills
 * a form from the patient's plan data; casesOf varies that form into three past visits and then
 * drops those that do not suit the patient; summaryOf reduces a stored record to the sections that
 * have content.
 */
import type { CaseRecord, CaseRecordSummary, CaseSectionNumber } from '@/api/caseRecord'
import { pictureAddress } from '../core/pictures'
import { careOf } from '../patientGroup/care'
import { planInfoOf } from '../patientReport/data'
import { daysWorn } from '../../simulators/pump/pump'
import { pumpOf } from '../vexaPump/data'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import type { Patient } from '../world/users'

/**
 * The nid and date stand beside the record, so an update can swap the record and leave its
 * identity and its place in the list alone.
 */
export interface StoredCase {
  nid: number
  date: string
  record: CaseRecord
}

const sectionNames: Readonly<Record<CaseSectionNumber, string>> = {
  1: '基础信息',
  2: '身体指标',
  3: '以往病史',
  4: '用药记录',
  5: '病例备注',
  6: '备注图片',
}

/** The form of a new record. It holds what is known of the patient, and nothing of this visit yet. */
export function newCase(patient: Patient): CaseRecord {
  // An age, height or weight of 0 becomes an empty field in the form.
  const { age, bc, h, w } = planInfoOf(patient)
  return {
    bbsuserid: patient.id,
    jichuxinxi: {
      xingbie: patient.sex || '未知',
      nianling: age || '',
      bingcheng: bc,
      bingxing: patient.diabetesType,
      shengao: h || '',
      tizhong: w || '',
      yaowei: '',
      wenhuachengdu: '大专',
      jiatingshouru: '',
      gerenshenghuoshi: '不吸烟，偶尔饮酒',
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
    yiwanglishi: { bingfazheng: '' },
    kou_fu_list: [],
    zhu_she_list: [],
    beizhu: { binglibeizhu: '' },
    blimgs: [],
  }
}

/** The newest first; none is older than the patient's time with their counselor. */
export const casesOf = perOwner((patient: Patient, world): StoredCase[] => {
  if (!patient.counselorId) return []
  const at = (days: number, hour: number) => timeText(daysBefore(world.now(), days, hour, 20))
  const { rkxt, rcxt2, thxhdb, szyL, ssyH, tc, tg, ldl } = planInfoOf(patient)
  // The three visits share the nested objects and lists of this form. A section that differs is
  // therefore spread into a new object; assigning to it in place would change the other visits
  // too.
  const visit = newCase(patient)
  // Written newest first, with no sort afterwards: the first visit has to stay less than 74 days
  // back. The second puts the birth date, if known, where the others have the age.
  const cases: StoredCase[] = [
    {
      nid: world.nextId(),
      date: at(pumpOf(patient).bound ? daysWorn + 4 : 6, 9), // before the pump, which replaces injections
      record: {
        ...visit,
        kou_fu_list: [
          {
            id: 'k1a8f3',
            kou_fu_name: '盐酸二甲双胍缓释片',
            kou_fu_yong_ling: '500',
            kou_fu_mei_ri_ci_shu: '2',
            kou_fu_bei_zhu: '随餐服用',
          },
        ],
        zhu_she_list: [
          {
            id: 'z7c2d9',
            zhu_she_name: '甘精胰岛素注射液',
            zhu_she_yong_ling: '12',
            zhu_she_mei_ri_ci_shu: '1',
            zhu_she_shi_jian: '睡前 22:00',
            zhu_she_bei_zhu: '',
          },
        ],
        beizhu: { binglibeizhu: '空腹血糖仍偏高，基础胰岛素由10单位加到12单位，一周后复查。' },
      },
    },
    {
      nid: world.nextId(),
      date: at(74, 15),
      record: {
        ...visit,
        jichuxinxi: { ...visit.jichuxinxi, nianling: patient.birthDate || visit.jichuxinxi.nianling },
        beizhu: { binglibeizhu: '眼底检查未见异常。' },
        blimgs: [pictureAddress('眼底检查报告', 600, 800), pictureAddress('化验单', 600, 800)],
      },
    },
    {
      nid: world.nextId(),
      date: at(402, 10),
      record: {
        ...visit,
        shentizhibiao: {
          ...visit.shentizhibiao,
          kognfuxuetang: rkxt,
          canhouxuetang: rcxt2,
          tanghuaxuehongdanbai: thxhdb,
          shuzhangya: szyL,
          shousuoya: ssyH,
          danguchun: tc,
          ganyousanzhi: tg,
          dimiduzhidanbai: ldl,
        },
        yiwanglishi: { bingfazheng: patient.complications.join() },
      },
    },
  ]
  // Relies on position: the first entry is the one that lists drugs.
  const known = patient.diabetesType === '预防' ? cases.slice(1) : cases // without diabetes there is no drug to take
  // Somebody who joined 100 days ago keeps the visit of 74 days ago and loses the one of 402.
  return known.filter(({ date }) => date >= careOf(patient).joinedAt)
})

/** What the list shows of a record: the names of the sections that are filled in. */
export function summaryOf({ nid, date, record }: StoredCase): CaseRecordSummary {
  const { shentizhibiao, yiwanglishi, kou_fu_list, zhu_she_list, beizhu, blimgs } = record
  // One filled-in measurement is enough for section 2, and either kind of drug for section 4.
  // Section 1 counts as filled in every record.
  const held: Record<CaseSectionNumber, boolean> = {
    4: kou_fu_list.length + zhu_she_list.length > 0,
    2: Object.values(shentizhibiao).some(Boolean),
    3: !!yiwanglishi.bingfazheng,
    5: !!beizhu.binglibeizhu,
    6: blimgs.length > 0,
    1: true,
  }
  // The order has to be spelled out, since JavaScript lists integer keys in ascending order
  // however the object is written. The sample visit with the eye examination gives 5, 6, 1.
  const order: CaseSectionNumber[] = [4, 2, 3, 5, 6, 1]
  return { nid, date, records: order.filter((lxbh) => held[lxbh]).map((lxbh) => ({ lxbh, lxmc: sectionNames[lxbh] })) }
}
