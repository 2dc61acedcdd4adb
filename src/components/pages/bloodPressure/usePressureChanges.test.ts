import { expect, it, onTestFinished } from 'vitest'
import { effectScope } from 'vue'
import { pressuresOf } from '../../../../server/bloodPressure/data'
import { useLocalServers } from '../../../../testing/localServers'
import { bloodPressureEndpoints } from '@/api/bloodPressure'
import { usePressureChanges } from './usePressureChanges'

const servers = useLocalServers()
const { bloodpRessuresLine, createBloodPressures, delBloodPressures } = bloodPressureEndpoints

it.each(['23:59:59', '00:00:00'])('stores and deletes once when a period ends at %s of its last day', async (time) => {
  servers.signIn('patient')
  const stored = pressuresOf(servers.world.users.sample('patient'))
  servers.newApi.patients.onGet(bloodpRessuresLine, ({ start, end }) =>
    stored.filter(({ pressureTime }) => pressureTime >= start && pressureTime <= `${end} ${time}`),
  )
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const changes = scope.run(() => usePressureChanges()) ?? expect.fail()
  const before = stored.length

  const entry = { pressureTime: '2024-03-04 08:30', high: 128, low: 81, heartRate: 70, remark: '', selfPressure: true }
  servers.faults.next(createBloodPressures, { answerLost: true })
  await expect(changes.enter(entry)).rejects.toThrow()
  await changes.enter(entry)
  expect(stored).toHaveLength(before + 1)

  const record = stored.find(({ pressureTime }) => pressureTime.startsWith(entry.pressureTime)) ?? expect.fail()
  servers.faults.next(delBloodPressures, { offline: true })
  await expect(changes.remove(record)).rejects.toThrow()
  await changes.remove(record)
  expect(stored).toHaveLength(before)
})
