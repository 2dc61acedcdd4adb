import { endpoint } from '@/common/endpoint'
import { formatDate } from '@/common/dateFormat'
import type { GlucosePeriod } from './glucose'
import { glucosePeriods } from './glucoseRules'
import { recordOrNull } from './answers'

type GlucoseSlotKey =
  | 'dawnBefore'
  | 'breakfastBefore'
  | 'breakfastAfter'
  | 'lunchBefore'
  | 'lunchAfter'
  | 'dinnerBefore'
  | 'dinnerAfter'
  | 'sleepBefore'

/** Start and end ("HH:mm") of the eight measuring periods. */
export type GlucoseTimeSlots = Record<GlucoseSlotKey | `${GlucoseSlotKey}End`, string>
/** The same where the ends may be missing, since the server can work them out. */
export type GlucoseSlotStarts = Record<GlucoseSlotKey, string> & Partial<GlucoseTimeSlots>

export const glucoseTimeSlotEndpoints = {
  /** Empty for a patient who has set none. */
  getSugarTimeSlot: endpoint.getNew<void, GlucoseTimeSlots | null>('/MyHome/getSugarTimeSlot', recordOrNull),
  /** Takes the whole record as it came, with the changes in it. */
  setSugarTimeSlot: endpoint.postNew<GlucoseTimeSlots, void>('/MyHome/setSugarTimeSlot'),
}

/** For users who have set no times of their own. */
export const usualSlots: Readonly<GlucoseSlotStarts> = {
  dawnBefore: '04:00',
  breakfastBefore: '05:00',
  breakfastAfter: '08:00',
  lunchBefore: '11:00',
  lunchAfter: '15:00',
  dinnerBefore: '17:00',
  dinnerAfter: '20:00',
  sleepBefore: '23:00',
}

/** The period in which a time falls. The last period of a day goes on until the first one begins on the next day. */
export function periodAt(time: string | Date, slots: Partial<GlucoseSlotStarts> | null | undefined): GlucosePeriod {
  const own = { ...usualSlots }
  for (const { slotKey } of glucosePeriods) own[slotKey] = clockText(slots?.[slotKey]) ?? own[slotKey]
  const clock = formatDate(time, 'hh:mm')
  const begun = [...glucosePeriods].sort((one, other) => own[one.slotKey].localeCompare(own[other.slotKey]))
  return (begun.findLast(({ slotKey }) => own[slotKey] <= clock) ?? begun.at(-1) ?? glucosePeriods[0]).name
}

/** "08:00" for "8:00" and "08:00:00", so that texts can be compared; undefined for what is no time. */
function clockText(time: unknown): string | undefined {
  const [, hours, minutes] = /^(\d{1,2}):(\d\d)/.exec(String(time)) ?? []
  return hours && `${hours.padStart(2, '0')}:${minutes}`
}

type SlotStart = (typeof glucosePeriods)[number]['slotKey']

/**
 * Moves the start of a period ("HH:mm"). The period before it then ends one minute earlier than that. Before the first
 * period of a day comes the last one.
 */
export function moveSlotStart<Slots extends GlucoseSlotStarts>(slots: Slots, start: SlotStart, time: string): Slots {
  const index = glucosePeriods.findIndex(({ slotKey }) => slotKey === start)
  const before = glucosePeriods.at(index - 1)?.slotKey ?? start
  return { ...slots, [start]: time, [`${before}End`]: minuteBefore(time) }
}

function minuteBefore(time: string): string {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  const total = (hours * 60 + minutes + 1439) % 1440
  return [Math.floor(total / 60), total % 60].map((part) => String(part).padStart(2, '0')).join(':')
}
