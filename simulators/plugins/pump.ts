/*
 * Plays an insulin pump behind its Bluetooth plug-in: a scan reports the worn pump, and `getData`
 * connects and streams the answer to a command, piece by piece, through one callback. That
 * callback also marks who is active: `scan` and `connection` hold it, and after each pause the
 * code compares it with its own to see whether it was replaced or stopped. The frames come from
 * `transfer`, which lets `answerRequest` read the pump as `presentPump` shapes it from the
 * choices.
 */
import type { PluginResult } from '@/platform/plugins'
import { type Frame, frame, kinds } from '../pump/frames'
import { answerRequest, createPump, type Pump, status } from '../pump/pump'
import { failure, pause, Simulator, success } from '../simulator'
import { bluetooth, bluetoothMethods } from './bluetooth'

type Answer = (result: PluginResult) => void
interface Address {
  bleName: string
  bleAddress: string
}

export const pump = new Simulator('胰岛素泵', {
  link: {
    title: '蓝牙连接',
    options: {
      ok: '正常',
      outOfReach: '连接不上',
      lost: '传输中断开',
      silent: '没有应答',
      refused: '泵不允许传输',
      noise: '数据有误码',
      slow: '应答很慢',
    },
  },
  condition: {
    title: '泵状态',
    options: { fine: '正常', low: '电量和药量不足', blocked: '管路阻塞', stopped: '输注已关闭' },
  },
  clock: { title: '泵的时钟', options: { right: '准确', fast: '快 10 分钟', slow: '慢 1 天' } },
  records: { title: '历史记录', options: { some: '有记录', none: '没有记录' } },
})

pump.onReset = disconnect

/** The pump that the app finds. A test may change its data. */
export const worn: { pump: Pump } = { pump: createPump() }

/** The pump accepts one connection at a time. */
let connection: Answer | undefined
let scan: Answer | undefined

pump.plugin('Orvo-VexaPump', {
  ...bluetoothMethods,
  init: (_, answer) => answer(bluetooth.next.state === 'on' ? success() : failure('蓝牙未打开')),
  release(_, answer) {
    disconnect()
    answer(success())
  },

  async startBleScan({ filter, scanPeriod }: { filter: string; scanPeriod: number }, answer) {
    if (bluetooth.next.state === 'off') return answer(failure('蓝牙未打开'))
    // Replaces a scan that is still running. The earlier one then reports nothing more, not even
    // its end.
    scan = answer
    const { bleName, bleAddress } = worn.pump
    const device = { bleName, bleAddress, bleAlias: '', connectionState: 0, deviceType: 2 }
    // A real device reports itself again and again.
    for (let times = 0; times < 2; times++) {
      await pause(900)
      const isFound = pump.next.link !== 'outOfReach' && bleName.includes(filter)
      if (scan === answer && isFound) answer(success({ ...device }))
    }
    // The two reports have used 2 × 900 ms of the period: a `scanPeriod` of 5000 leaves 3200 ms
    // before the scan ends.
    await pause(scanPeriod - 1800)
    if (scan === answer) endScan()
  },
  stopBleScan(_, answer) {
    endScan()
    answer(success())
  },

  async getData({ bleAddress, command }: Address & { command: Frame }, answer) {
    // A finished transfer keeps its connection, so the app has to call `disConnect` before the
    // next `getData`.
    if (connection) return answer(failure('上一次连接尚未断开'))
    connection = answer
    const { link } = pump.next
    await pause(800)
    if (connection !== answer) return
    if (bluetooth.next.state === 'off' || link === 'outOfReach' || bleAddress !== worn.pump.bleAddress) {
      // Freed before the failure is told, so that another try is not refused.
      connection = undefined
      return answer(failure('连接胰岛素泵失败'))
    }
    for (const data of ['connected', 'onNotifySuccess', ...transfer(command)]) {
      answer(success(data))
      await pause(link === 'slow' ? 4000 : 60)
      if (connection !== answer) return
    }
    if (link === 'lost') {
      connection = undefined
      answer(failure('与胰岛素泵的连接已断开'))
    }
  },
  disConnect(_, answer) {
    connection?.(success('disConnected'))
    connection = undefined
    answer(success())
  },
})

/** The pump's answer: frames, and reports about the connection between them. */
function transfer(command: Frame): (Frame | string)[] {
  const { link, records } = pump.next
  // The app still hears `connected` and `onNotifySuccess`, then nothing. The connection stays
  // until `disConnect` or a reset.
  if (link === 'silent') return []
  if (link === 'refused') return [frame(kinds.status, status.mayNotTransfer)]
  const noRecords = { boluses: [], basalTotals: [], dayTotals: [], alarms: [] }
  const answers = answerRequest({ ...presentPump(), ...(records === 'none' && noRecords) }, command)
  // `slice` cuts a fractional end down: of five frames, a lost connection lets two through. An end
  // of `undefined` keeps them all.
  const heard =
    link === 'noise' ? answers.map(garbled) : answers.slice(0, link === 'lost' ? answers.length / 2 : undefined)
  return [frame(kinds.status, status.mayTransfer), 'mtuChanged', ...heard]
}

/** The pump in its present state. A fault is also listed among its alarms. */
function presentPump(): Pump {
  const { condition, clock } = pump.next
  const present = { ...worn.pump, ...conditions[condition].pump }
  // With the fast clock a bolus of 12:00 is listed at 12:10, with the slow one at 24 hours
  // earlier.
  const minutesFast = { right: 0, fast: 10, slow: -24 * 60 }[clock]
  const byOwnClock = <Row extends { at: Date }>(rows: readonly Row[]) =>
    rows.map((row) => ({ ...row, at: new Date(row.at.getTime() + minutesFast * 60_000) }))
  const presentAlarms = conditions[condition].alarms.map((code) => ({ at: new Date(), code }))
  return {
    ...present,
    boluses: byOwnClock(present.boluses),
    alarms: byOwnClock([...present.alarms, ...presentAlarms]),
  }
}

const conditions: Record<keyof typeof pump.choices.condition.options, { pump: Partial<Pump>; alarms: number[] }> = {
  fine: { pump: {}, alarms: [] },
  low: { pump: { batteryPercent: 4, insulin: 38 }, alarms: [2, 3] },
  blocked: { pump: { isBlocked: true, isInfusing: false }, alarms: [1] },
  stopped: { pump: { isInfusing: false }, alarms: [] },
}

/** Changes one byte of the payload, so that the check bytes are wrong. */
function garbled(sent: Frame): Frame {
  // A byte that is `FF` already would not change, so it becomes `00`. `with` returns a copy and
  // leaves the sent frame as it was.
  return sent.with(3, sent[3] === 'FF' ? '00' : 'FF')
}

function endScan() {
  scan?.(success(0))
  scan = undefined
}

/**
 * Drops both callbacks without an answer. Calls that are waiting notice this after their pause and
 * stay quiet.
 */
function disconnect() {
  connection = undefined
  scan = undefined
}
