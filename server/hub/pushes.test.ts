/*
 * Feeds three new readings to the push service under fake timers and compares everything that a
 * patient's and a counselor's phone receive.
 */
import { EventEmitter } from 'node:events'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { WebSocket } from 'ws'
import { useLocalServers } from '../../testing/localServers'
import { createReading, readingsOf } from '../glucose/data'
import { quietHoursOf } from '../noticeSetting/data'
import { servePushes } from './pushes'

const servers = useLocalServers()
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('tells a patient and their counselor of each new reading, and the counselor which one is critical outside of quiet hours', () => {
  const { world } = servers
  const patient = world.users.sample('patient')
  const readings = readingsOf(patient)
  const phones = (['patient', 'counselor'] as const).map((role) => {
    const send = vi.fn()
    // An event emitter with a `send` is enough, because the service only sends and waits for
    // `close`. Its first look happens within this call, so earlier readings are not pushed.
    servePushes(Object.assign(new EventEmitter(), { send }) as never as WebSocket, world.users.sample(role), world)
    return () => send.mock.calls.map(([text]) => JSON.parse(text))
  })
  const quietHours = quietHoursOf(world.users.sample('counselor'))
  for (const [index, value] of [6.1, 2.6, 2.7].entries()) {
    // From the third reading on, quiet hours cover the whole day: 2.7 arrives as an ordinary new
    // reading, while 2.6 was critical.
    if (index === 2) quietHours.push({ ID: 1, StartTime: '00:00:00', EndTime: '24:00:00' })
    readings.unshift(createReading({ id: index + 1, patient, value, period: '早餐前', time: '2024-03-05 07:10:00' }))
    // Exactly one interval, so each reading is met by its own look.
    vi.advanceTimersByTime(2_000)
  }
  const isNew = (xtbh: number) => ({ push_type: 'PATIENT_NEW_GLUCOSE', xtbh })
  const isCritical = { push_type: 'NOTIFICATION_CRISIS', BbsuserId: patient.id, UserId: patient.userNumber }
  expect(phones.map((heard) => heard())).toEqual([
    [isNew(1), isNew(2), isNew(3)],
    [isNew(1), isCritical, isNew(3)],
  ])
})
