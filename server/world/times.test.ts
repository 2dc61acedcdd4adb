/*
 * Checks in four time zones that the time helpers follow the computer's own clock, and that
 * `hasCome` allows for the zone furthest ahead.
 */
import { expect, it, vi } from 'vitest'

it.each(['UTC', 'Asia/Shanghai', 'Europe/Berlin', 'America/New_York'])(
  'on a computer in %s the servers have its clock',
  async (zone) => {
    vi.stubEnv('TZ', zone)
    // `aheadMs` is worked out once, when the module loads. So the zone must be set and the module
    // loaded afresh before the import; afterwards the zone can be restored.
    vi.resetModules()
    const { daysBefore, hasCome, hourOf, readTime, timeText } = await import('./times')
    vi.unstubAllEnvs()
    const now = new Date('2024-03-05T14:30:00Z')
    // The Swedish format looks like that of `timeText`, "2024-03-05 14:30:00" in UTC, so the texts
    // can be compared directly.
    const clock = now.toLocaleString('sv', { timeZone: zone })
    expect([timeText(now), hourOf(now)]).toEqual([clock, Number(clock.slice(11, 13))])
    expect(readTime(clock)).toEqual(now)
    expect(timeText(daysBefore(now, 1, 7, 20))).toBe('2024-03-04 07:20:00')
    // In Kiribati it is 04:30 of the next day.
    expect(['2024-03-06 04:30:00', '2024-03-06 04:31:00'].map((time) => hasCome(readTime(time), now))).toEqual([
      true,
      false,
    ])
  },
)
