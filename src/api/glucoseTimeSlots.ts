import type { GlucoseSlotStarts } from './setting'

/** The measuring periods of a day in their order, by the field that holds their start. */
export const slotPeriods = [
  { start: 'dawnBefore', name: '凌晨' },
  { start: 'breakfastBefore', name: '早餐前' },
  { start: 'breakfastAfter', name: '早餐后' },
  { start: 'lunchBefore', name: '午餐前' },
  { start: 'lunchAfter', name: '午餐后' },
  { start: 'dinnerBefore', name: '晚餐前' },
  { start: 'dinnerAfter', name: '晚餐后' },
  { start: 'sleepBefore', name: '睡前' },
] as const

export type SlotStart = (typeof slotPeriods)[number]['start']

/** Moves the start of a period ("HH:mm"); the period before it, round the clock, ends where it now begins. */
export function moveSlotStart<Slots extends GlucoseSlotStarts>(slots: Slots, start: SlotStart, time: string): Slots {
  const index = slotPeriods.findIndex((period) => period.start === start)
  const before = slotPeriods.at(index - 1)?.start ?? start
  return { ...slots, [start]: time, [`${before}End`]: minuteBefore(time) }
}

function minuteBefore(time: string): string {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  const total = (hours * 60 + minutes + 1439) % 1440
  return [Math.floor(total / 60), total % 60].map((part) => String(part).padStart(2, '0')).join(':')
}
