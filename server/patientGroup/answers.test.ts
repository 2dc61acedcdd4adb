/*
 * Checks the group and list endpoints against each other as the counselor with the large panel.
 * Counts must equal the length of the lists they stand for, filtered lists must equal a filter
 * over the full list, and opening a group must widen what the team sees.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import { patientGroupEndpoints as endpoints, type PatientListQuery } from '@/api/patientGroup'
import { getNew, post, postNew } from '@/common/request'

const servers = useLocalServers()
/**
 * The panel of 1200 is larger than this page size, so page 1 holds 1000 patients and page 2 the
 * other 200.
 */
const page = (query: Partial<PatientListQuery> = {}) =>
  getNew(endpoints.getAllPatients, { page: 1, pageSize: 1000, search: '', ...query })

beforeEach(() => servers.signIn('busyCounselor'))

it('counts in the workbench whom the list behind it shows', async () => {
  const rows = [...(await getNew(endpoints.getWorkBenchGroups)), ...(await getNew(endpoints.getPatientGroups))]
  // A page size of 2000 exceeds the panel, so the length of the list is the full count.
  for (const { WayId, Way, DataId, PatientsCount } of rows) {
    const listed = await getNew(endpoints.getGroupPatients, {
      wayId: WayId,
      dataId: DataId,
      page: 1,
      pageSize: 2000,
      search: '',
    })
    // The name stands on both sides so that a failure tells which group is wrong.
    expect([Way, listed.length]).toEqual([Way, PatientsCount])
  }
  expect(rows.find(({ WayId }) => WayId === 5)?.PatientsCount).toBe(1200)
})

describe('a list of patients', () => {
  it.each([
    [{ latestSugarHealthy: '低' as const }, ({ Sugar }: Row) => Sugar?.[0]?.SugarMark === '低'],
    [
      { latestSugarStart: '2024-03-04', latestSugarEnd: '2024-03-04' },
      ({ Sugar }: Row) => /^2024-03-04/.test(Sugar?.[0]?.SugarTime ?? ''),
    ],
    [{ search: '王' }, ({ UserName, UserRemark }: Row) => `${UserName}${UserRemark}`.includes('王')],
  ])('holds all who fit %o, the latest reading first', async (query, fits) => {
    const all = [...(await page()), ...(await page({ page: 2 }))]
    const found = await page(query)
    // Keeps the comparison below from passing on an empty or nearly empty result.
    expect(found.length).toBeGreaterThan(3)
    // Filtering keeps the order of the full list, so this compares the order as well as the
    // members.
    expect(found.map(({ UserId }) => UserId)).toEqual(all.filter(fits).map(({ UserId }) => UserId))
    const times = found.map(({ Sugar }) => Sugar?.[0]?.SugarTime ?? '')
    expect(times).toEqual(times.toSorted().reverse())
  })
})
it('tells the same of a patient whether or not their readings have been opened', async () => {
  // The end of the last page holds those who have been silent longest. Their latest readings come
  // from a short recent build until the full history exists, and the switch between the two must
  // not show.
  const silent = async () => (await page({ page: 2 })).slice(-20).map(({ UserId, Sugar }) => ({ UserId, Sugar }))
  const before = await silent()
  for (const { UserId } of before) await post(doctorGlucoseEndpoints.GetPatientGlucoseDataForWechat, { UserID: UserId })
  expect(await silent()).toEqual(before)
})

type Row = Awaited<ReturnType<typeof page>>[number]

it('shows a team the patients of open groups only', async () => {
  const team = () => getNew(endpoints.getOpenTeamPatients, { page: 1, pageSize: 2000, search: '' })
  const before = (await team()).length
  // Group 3102 starts closed. Patients who are also in an open group count once, so the growth
  // comes from those who were in none.
  await postNew(endpoints.updateGroupName, { name: '每周随访', dataId: '3102', openGroup: true })
  const after = (await team()).length
  expect([before > 0, after > before]).toEqual([true, true])
})
