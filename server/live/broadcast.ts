import { readFileSync } from 'node:fs'
import { join } from 'node:path'

/** Seconds that one piece of the film lasts. */
const pieceSeconds = 4
/** How many pieces a player can choose from at a time. It begins near the last one. */
const piecesOffered = 6

const film = readFileSync(join(import.meta.dirname, '../files/app/video/lesson.mp4'))
const starts = [...film.toString('latin1').matchAll(/moof/g)].map(({ index }) => index - 4)

/** What comes before the first piece and tells a player how to read them all. */
export const filmHead = new Uint8Array(film.subarray(0, starts[0]))

/** The film as a broadcast without an end (HLS): over and over, as fast as it is seen. */
export function playlist(secondsOnAir: number): string {
  const first = Math.floor(secondsOnAir / pieceSeconds)
  const pieces = Array.from({ length: piecesOffered }, (_, index) => `#EXTINF:${pieceSeconds},\n${first + index}.m4s`)
  return [
    '#EXTM3U',
    '#EXT-X-VERSION:7',
    `#EXT-X-TARGETDURATION:${pieceSeconds}`,
    `#EXT-X-MEDIA-SEQUENCE:${first}`,
    '#EXT-X-MAP:URI="head.mp4"',
    ...pieces,
    '',
  ].join('\n')
}

export function piece(number: number): Uint8Array<ArrayBuffer> {
  const at = number % starts.length
  const bytes = Buffer.from(film.subarray(starts[at], starts[at + 1]))
  // The time at which the piece is played, in ms. Type, version and flags stand before it.
  bytes.writeBigUInt64BE(BigInt(number * pieceSeconds * 1000), bytes.indexOf('tfdt') + 8)
  return new Uint8Array(bytes)
}
