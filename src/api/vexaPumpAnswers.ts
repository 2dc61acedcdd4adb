/*
 * Turns raw answers about a pump into typed records. `reader` decides first whether there is a
 * record at all, so the functions passed to it get only rows with at least one field. Amounts stay
 * texts, while unknown flags and modes become undefined.
 */
import { isRow, numberOf, placesOf, type Row, rowsOf, textOf } from './answers'
import type { PumpBaseRateProfile, PumpDevice, PumpHistory, PumpMode, PumpState } from './vexaPump'

/** Gives null if there is no record. Servers send null, an empty text, an empty list or an empty record for that. */
const reader =
  <Answer>(read: (row: Row) => Answer | null) =>
  (answer: unknown): Answer | null => {
    if (isRow(answer)) return Object.keys(answer).length ? read(answer) : null
    if (!answer || (Array.isArray(answer) && !answer.length)) return null
    // A non-empty text, such as a web page, ends here instead of passing for "nothing sent yet".
    throw new Error('The server has sent no pump record')
  }

/**
 * A record without a number counts as no bound pump.
 */
export const readPumpDevice = reader(({ number, bleAddress, bleName }): PumpDevice | null =>
  textOf(number) ? { number: textOf(number), bleAddress: textOf(bleAddress), bleName: textOf(bleName) } : null,
)

export const readPumpState = reader((state): PumpState => ({
  number: textOf(state.number),
  battery: textOf(state.battery),
  dosage: textOf(state.dosage),
  isInfusion: flagOf(state.isInfusion),
  isBlock: flagOf(state.isBlock),
  mode: modeOf(state.mode),
  baseRate: textOf(state.baseRate),
  infusionBaseRate: textOf(state.infusionBaseRate),
  updateTime: textOf(state.updateTime),
}))

/**
 * A missing row keeps its place, so later rates stay at their hour; index 5 without a time gives
 * "05:00".
 */
export const readPumpProfile = reader(({ total, updateTime, data }): PumpBaseRateProfile => ({
  total: textOf(total),
  updateTime: textOf(updateTime),
  data: placesOf(data).map((row, hour) => ({
    time: textOf(row?.time) || `${String(hour).padStart(2, '0')}:00`,
    rate: textOf(row?.rate),
  })),
}))

export const readPumpHistory = reader(({ updateTime, data }): PumpHistory => ({
  updateTime: textOf(updateTime),
  data: rowsOf(data).map((row) => ({
    time: textOf(row.time),
    dosage: textOf(row.dosage),
    duration: textOf(row.duration),
    mode: textOf(row.mode),
    state: textOf(row.state),
  })),
}))

/**
 * Ignores case: "True" and 1 give true, while null is looked up as "null" and gives undefined.
 */
const flagOf = (value: unknown): boolean | undefined =>
  ({ true: true, 1: true, false: false, 0: false })[String(value).toLowerCase()]

function modeOf(value: unknown): PumpMode | undefined {
  const mode = numberOf(value)
  return mode === 1 || mode === 2 ? mode : undefined
}
