import { brokenReply, hex2byte, type PumpFrame } from '@/common/pumpFrames'
import type { PumpMode, PumpRecord, PumpState, ReadProfile } from './vexaPump'

/*
 * The pump's answers as records. Amounts stay whole numbers of its own steps until they are written, so that no decimal is
 * lost or made up.
 */
const tenths = (steps: number, decimals = 1) => (steps / 10).toFixed(decimals)
const hundredths = (steps: number) => (steps / 100).toFixed(2)

/** The payload's bytes as hexadecimal texts. Throws if there are fewer than `length`. */
function payloadOf(frame: PumpFrame, length: number): string[] {
  const payload = frame.slice(3, -2)
  if (payload.length < length) throw brokenReply()
  return payload
}

/** "AI" and two numbers, neither with zeros in front. */
export function readPumpNumber(frame: PumpFrame): string {
  const [high = '', low = '', high2 = '', low2 = ''] = payloadOf(frame, 4)
  return `AI${hex2byte(high + low)}${hex2byte(high2 + low2)}`
}

export function readPumpState(frame: PumpFrame): Pick<PumpState, 'battery' | 'dosage' | 'isBlock' | 'isInfusion'> {
  const [battery = '', high = '', low = '', block, infusion] = payloadOf(frame, 5)
  return {
    battery: String(hex2byte(battery)),
    dosage: tenths(hex2byte(high + low)),
    isBlock: block === '0A',
    isInfusion: infusion === 'A5',
  }
}

const modes: Readonly<Record<string, PumpMode>> = { '01': 1, '02': 2 }

export function readRunningMode(frame: PumpFrame): Pick<PumpState, 'mode' | 'baseRate' | 'infusionBaseRate'> {
  const [mode = '', rate = '', infused = ''] = payloadOf(frame, 3)
  return {
    mode: modes[mode],
    baseRate: tenths(hex2byte(rate), 2),
    infusionBaseRate: hundredths(hex2byte(infused)),
  }
}

/** The 24 hours of a mode, which come in two frames of twelve in any order. */
export function parseModeData(frames: readonly PumpFrame[]): Omit<ReadProfile, 'updateTime'> {
  const halves = frames
    .map((frame) => payloadOf(frame, 14).map(hex2byte))
    .sort(([, part = 0], [, otherPart = 0]) => part - otherPart)
  if (halves.length !== 2 || halves[0]?.[1] === halves[1]?.[1]) throw brokenReply()
  const rates = halves.flatMap((half) => half.slice(2, 14))
  return {
    total: tenths(rates.reduce((total, rate) => total + rate, 0)),
    data: rates.map((rate, hour) => ({
      time: `${String(hour).padStart(2, '0')}:00`,
      id: hour + 1,
      rate: tenths(rate),
      unit: 'U',
    })),
  }
}

/** A day's insulin, all of it or the basal part. */
export function readDayDose(frame: PumpFrame): PumpRecord {
  const [totalCount = '', number = '', month = '', day = '', high = '', low = ''] = payloadOf(frame, 6)
  return {
    totalCount: hex2byte(totalCount),
    number: hex2byte(number),
    time: dayOf(month, day),
    dosage: hundredths(hex2byte(high + low)),
  }
}

export function readBolus(frame: PumpFrame): PumpRecord {
  const [, , , , , , mode = '', duration = '', high = '', low = ''] = payloadOf(frame, 10)
  return {
    ...readMoment(frame),
    duration: hex2byte(duration),
    mode,
    dosage: hundredths(hex2byte(high + low)),
  }
}

export function readAlarm(frame: PumpFrame): PumpRecord {
  const [, , , , , , state = ''] = payloadOf(frame, 7)
  return { ...readMoment(frame), state }
}

function readMoment(frame: PumpFrame): Pick<PumpRecord, 'totalCount' | 'number' | 'time'> {
  const [totalCount = '', number = '', month = '', day = '', hour = '', minute = ''] = payloadOf(frame, 6)
  return {
    totalCount: hex2byte(totalCount),
    number: hex2byte(number),
    time: dayOf(month, day, hour, minute) && `${dayOf(month, day, hour, minute)} ${hour}:${minute}`,
  }
}

/** Empty for a record that was made before the pump's clock was set: it has no day. */
function dayOf(month: string, day: string, hour?: string, minute?: string): string {
  const isDay = Number(month) >= 1 && Number(month) <= 12 && Number(day) >= 1 && Number(day) <= 31
  return isDay ? `${getYear(month, day, hour, minute)}-${month}-${day}` : ''
}

const dayMs = 86_400_000

/**
 * The pump sends month and day of a record, but no year. This gives the latest year in which that day has come. The
 * pump's clock may be fast, so a time less than a day ahead of the phone's clock counts as now, not as a year ago.
 */
export function getYear(month: string, day: string, hour = '0', minute = '0'): number {
  const now = new Date()
  const thisYear = now.getFullYear()
  const hasHappened = (year: number) => {
    const time = new Date(year, Number(month) - 1, Number(day), Number(hour), Number(minute))
    return time.getDate() === Number(day) && time.getTime() < now.getTime() + dayMs // not every year has a 29 February
  }
  const years = Array.from({ length: 10 }, (_, yearsAgo) => thisYear + 1 - yearsAgo)
  return years.find(hasHappened) ?? thisYear
}
