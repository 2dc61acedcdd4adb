import type { PumpDevice, PumpMode } from '@/api/vexaPump'
import { createPump, type Pump } from '../../simulators/pump/pump'
import { perOwner } from '../world/collections'
import { hourOf, timeText } from '../world/times'
import { isNew, type Patient } from '../world/users'

/** What a patient's phone has read from the bound pump and sent, as it was sent. */
interface PumpRecords {
  device: PumpDevice
  state?: object
  profiles: Partial<Record<PumpMode, object>>
  histories: Partial<Record<HistoryKind, { updateTime: string; data: object[] }>>
}
export type HistoryKind = 'days' | 'boluses' | 'basalDays' | 'alarms'

/** One patient in ten wears a pump, and so does the sample patient. */
export const pumpOf = perOwner((patient: Patient, world): { bound?: PumpRecords } => {
  const random = world.random('pump', patient.id)
  if (patient !== world.users.sample('patient') && !(!isNew(patient) && random.chance(0.1))) return {}
  const pump = createPump(world.now())
  if (patient !== world.users.sample('patient')) {
    pump.number = [12, random.whole(1_000, 9_999)]
    pump.bleAddress = `A4:C1:38:5E:${random.whole(10, 99)}:${random.whole(10, 99)}`
  }
  return { bound: recordsOf(pump, world.now()) }
})

/** The pump counts in tenths (rates, insulin left) and hundredths (doses) of a unit. */
function recordsOf(pump: Pump, now: Date): PumpRecords {
  const number = `AI${pump.number.join('')}`
  const updateTime = timeText(now)
  const units = (dose: number) => (dose / 100).toFixed(2)
  const code = (value: number) => String(value).padStart(2, '0')
  /** The simulated pump shows the computer's time. The servers' clock differs from it after a change to summer time. */
  const pumpTime = (at: Date) => at.toLocaleString('sv')
  const minute = (at: Date) => pumpTime(at).slice(0, 'yyyy-MM-dd hh:mm'.length)
  const history = <Row>(rows: readonly Row[], record: (row: Row) => object) => ({
    updateTime: minute(now),
    data: rows.map(record).reverse(),
  })
  const dayTotal = ({ day, dose }: { day: Date; dose: number }) => ({
    time: pumpTime(day).slice(0, 'yyyy-MM-dd'.length),
    dosage: units(dose),
  })
  const profile = (mode: PumpMode) => ({
    total: (pump.rates[mode].reduce((sum, rate) => sum + rate, 0) / 10).toFixed(1),
    updateTime,
    data: pump.rates[mode].map((rate, hour) => ({
      id: hour + 1,
      time: `${code(hour)}:00`,
      rate: (rate / 10).toFixed(1),
      unit: 'U',
    })),
  })
  const rate = pump.rates[pump.mode][hourOf(now)] ?? 0

  return {
    device: { number, bleName: number, bleAddress: pump.bleAddress },
    state: {
      number,
      battery: pump.batteryPercent,
      dosage: (pump.insulin / 10).toFixed(1),
      isBlock: Number(pump.isBlocked),
      isInfusion: Number(pump.isInfusing),
      mode: pump.mode,
      baseRate: (rate / 10).toFixed(2),
      infusionBaseRate: units(Math.round((rate * 10 * now.getMinutes()) / 60)),
      updateTime,
    },
    profiles: { 1: profile(1), 2: profile(2) },
    histories: {
      days: history(pump.dayTotals, dayTotal),
      basalDays: history(pump.basalTotals, dayTotal),
      boluses: history(pump.boluses, ({ at, mode, minutes, dose }) => ({
        time: minute(at),
        dosage: units(dose),
        duration: minutes,
        mode: code(mode),
      })),
      alarms: history(pump.alarms, (alarm) => ({ time: minute(alarm.at), state: code(alarm.code) })),
    },
  }
}
