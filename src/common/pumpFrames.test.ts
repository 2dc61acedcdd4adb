import { expect, it } from 'vitest'
import {
  collectReply,
  Command,
  CommandReturn,
  crc16,
  hex2byte,
  isArratEquals,
  type PumpFrame,
  splitPackets,
} from './pumpFrames'

const frame = (text: string): PumpFrame => text.split(' ')

it.each([...Object.entries(Command), ...Object.entries(CommandReturn)])('%s carries its own check', (_, bytes) => {
  const values = bytes.map(hex2byte)
  expect([values[0], crc16(values.slice(0, -2))]).toEqual([bytes.length, hex2byte(bytes.slice(-2).join(''))])
})

it('reads hexadecimal texts of any length', () => {
  expect(['01F4', '0a', '0A0B', ''].map(hex2byte)).toEqual([500, 10, 2571, 0])
  expect([isArratEquals(['05', '55'], ['05', '55']), isArratEquals(['05', '55'], ['55', '05'])]).toEqual([true, false])
})

const state = '0A 66 A1 50 01 F4 0A A5 40 65'
const morning = '13 66 A3 01 01 07 07 07 0E 0E 0E 0D 0D 0D 0C 0B 0B 5A C0'
const evening = '13 66 A3 01 02 0C 0C 0B 0B 0C 0C 0C 0C 0A 0A 0A 0A 01 BD'
const alarms = ['0C 66 AB 02 01 01 02 03 25 02 16 D7', '0C 66 AB 02 02 01 02 03 25 02 D8 37']
const otherModes = '13 66 A4 01 01 07 07 07 0E 0E 0E 0D 0D 0D 0C 0B 0B 22 57'
const [end, start, refused, nothing] = [
  CommandReturn.PUMP_DOWNLOAD_FINISH,
  CommandReturn.PUMP_ENABLE_TRANSFER,
  CommandReturn.PUMP_DISABLE_TRANSFER,
  CommandReturn.PUMP_NO_WARNING_RECORD,
].map((status) => status.join(' ')) as [string, string, string, string]
/** The last of three alarms, left over from a transfer that was cut. */
const leftover = '0C 66 AB 03 03 01 02 03 25 02 25 F6'

it.each<[string, PumpFrame, string[], string[]]>([
  ['a state', Command.PUMP_STATE, [state], [state]],
  ['rates in any order', Command.PUMP_MODE_RATE_01, [evening, morning], [evening, morning]],
  ['as many records as the pump has counted', Command.PUMP_DAY_WARNING_RECORD, alarms, alarms],
  ['one record for a frame sent twice', Command.PUMP_DAY_WARNING_RECORD, [alarms[0]!, alarms[0]!, alarms[1]!], alarms],
  [
    'nothing of an earlier request',
    Command.PUMP_MODE_RATE_01,
    [otherModes, state, morning, evening],
    [morning, evening],
  ],
  ['nothing where there are no records', Command.PUMP_DAY_WARNING_RECORD, [start, nothing], []],
  ['nothing where the transfer ends at once', Command.PUMP_DAY_WARNING_RECORD, [end, start, end], []],
  ['nothing of a transfer that was cut', Command.PUMP_DAY_WARNING_RECORD, [alarms[0]!, start, ...alarms], alarms],
  ['the present records where their count has changed', Command.PUMP_DAY_WARNING_RECORD, [leftover, ...alarms], alarms],
  ['what follows an end that came too early', Command.PUMP_DAY_WARNING_RECORD, [end, ...alarms], alarms],
])('collects %s', (_, request, received, reply) => {
  const take = collectReply(request)
  const replies = received.map((text) => take(frame(text)))
  expect(replies.slice(0, -1).every((early) => early === undefined)).toBe(true)
  expect(replies.at(-1)).toEqual(reply.map(frame))
})

it.each([
  ['a wrong payload byte', [alarms[0]!.replace('AB 02 01 01', 'AB 02 01 03')]],
  ['a wrong check byte', [alarms[0]!.replace(/..$/, '00')]],
  ['a frame that was cut', [alarms[0]!.slice(0, -6)]],
  ['an end before the last record', [alarms[0]!, end]],
])('takes no reply with %s for one', (_, received) => {
  const take = collectReply(Command.PUMP_DAY_WARNING_RECORD)
  expect(() => [start, ...received].forEach((text) => take(frame(text)))).toThrow('泵数据接收不完整')
})

it('says at once that the pump refuses', () => {
  expect(() => collectReply(Command.PUMP_STATE)(frame(refused))).toThrow('胰岛素泵不允许传输数据')
})

it('cuts packets into frames by their length', () => {
  const split = splitPackets()
  const bytes = [start, state, morning, ...alarms].flatMap(frame)
  const packets = [bytes.slice(0, 30), bytes.slice(30, 31), bytes.slice(31)]
  expect(packets.flatMap(split).map((one) => one.join(' '))).toEqual([start, state, morning, ...alarms])
})

it.each(['04', 'on'])('refuses a frame that begins with %s', (length) => {
  const split = splitPackets()
  split(CommandReturn.PUMP_ENABLE_TRANSFER)
  expect(() => split([length, '66'])).toThrow('泵数据接收不完整')
})

it.each([
  ['packets of its own', 0],
  ['packets of 20 bytes', 20],
  ['single bytes', 1],
])('reads the answer that comes in %s after any piece of a transfer that was cut', (_, size) => {
  const before = [leftover, nothing.replace('B6 11 3B', 'B4 31 79'), end, morning, state].flatMap(frame)
  const answer = [start, ...alarms].flatMap(frame)
  for (let from = 0; from < before.length; from++)
    for (let to = from; to <= before.length; to++) {
      const piece = before.slice(from, to)
      const bytes = [...piece, ...answer]
      const cuts = Array.from({ length: size && Math.ceil(bytes.length / size) }, (_, index) => index * size)
      const packets = size ? cuts.map((cut) => bytes.slice(cut, cut + size)) : [piece, answer]
      const [split, take] = [splitPackets(), collectReply(Command.PUMP_DAY_WARNING_RECORD)]
      const reply = packets.flatMap(split).map(take).find(Boolean)
      expect(reply, piece.join(' ')).toEqual(alarms.map(frame))
    }
})

it('reads the answer also after a transfer that was cut once the pump had allowed it', () => {
  const before = [start, leftover, morning, state].flatMap(frame)
  for (let to = 0; to <= before.length; to++) {
    const [split, take] = [splitPackets(), collectReply(Command.PUMP_DAY_WARNING_RECORD)]
    const packets = [before.slice(0, to), ...[start, ...alarms].map(frame)]
    expect(packets.flatMap(split).map(take).find(Boolean), `${to} bytes`).toEqual(alarms.map(frame))
  }
})
