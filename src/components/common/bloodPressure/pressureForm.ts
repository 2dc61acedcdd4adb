import type { BloodPressureEntry, BloodPressureRecord } from '@/api/bloodPressure'

/** The form for a record, or an empty one for a new record. */
export const formOf = (record?: BloodPressureRecord): BloodPressureEntry => ({
  pressureTime: record?.pressureTime ?? '',
  high: record?.high,
  low: record?.low,
  heartRate: record?.heartRate,
  remark: record?.remark ?? '',
  selfPressure: record?.selfPressure ?? true,
})
