import { readonly, ref, shallowRef } from 'vue'
import { isPrivate } from '@/api/chatRules'
import type { PatientListQuery, PatientSummary } from '@/api/patientGroup'
import { onEvent } from '@/common/events'
import { sameId } from '@/common/ids'
import { askTogether, mostOddRows, type PagedRows, usePagedRows } from '@/components/common/list/usePagedRows'
import { useHubNews } from '@/mixin/useHubNews'
import { noFilter, type OrderKey, type PatientFilter, type PatientOrder, storedOrder } from './patientFilter'

const size = 20

export type LoadPatients = (query: PatientListQuery) => Promise<PatientSummary[]>

/**
 * The rows of a patient list, and the conditions under which the server looks for them. `loadAll` finds those who have moved
 * out of these conditions; whom it does not find has left.
 */
export function usePatientList(load: LoadPatients, loadAll: LoadPatients, orderKey: OrderKey) {
  /** What stands in the search field; it counts once the list begins anew. */
  const searchInfo = ref('')
  const patientFilter = shallowRef(noFilter)
  let patientListOrderType = storedOrder(orderKey)
  let asked = conditions()

  function conditions(): Omit<PatientListQuery, 'page' | 'pageSize'> {
    const { startTime, endTime, type, bindDocStart, bindDocEnd } = patientFilter.value
    return {
      search: searchInfo.value,
      order: patientListOrderType,
      latestSugarStart: startTime,
      latestSugarEnd: endTime,
      latestSugarHealthy: type,
      bindDocStart,
      bindDocEnd,
    }
  }

  const list: PagedRows<PatientSummary> = usePagedRows(
    ({ num, size }) => {
      if (num === 1) asked = conditions() // later pages go on with the same question, whatever is typed meanwhile
      return load({ page: num, pageSize: size, ...asked })
    },
    { key: keyOf, size, renewRows },
  )
  useHubNews([list])
  onEvent(['patientRemark', 'patientRead'], ({ BbsuserId, UserId, ...change }) => {
    const isNamed = (row: PatientSummary) => sameId(row.BbsuserId, BbsuserId) || sameId(row.UserId, UserId)
    list.update((rows) => rows.map((row) => (isNamed(row) ? { ...row, ...change } : row)))
  })
  onEvent('receiveEvent', (message) => {
    const writer = isPrivate(message) && list.rows.find(({ BbsuserId }) => sameId(BbsuserId, message.FromUserId))
    if (writer) writer.NotReadMessage = (Number(writer.NotReadMessage) || 0) + 1
  })
  onEvent('patientRemoved', ({ BbsuserId }) => {
    list.update((rows) => rows.filter((row) => !sameId(row.BbsuserId, BbsuserId)))
  })

  /** Brings the shown cards up to date. None moves away from the finger, so new patients are added below. */
  async function renewRows(rows: readonly PatientSummary[], areAll: boolean): Promise<readonly PatientSummary[]> {
    const pageSize = rows.length + size // the server lists patients with a new reading first, so the others have moved down
    const listed = await firstPatients(load, asked, pageSize, rows.length)
    const isListed = isAmong(listed)
    const moved = rows.filter((row) => !isListed(row))
    const present = moved.length ? [...(await findAll(moved, pageSize)), ...listed] : listed
    const known = new Map(present.map((patient) => [keyOf(patient), patient]))
    const isShown = isAmong(rows)
    const newcomers = listed.slice(0, areAll ? undefined : rows.length).filter((patient) => !isShown(patient))
    return [...rows.flatMap((row) => (keyOf(row) ? (known.get(keyOf(row)) ?? []) : row)), ...newcomers]
  }

  /**
   * Looks for patients who are no longer where they were in the list. A new value may have taken them out of the filter, or
   * many others have measured since. Patients who are not found among all have left the counselor.
   */
  async function findAll(rows: readonly PatientSummary[], pageSize: number): Promise<readonly PatientSummary[]> {
    const latest = await firstPatients(loadAll, { search: '', order: 2 }, pageSize)
    const areEverybody = latest.length < pageSize * (1 - mostOddRows)
    return areEverybody || rows.every(isAmong(latest)) ? latest : findAll(rows, pageSize * 4)
  }

  return {
    list,
    searchInfo,
    patientFilter: readonly(patientFilter),
    filter(filter: PatientFilter) {
      patientFilter.value = filter
      list.restart()
    },
    order(order: PatientOrder) {
      patientListOrderType = order
      list.restart()
    },
  }
}

/**
 * Gives the first `count` patients of a list, or all if there are fewer. Some servers give fewer at a time than they are asked
 * for. Then the next pages are read, too, unless there are `enough` already.
 */
async function firstPatients(
  load: LoadPatients,
  question: Omit<PatientListQuery, 'page' | 'pageSize'>,
  count: number,
  enough = count,
): Promise<readonly PatientSummary[]> {
  let found = await load({ ...question, page: 1, pageSize: count })
  const pageSize = found.length
  if (!pageSize || pageSize >= enough) return found

  const ask = (page: number) => load({ ...question, page, pageSize })
  let page = 1
  let lastAsked = 2 // alone, since mostly it is empty: the first page was all there is
  let before: number
  do {
    before = found.length
    const next = await Promise.all(askTogether(ask, page + 1, lastAsked))
    page += next.length
    lastAsked = Math.ceil(count / pageSize)
    // Some servers repeat their last page for ever.
    found = [...new Map([...found, ...next.flat()].map((patient) => [keyOf(patient), patient])).values()]
  } while (found.length > before && found.length < count)
  return found
}

function isAmong(patients: readonly PatientSummary[]): (patient: PatientSummary) => boolean {
  const keys = new Set(patients.map(keyOf))
  return (patient) => keys.has(keyOf(patient))
}

/** Some patients have only one of the two ids. */
function keyOf({ BbsuserId, UserId }: PatientSummary): string | undefined {
  if (Number(BbsuserId)) return `bbs${BbsuserId}`
  return Number(UserId) ? `user${UserId}` : undefined
}
