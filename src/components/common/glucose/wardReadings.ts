import type { HospitalGlucoseRecord, WardReadingsQuery } from '@/api/hospitalData'
import { glucoseText, levelOf } from '@/api/glucoseRules'
import type { CurveReading } from '@/components/common/readings/readings'

/** Whose ward readings are shown: a counselor names the patient; for a patient the server goes by the login. */
export type WardPatient = Pick<WardReadingsQuery, 'mobile' | 'bbsid'>

/** The whole stay, page by page. */
export const wardQuery = (patient: WardPatient, { num, size }: { num: number; size: number }): WardReadingsQuery => ({
  ...patient,
  pageIndex: num,
  pageSize: size,
  startTime: '',
  endTime: '',
})

/** A ward also writes down why there is no value: "外出检查". */
export const isMeasured = ({ GluValue }: HospitalGlucoseRecord): boolean => /^\d/.test(String(GluValue))

export const wardText = ({ GluValue }: HospitalGlucoseRecord): string => glucoseText(GluValue)

export const wardCurveReading = (reading: HospitalGlucoseRecord): CurveReading => ({
  time: reading.GluTime,
  value: isMeasured(reading) ? parseFloat(String(reading.GluValue)) : null,
  mark: levelOf(reading.GluRange),
  period: reading.GluType,
})
