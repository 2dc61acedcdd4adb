import { crc16 } from '@/common/pumpFrames'

export { crc16 }

/** The pump's frames: length, kind, command, payload and check bytes, each byte as two upper-case hexadecimal digits. */
export type Frame = string[]

export const kinds = { request: 0x77, status: 0x55, data: 0x66 } as const

export function frame(kind: number, command: number, payload: readonly number[] = []): Frame {
  const bytes = [payload.length + 5, kind, command, ...payload]
  return [...bytes, ...twoBytes(crc16(bytes))].map(hex)
}

/** The command of a request. Undefined if the pump would not accept the request. */
export function commandOf(request: Frame): number | undefined {
  const bytes = request.map((byte) => parseInt(byte, 16))
  const [length, kind, command] = bytes
  const check = twoBytes(crc16(bytes.slice(0, -2)))
  const isWhole = length === bytes.length && bytes.slice(-2).every((byte, place) => byte === check[place])
  return isWhole && kind === kinds.request ? command : undefined
}

/** The high byte comes first. */
export const twoBytes = (value: number): [number, number] => [value >> 8, value & 0xff]

/** Writes a number below 100 so that its decimal digits are the byte's hexadecimal ones. */
export const bcd = (value: number) => parseInt(String(value), 16)

const hex = (byte: number) => byte.toString(16).toUpperCase().padStart(2, '0')
