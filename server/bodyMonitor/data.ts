/*
 * Holds the kinds of laboratory value and builds each patient's starting list from a few fixed
 * samples. Patients who are new or have no counselor start with an empty list.
 */
import type { BodyMonitorItem, BodyMonitorRecord } from '@/api/bodyMonitor'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { isNew, type Patient } from '../world/users'

export const monitorItems: Readonly<
  Record<BodyMonitorItem, Pick<BodyMonitorRecord, 'monitorItemName' | 'monitorItemUnit'>>
> = {
  1: { monitorItemName: '糖化血红蛋白', monitorItemUnit: '%' },
  2: { monitorItemName: '尿微量白蛋白', monitorItemUnit: 'mg/L' },
}

/**
 * Days ago, item and value. Keep the days ascending, as the starting list is not sorted.
 */
const values = [
  [5, 1, 6.8],
  [5, 2, 18.5],
  [96, 1, 7.4],
  [190, 1, 8.1],
] as const

/** The patient's laboratory values, the latest first. */
export const monitorDataOf = perOwner((patient: Patient, world): BodyMonitorRecord[] =>
  (patient.counselorId && !isNew(patient) ? values : []).map(([days, monitorItemId, monitorVal]) => ({
    nid: world.nextId(),
    monitorItemId,
    ...monitorItems[monitorItemId],
    monitorVal,
    monitorDate: timeText(daysBefore(world.now(), days, 8, 30)),
  })),
)
