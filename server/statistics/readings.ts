/*
 * Works out how often the patients' glucose and blood pressure were on target, for this week and
 * the last, beside fixed or shared means of the whole system. Both public functions gather the
 * readings of all the counselor's patients into one list per week, turn each into a mark (normal,
 * high or low) and pass the marks to the same small helpers for shares, times and means. Numbers
 * of people are counted per patient instead: this week's from the group lists, last week's by had.
 */
import type { GlucoseRecord } from '@/api/glucose'
import { type GlucoseLevel, glucosePeriods, levelNames } from '@/api/glucoseRules'
import type { DayPartPressure, Figures, PatientsGlucose, PatientsPressure } from '@/api/statistics'
import { systemRate } from '../home/week'
import { patientsIn } from '../patientGroup/groups'
import {
  glucoseMark,
  glucoseOfWeek,
  marksOfWeek,
  pressureMark,
  pressuresOfWeek,
  type WeeksAgo,
} from '../patientGroup/weeks'
import { type Counselor, worldOf } from '../world/users'

/**
 * Compared with the xgsjd of a reading, so it has to match the name of that period exactly.
 */
const fasting = '早餐前'
/** In mmol/L: the means of all patients in the system, by period of the day. */
const systemMeans: readonly number[] = [6.1, 6.9, 9.2, 6.6, 8.8, 6.7, 9, 7.4]
/** In mmHg, for morning, afternoon and evening. */
const systemPressures: readonly DayPartPressure[] = [
  { AvgPressureHigh: 131, AvgPressureLow: 79 },
  { AvgPressureHigh: 127, AvgPressureLow: 76 },
  { AvgPressureHigh: 129, AvgPressureLow: 77 },
]

const patientsOf = (counselor: Counselor) => worldOf(counselor).users.patientsOf(counselor)
/**
 * toFixed gives text; Number turns it back and so drops trailing zeros, as in 7.0, which becomes
 * 7.
 */
const rounded = (value: number, decimals: number): number => Number(value.toFixed(decimals))

/** null where nothing was measured. */
function part(marks: readonly GlucoseLevel[], wanted: GlucoseLevel): number | null {
  return marks.length ? rounded(marks.filter((mark) => mark === wanted).length / marks.length, 4) : null
}
/**
 * Takes a fraction already rounded to four decimals, so the percentage keeps two: 2 of 3 is 0.6667
 * and then 66.67. The null of an empty list passes through and does not turn into 0.
 */
const perCent = (fraction: number | null): number | null => (fraction === null ? null : rounded(100 * fraction, 2))

/**
 * An empty list gives null, which keeps "not measured" apart from a mean of 0 and avoids dividing
 * by zero.
 */
function mean(values: readonly number[], decimals: number): number | null {
  return values.length ? rounded(values.reduce((sum, value) => sum + value, 0) / values.length, decimals) : null
}
/** A meter's LO and HI have no number. */
const meanGlucose = (readings: readonly GlucoseRecord[]) =>
  mean(
    readings.map(({ xtsz }) => Number(xtsz)).filter((value) => value),
    1,
  )

/**
 * How well the glucose of a counselor's patients meets their targets. The figures for each period of the day cover two
 * weeks.
 */
export function patientsGlucose(counselor: Counselor): PatientsGlucose {
  const patients = patientsOf(counselor)
  // A counselor without patients gets empty tables, not rows full of null and 0.
  if (!patients.length) return noGlucose
  // Follows the order of weeks, this week first. The readings of all patients are pooled, so a
  // patient who measures often weighs more in the rates.
  const [thisWeek, lastWeek] = weeks.map((weeksAgo) =>
    patients.flatMap((patient) => glucoseOfWeek(patient, weeksAgo)),
  ) as [GlucoseRecord[], GlucoseRecord[]]
  // Kept in a variable because the times and the shares of this week both use it.
  const marks = thisWeek.map(glucoseMark)
  const rate = (readings: readonly GlucoseRecord[]) => perCent(part(readings.map(glucoseMark), 'normal'))
  // The fasting rates use the same marks as the general ones, only over fewer readings.
  const isFasting = ({ xgsjd }: GlucoseRecord) => xgsjd === fasting
  // Keeps the order of glucosePeriods, and the system's means are looked up by the same index; a
  // period beyond the end of systemMeans gets null. Both weeks are joined so that each period has
  // more readings to average.
  const periods = glucosePeriods.map(({ name }) => ({
    name,
    readings: [...thisWeek, ...lastWeek].filter(({ xgsjd }) => xgsjd === name),
  }))

  // The rates here are percentages, but the shares in 血糖比例 stay fractions between 0 and 1, since
  // they do not go through perCent.
  return {
    达标率: [{ 上周达标率: rate(lastWeek), 本周达标率: rate(thisWeek), 系统均值达标率: perCent(systemRate) }],
    空腹达标率: [
      {
        上周空腹达标率: rate(lastWeek.filter(isFasting)),
        本周空腹达标率: rate(thisWeek.filter(isFasting)),
        系统均值空腹达标率: 64.2,
      },
    ],
    本周发生人数: [
      {
        低血糖发生人数: patientsIn(counselor, { wayId: 6, dataId: '0' }).length,
        高血糖发生人数: patientsIn(counselor, { wayId: 7, dataId: '0' }).length,
        总人数: patients.length,
      },
    ],
    上周发生人数: [
      { 低血糖发生人数: had(counselor, 'glucose', 'low'), 高血糖发生人数: had(counselor, 'glucose', 'high') },
    ],
    血糖比例: [
      {
        正常血糖次数: timesOf(marks, 'normal'),
        高血糖次数: timesOf(marks, 'high'),
        低血糖次数: timesOf(marks, 'low'),
        正常血糖比例: part(marks, 'normal'),
        高血糖比例: part(marks, 'high'),
        低血糖比例: part(marks, 'low'),
        均值: meanGlucose(thisWeek),
      },
    ],
    各时段实际均值: [Object.fromEntries(periods.map(({ name, readings }) => [`${name}实际`, meanGlucose(readings)]))],
    各时段标准均值: [Object.fromEntries(periods.map(({ name }, index) => [`${name}标准`, systemMeans[index] ?? null]))],
    各时段比例: [
      Object.fromEntries(
        periods.flatMap(({ name, readings }) =>
          (['normal', 'high', 'low'] as const).map((mark) => [
            `${name}${levelNames[mark]}`,
            perCent(part(readings.map(glucoseMark), mark)),
          ]),
        ),
      ),
    ],
  }
}

