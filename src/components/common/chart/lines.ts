import type { Reading, TimeChart } from './chart'
import { colorOf } from './marks'
import { hourMs } from './timeScale'
import { isMeasured, isNumber } from './valueScale'

/** A series with the readings that can be drawn, oldest first. */
export type Line = ReturnType<typeof linesOf>[number]

export const linesOf = ({ series }: Pick<TimeChart, 'series'>) =>
  series.map((one, order) => ({
    ...one,
    order,
    color: colorOf(one.color, order),
    side: one.onSecondScale ? ('right' as const) : ('left' as const),
    readings: one.readings
      .filter(({ at, value }) => Number.isFinite(at) && isMeasured(value))
      .sort((a, b) => a.at - b.at),
  }))

/**
 * The times between which the line is broken. There was no reading for long, or a reading lay beyond the device's
 * limits: then the line would pass through values that were never measured.
 */
export function lineBreaks({ readings, gapHours = 36 }: Pick<Line, 'gapHours'> & { readings: readonly Reading[] }) {
  const breaks: [from: number, to: number][] = []
  let last: number | undefined
  let isBroken = false
  for (const { at, value } of readings) {
    if (isNumber(value)) {
      if (last !== undefined && (isBroken || at - last > gapHours * hourMs)) breaks.push([last, at])
      last = at
    }
    isBroken = !isNumber(value)
  }
  return breaks
}
