import { DeviceFailure } from '@/platform/media/deviceFailure'

/**
 * One message between the insulin pump and the app: length, kind, command, payload and two check bytes, each byte as two
 * upper-case hexadecimal digits.
 */
export type PumpFrame = readonly string[]

const frame = (text: string): PumpFrame => text.split(' ')

/** All that the app ever asks of a pump. It changes no setting and starts no bolus. */
export const Command = {
  PUMP_NUMBER: frame('05 77 A0 03 48'),
  PUMP_STATE: frame('05 77 A1 13 69'),
  PUMP_MODE_RATE_TRANSFUSE: frame('05 77 A2 23 0A'),
  PUMP_MODE_RATE_01: frame('05 77 A3 33 2B'),
  PUMP_MODE_RATE_02: frame('05 77 A4 43 CC'),
  PUMP_DAY_ALL_DOSAGE_RECORD: frame('05 77 A8 82 40'),
  PUMP_DAY_BIG_DOSAGE_RECORD: frame('05 77 A9 92 61'),
  PUMP_DAY_BASE_DOSAGE_RECORD: frame('05 77 AA A2 02'),
  PUMP_DAY_WARNING_RECORD: frame('05 77 AB B2 23'),
} as const

/** The pump's frames without data. */
export const CommandReturn = {
  PUMP_ENABLE_TRANSFER: frame('05 55 B2 51 BF'),
  PUMP_DISABLE_TRANSFER: frame('05 55 B3 41 9E'),
  PUMP_NO_TIMES_RECORD: frame('05 55 B4 31 79'),
  PUMP_NO_DAYS_RECORD: frame('05 55 B5 21 58'),
  PUMP_NO_WARNING_RECORD: frame('05 55 B6 11 3B'),
  PUMP_DOWNLOAD_FINISH: frame('05 55 B7 01 1A'),
} as const

const dataKind = '66'
const ratesCommands = [Command.PUMP_MODE_RATE_01, Command.PUMP_MODE_RATE_02]

/** The value of a hexadecimal text of any length, the highest digit first. */
export const hex2byte = (text: string): number => (text ? parseInt(text, 16) : 0)

export const isArratEquals = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other)

/** CRC-16/CCITT-FALSE. */
export function crc16(bytes: readonly number[]): number {
  let crc = 0xffff
  for (const byte of bytes) {
    crc ^= byte << 8
    for (let bit = 0; bit < 8; bit++) crc = crc & 0x8000 ? (crc << 1) ^ 0x1021 : crc << 1
    crc &= 0xffff
  }
  return crc
}

/** Thrown and shown to the user if data of the pump are incomplete or damaged: they must never pass for a dose. */
export const brokenReply = () => new DeviceFailure('failed', '泵数据接收不完整，请靠近胰岛素泵后重试')

const shortestFrame = 5

/**
 * Puts frames together again that Bluetooth has cut into packets or joined. The returned function takes one packet after the
 * other and gives the frames that are complete by then.
 *
 * Before the pump allows the transfer, the rest of an earlier one may come, cut anywhere. So until then only intact frames
 * are taken, and all else is skipped. After that every byte has to belong to a frame.
 */
export function splitPackets(): (packet: PumpFrame) => PumpFrame[] {
  let rest: PumpFrame = []
  let hasBegun = false
  const frameAt = (place: number) => rest.slice(place, place + hex2byte(rest[place] ?? ''))
  const isBeginning = (place: number) => isArratEquals(frameAt(place), CommandReturn.PUMP_ENABLE_TRANSFER)

  return (packet) => {
    rest = [...rest, ...packet]
    const beginning = rest.findLastIndex((_, place) => isBeginning(place))
    if (beginning > 0) rest = rest.slice(beginning) // the rest of an earlier transfer
    const frames: PumpFrame[] = []
    while (rest.length) {
      if (hasBegun && !(hex2byte(rest[0] ?? '') >= shortestFrame)) throw brokenReply() // also what is no number
      const place = hasBegun ? 0 : rest.findIndex((_, start) => isIntact(frameAt(start)))
      const next = frameAt(place)
      if (place < 0 || next.length < hex2byte(next[0] ?? '')) break
      frames.push(next)
      rest = rest.slice(place + next.length)
      hasBegun ||= isArratEquals(next, CommandReturn.PUMP_ENABLE_TRANSFER)
    }
    return frames
  }
}

/** How the pump answers each request for a history if it has no records. */
const noRecords = new Map<PumpFrame, PumpFrame>([
  [Command.PUMP_DAY_ALL_DOSAGE_RECORD, CommandReturn.PUMP_NO_DAYS_RECORD],
  [Command.PUMP_DAY_BIG_DOSAGE_RECORD, CommandReturn.PUMP_NO_TIMES_RECORD],
  [Command.PUMP_DAY_BASE_DOSAGE_RECORD, CommandReturn.PUMP_NO_DAYS_RECORD],
  [Command.PUMP_DAY_WARNING_RECORD, CommandReturn.PUMP_NO_WARNING_RECORD],
])

/**
 * Collects the pump's reply to a request. The returned function takes one frame after the other. It gives undefined until
 * the reply is complete, then all its frames, or none if the pump has no records. It throws if a frame is missing or damaged
 * or the pump refuses. Frames that come first and belong to an earlier, interrupted transfer are ignored.
 */
export function collectReply(request: PumpFrame): (received: PumpFrame) => PumpFrame[] | undefined {
  const isHistory = noRecords.has(request)
  let hasBegun = false
  let frames: PumpFrame[] = []

  return (received) => {
    if (!isIntact(received)) throw brokenReply()
    const is = (status: PumpFrame | undefined) => isArratEquals(status, received)
    if (is(CommandReturn.PUMP_DISABLE_TRANSFER))
      throw new DeviceFailure('failed', '胰岛素泵不允许传输数据，请在泵上允许后重试')
    if (is(CommandReturn.PUMP_ENABLE_TRANSFER)) {
      hasBegun = true
      frames = []
    }
    if (is(noRecords.get(request)) || (hasBegun && [...noRecords.values()].some(is))) return []
    if (is(CommandReturn.PUMP_DOWNLOAD_FINISH)) {
      if (hasBegun && frames.length) throw brokenReply()
      if (hasBegun) return []
      frames = [] // the frames of an earlier transfer
    }

    const [, kind, command, total] = received
    const isOfOtherRequest = kind !== dataKind || command !== request[2]
    if (isOfOtherRequest || frames.some(is)) return undefined
    if (isHistory) frames = frames.filter((known) => known[3] === total)
    frames.push(received)
    return frames.length === framesIn(request, received) ? frames : undefined
  }
}

function framesIn(request: PumpFrame, received: PumpFrame): number {
  if (ratesCommands.includes(request)) return 2
  return noRecords.has(request) ? hex2byte(received[3] ?? '') : 1
}

function isIntact(received: PumpFrame): boolean {
  const bytes = received.map(hex2byte)
  return (
    bytes.length >= shortestFrame
    && bytes[0] === bytes.length
    && crc16(bytes.slice(0, -2)) === hex2byte(received.slice(-2).join(''))
  )
}