/**
 * The number of weeks back. Both functions unpack the result by position, so 0 has to stay first.
 */
const weeks: readonly WeeksAgo[] = [0, 1]
/**
 * Has the same keys as the full answer, each with no rows.
 */
const noGlucose: PatientsGlucose = {
  达标率: [],
  空腹达标率: [],
  本周发生人数: [],
  上周发生人数: [],
  血糖比例: [],
  各时段实际均值: [],
  各时段标准均值: [],
  各时段比例: [],
}

/**
 * Counts readings, not people: a patient with three high readings adds 3 here but only 1 in had.
 */
const timesOf = (marks: readonly GlucoseLevel[], wanted: GlucoseLevel): number =>
  marks.filter((mark) => mark === wanted).length

/** How many patients had a reading with this mark last week. */
const had = (counselor: Counselor, kind: keyof typeof marksOfWeek, mark: GlucoseLevel): number =>
  patientsOf(counselor).filter((patient) => marksOfWeek[kind](patient, 1).includes(mark)).length

/** How well the blood pressure of a counselor's patients meets their targets. */
export function patientsPressure(counselor: Counselor): PatientsPressure {
  const patients = patientsOf(counselor)
  // There is no early return for a counselor without patients: the lists are then empty, the
  // numbers 0, and the shares and means null.
  const [thisWeek = [], lastWeek = []] = weeks.map((weeksAgo) =>
    patients.flatMap((patient) => pressuresOfWeek(patient, weeksAgo)),
  )
  const marks = thisWeek.map(pressureMark)
  // wayId and mark must describe the same condition, since one picks this week's patients and the
  // other last week's.
  const ofPatients = (wayId: number, mark: GlucoseLevel): Figures => ({
    本周: patientsIn(counselor, { wayId, dataId: '0' }).length,
    上周: had(counselor, 'pressure', mark),
    总人数: patients.length,
  })
  /** Morning, afternoon and evening. */
  const parts = [0, 12, 18].map((from, index, { [index + 1]: end = 24 }) =>
    [...thisWeek, ...lastWeek].filter(({ pressureTime }) => {
      // Cuts the two digits of the hour out of the time by position: "2024-03-05 08:30" gives "08"
      // and so 8. Each part ends where the next begins, the last at 24, so 12 o'clock falls in the
      // afternoon and 18 in the evening.
      const hour = Number(pressureTime.slice('2024-03-05 '.length, '2024-03-05 10'.length))
      return hour >= from && hour < end
    }),
  )

  // Unlike the glucose rates, the shares of blood pressure are sent as fractions, such as 0.7052.
  return {
    血压达标率: {
      上周达标率: part(lastWeek.map(pressureMark), 'normal'),
      本周达标率: part(marks, 'normal'),
      系统均值达标率: 0.7052,
    },
    低血压发生人数: ofPatients(37, 'low'),
    高血压发生人数: ofPatients(36, 'high'),
    本周血压比例: {
      正常血压次数: timesOf(marks, 'normal'),
      高血压次数: timesOf(marks, 'high'),
      低血压次数: timesOf(marks, 'low'),
      正常血压占比: part(marks, 'normal'),
      高血压占比: part(marks, 'high'),
      低血压占比: part(marks, 'low'),
    },
    各时段血压: {
      系统: systemPressures,
      患者: parts.map((readings) => {
        // Marks and means come from the same readings, and a part of the day without any gets null
        // in all five fields. The order of the parts matches that of systemPressures.
        const partMarks = readings.map(pressureMark)
        return {
          AvgPressureHigh: mean(
            readings.map(({ high }) => Number(high)),
            0,
          ),
          AvgPressureLow: mean(
            readings.map(({ low }) => Number(low)),
            0,
          ),
          NormalRatio: part(partMarks, 'normal'),
          HighRatio: part(partMarks, 'high'),
          LowRatio: part(partMarks, 'low'),
        }
      }),
    },
  }
}
