/*
 * Checks the signature against Node's own MD5, with a clock that stands at ten o'clock until a
 * test advances it.
 */
import { createHash } from 'node:crypto'
import { expect, it, vi } from 'vitest'
import { envConfig } from './envConfig'
import { generateSignInfo } from './generateSignInfo'

it('signs salt, phone number and time', () => {
  const first = generateSignInfo('13812345678')
  const signed = `${envConfig.signatureSalt}138123456782024-03-05 10:00:00`
  expect(envConfig.signatureSalt).toHaveLength(14)
  expect(first).toEqual({ timestamp: '2024-03-05 10:00:00', sign: createHash('md5').update(signed).digest('hex') })

  // 999 ms stay within the same second, so a number and a text give the same signature; one more
  // millisecond changes the timestamp and with it the signature.
  vi.advanceTimersByTime(999)
  expect(generateSignInfo(13812345678)).toEqual(first)
  vi.advanceTimersByTime(1)
  expect(generateSignInfo('13812345678').sign).not.toBe(first.sign)
})

it('signs the servers’ time, wherever the phone is', () => {
  vi.stubEnv('TZ', 'America/New_York')
  expect(generateSignInfo('13812345678').timestamp).toBe('2024-03-05 10:00:00')
  vi.unstubAllEnvs()
})
