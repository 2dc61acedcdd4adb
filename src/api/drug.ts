import { endpoint } from '@/common/endpoint'
import { recordsOf } from './answers'

/** A common drug: its id, that of its class, its name and the unit of a dose. */
export interface DrugListItem {
  YPBH: string | number
  LBBH: string | number
  YPMC: string
  YPDW: string
}

/** What a patient takes is not saved here, but as a part of their case record (`caseRecord.ts`). */
export const drugEndpoints = {
  /** The common drugs in the order in which they are offered. */
  DrugInfor: endpoint.post<void, DrugListItem[]>('/DoctorInfo/DrugInfor/2.9.4/', recordsOf),
}

/** A drug as the drug pages pass it on to a case record. Typed values stay texts. */
export interface DrugRecord {
  /** The patient's user number. */
  YHBH: string | number
  /** Id of the entry. */
  YYBH: string | number
  /** Name. */
  YPMC: string
  /** Dose at a time: mg of an oral drug, units of an injection. */
  YPYL: string
  /** How many times a day. */
  YPBZ: string
  /** When it is injected. */
  YYSJD: string
  /** Remark. */
  YYBZ: string
  /** 1 while the patient takes it. */
  SFKY: number
  /** When it was written down. */
  YYSJ: string
  /** The kind of a new entry. */
  FYLX?: '口服' | '注射'
}

/** What a drug page hands back. */
export interface WrittenDrug extends DrugRecord {
  /** The drug as it stood in the record when the page was opened; undefined for a new one. */
  opened?: Partial<DrugRecord> | undefined
}

declare module '@/common/events' {
  interface AppEvents {
    /** A drug was entered or changed. */
    ADD_ORAL_DRUG: WrittenDrug
    ADD_INJECTION_DRUG: WrittenDrug
    /** The name of a drug was chosen. */
    DRUG_SELECT_EVENT: { name: string }
  }
}
