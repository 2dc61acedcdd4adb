import type { BloodPressureEntry, BloodPressureRecord } from '@/api/bloodPressure'

/** A record as its fields show it, or the fields of a new one. */
export const formOf = (record?: BloodPressureRecord): BloodPressureEntry => ({
  pressureTime: record?.pressureTime ?? '',
  high: record?.high,
  low: record?.low,
  heartRate: record?.heartRate,
  remark: record?.remark ?? '',
  selfPressure: record?.selfPressure ?? true,
})
