import { expect, it, vi } from 'vitest'
import { createReading, readingsOf } from '../../server/glucose/data'
import { eventually, openApp, servers } from '../../testing/app'
import { openPatientPage } from '../../testing/openPatientPage'
import { comeBack } from '../../testing/wakeAt'
import { events } from '@/common/events'

const patient = () => servers.world.users.sample('patient')

/** The meter sends a reading that nobody has entered here. */
function measure(value: number): void {
  const reading = createReading({
    id: servers.world.nextId(),
    patient: patient(),
    value,
    period: '早餐前',
    time: '2024-03-05 09:59:00',
  })
  readingsOf(patient()).unshift(reading)
}

it.each([
  ['the home tab', () => openApp('/pages/index/index/index', { as: 'patient' })],
  ["the patient's list", () => openApp('/pages/glucose/glucose-detail/glucose-detail', { as: 'patient' })],
  ["the counselor's page", () => openPatientPage()],
])('%s shows a new reading while the user looks at it', async (_, open) => {
  const app = await open()
  await eventually(() => expect(app.text()).toMatch(/\d\.\d/))
  measure(2.7)
  events.emit('readingsCame', {})
  await app.sees('2.7')
})

it('shows a new reading on return', async () => {
  const app = await openApp('/pages/glucose/glucose-detail/glucose-detail', { as: 'patient' })
  await eventually(() => expect(app.text()).toMatch(/\d\.\d/))
  comeBack(() => {
    measure(2.7)
    vi.setSystemTime(Date.now() + 10_000)
  })
  await app.sees('2.7')
})
