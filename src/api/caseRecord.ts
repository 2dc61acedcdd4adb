import type { BbsuserId } from '@/common/ids'
import { idOf, innerRowsOf, rowsOf, textOf } from './answers'

/** The server writes numbers. A value that was typed is sent as a text. */
type Id = string | number

/** 1 basic data, 2 body values, 3 past illnesses, 4 drugs, 5 remark, 6 pictures. */
export type CaseSectionNumber = 1 | 2 | 3 | 4 | 5 | 6

/** A case record as the list shows it. */
export interface CaseRecordSummary {
  nid: Id
  date: string
  /** The sections that it holds: number and name. */
  records: { lxbh: CaseSectionNumber; lxmc: string }[]
}

export const readCases = (answer: unknown): CaseRecordSummary[] =>
  rowsOf(answer).map(({ nid, date, records }) => ({
    nid: idOf(nid),
    date: textOf(date),
    records: innerRowsOf(records).map(({ lxbh, lxmc }) => ({
      lxbh: Number(lxbh) as CaseSectionNumber,
      lxmc: textOf(lxmc),
    })),
  }))

/** A patient's case record, which their counselor writes. Its endpoints stand in `patientDetailEndpoints`. */
export interface CaseRecord {
  /** The patient's community user id. */
  bbsuserid: BbsuserId
  jichuxinxi: {
    /** Sex. */
    xingbie: '男' | '女' | '未知' | ''
    /** Age in years; an old record may hold the birth date. */
    nianling: Id
    /** For how long the patient has had diabetes, in the words of the form's list. */
    bingcheng: string
    /** Type of diabetes. */
    bingxing: string
    /** cm */
    shengao: Id
    /** kg */
    tizhong: Id
    /** Waist, education, income and way of life. No form shows them, but they have to be sent back as they came. */
    yaowei: Id
    wenhuachengdu: string
    jiatingshouru: string
    gerenshenghuoshi: string
  }
  shentizhibiao: {
    /** Fasting glucose, and that two hours after a meal, in mmol/L. */
    kognfuxuetang: Id
    canhouxuetang: Id
    /** HbA1c in per cent. */
    tanghuaxuehongdanbai: Id
    /** Diastolic and systolic pressure in mmHg. */
    shuzhangya: Id
    shousuoya: Id
    /** Total cholesterol, triglycerides, LDL and HDL in mmol/L. */
    danguchun: Id
    ganyousanzhi: Id
    dimiduzhidanbai: Id
    gaomiduzhidanbai: Id
  }
  /** Past illnesses joined by ",". */
  yiwanglishi: { bingfazheng: string }
  kou_fu_list: OralDrug[]
  zhu_she_list: InjectedDrug[]
  beizhu: { binglibeizhu: string }
  /** Addresses of the pictures. */
  blimgs: string[]
}

export interface OralDrug {
  id: Id
  kou_fu_name: string
  /** mg at a time. */
  kou_fu_yong_ling: Id
  kou_fu_mei_ri_ci_shu: Id
  kou_fu_bei_zhu: string
}

export interface InjectedDrug {
  id: Id
  zhu_she_name: string
  /** Units at a time. */
  zhu_she_yong_ling: Id
  zhu_she_mei_ri_ci_shu: Id
  zhu_she_shi_jian: string
  zhu_she_bei_zhu: string
}
