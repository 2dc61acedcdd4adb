import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it } from 'vitest'
import type { PatientSummary } from '@/api/patientGroup'
import { bbsuserId } from '@/common/ids'
import { createEventBus } from '@/platform/events'
import { screenKey } from '@/platform/page'
import { type LoadPatients, usePatientList } from './usePatientList'

enableAutoUnmount(afterEach)

function listOf(load: LoadPatients) {
  let list!: ReturnType<typeof usePatientList>['list']
  const setup = () => {
    list = usePatientList(load, load, 'PatientListOrderType').list
    return () => null
  }
  mount({ setup }, { global: { provide: { [screenKey as symbol]: { hooks: createEventBus() } } } })
  return list
}

const numberOf = ({ BbsuserId }: PatientSummary) => Number(BbsuserId)

it.each([
  ['', 300, {}],
  [', and its last page for ever', 300, { repeatsLastPage: true }],
  [', one of them odd', 300, { oddRow: 7 }],
  [', and one after another measures meanwhile', 300, { isRestless: true }],
  [', or 10 when it is asked for more', 1000, { usual: 10 }],
])('keeps each patient but the one who has left when a server gives 50 at a time%s', async (_, count, server) => {
  const { repeatsLastPage, oddRow, isRestless, usual = 50 } = server as Partial<Record<string, number | boolean>>
  let stored = Array.from({ length: count }, (_, index) => index + 1)
  let isRenewed = false
  const list = listOf(({ page, pageSize }) => {
    const most = pageSize > 50 ? Number(usual) : pageSize
    const from = (repeatsLastPage ? Math.min(page, Math.ceil(stored.length / most)) : page) * most - most
    const rows = stored.slice(from, from + most).filter((id) => id !== oddRow)
    if (isRestless && isRenewed) stored.unshift(...stored.splice(-10, 1))
    return Promise.resolve(rows.map((id) => ({ BbsuserId: bbsuserId(id) }) as PatientSummary))
  })
  while (list.status !== 'finished') {
    list.next()
    await flushPromises()
  }
  const before = list.rows.map(numberOf)
  isRenewed = true
  stored = [...stored.filter((id) => id !== 200), 2000]
  await list.renew()
  expect(list.rows.map(numberOf)).toEqual([...before.filter((id) => id !== 200), 2000])
})
