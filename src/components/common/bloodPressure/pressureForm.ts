import type { BloodPressureEntry, BloodPressureRecord } from '@/api/bloodPressure'
import { measuredTime } from '@/api/measures'
import { formatToMinute, toServerTime } from '@/common/dateFormat'

/** Its time is the phone's. */
export type PressureForm = BloodPressureEntry

/** A record as its fields show it, or the fields of a new one. */
export const formOf = (record?: BloodPressureRecord): PressureForm => ({
  pressureTime: record?.pressureTime ? measuredTime(record.pressureTime) : '',
  high: record?.high,
  low: record?.low,
  heartRate: record?.heartRate,
  remark: record?.remark ?? '',
  selfPressure: record?.selfPressure ?? true,
})

/** What the fields say, by the servers' clock; a time that nobody has touched goes back as it came. */
export function entryOf(form: PressureForm, record?: BloodPressureRecord): BloodPressureEntry {
  const isUntouched = form.pressureTime === formOf(record).pressureTime
  return {
    ...form,
    pressureTime: record && isUntouched ? record.pressureTime : formatToMinute(toServerTime(form.pressureTime)),
  }
}
