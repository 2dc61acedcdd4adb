/*
 * Checks in four time zones that the report puts each reading under the patient's own day, through
 * the whole app and over two pages. It stores eight readings for each of 15 days, 120 in all and
 * so more than the 100 that dayReport fetches at once.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { createReading, readingsOf } from '../../../../server/glucose/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { glucosePeriods } from '@/api/glucoseRules'
import { getDayBeforeDay, toServerTime } from '@/common/dateFormat'

/**
 * One time for each entry of glucosePeriods, matched by index, so both need the same length and
 * order.
 */
const hours = ['00:10', '07:00', '09:00', '11:30', '13:30', '17:30', '19:30', '23:50']
const days = Array.from({ length: 15 }, (_, index) => getDayBeforeDay('2024-03-03', index + 1))

/** The days of the table, of which each has to have a reading in every period. */
const shownDays = () =>
  [...document.querySelectorAll('.glucose-days tbody tr')].map((row) => {
    expect(row.querySelectorAll('button')).toHaveLength(hours.length)
    return row.querySelector('th')?.textContent.slice(0, '2024-03-03'.length)
  })

it.each(['Asia/Shanghai', 'Asia/Tokyo', 'Europe/Berlin', 'America/Los_Angeles'])(
  'in %s the table has each reading under the day on which the patient has measured it',
  async (zone) => {
    vi.stubEnv('TZ', zone)
    onTestFinished(() => void vi.unstubAllEnvs())
    const patient = servers.world.users.sample('patient')
    const measured = days.flatMap((day, daysAgo) =>
      glucosePeriods.map(({ name: period }, index) => {
        const time = toServerTime(`${day} ${hours[index]}`)
        // Ids fall by ten per day and rise by period within it, so eight periods never overlap,
        // and sorting by id puts the newest first.
        return createReading({ id: 1000 - 10 * daysAgo + index, patient, value: 5, period, time })
      }),
    )
    readingsOf(patient).splice(0, Infinity, ...measured.sort((one, other) => other.xtbh - one.xtbh))

    const app = await openApp('/pages/glucose/glucose-detail/glucose-detail', { as: 'patient' })
    await app.tap('血糖报告')
    await eventually(() => expect(shownDays()).toEqual(days.slice(0, 7)))
    await app.tap('查看更多')
    await eventually(() => expect(shownDays()).toEqual(days.slice(0, 14)))
  },
)
