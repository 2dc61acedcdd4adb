/*
 * Runs the pages with a team member's details in the whole app against test servers. Most tests
 * open the page through `open`, which puts the member into the page's address, then tap and type
 * as a user would. They judge by what is on the screen and by the queries that reached the server.
 * The last test opens the page for the flat list, which gets a row of another shape.
 */
import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { memberNode, memberRow } from '../../../../server/teamMember/data'
import { teamMemberEndpoints } from '@/api/teamMember'
import { pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { topScreen } from '@/platform/screens'

const { GetConsultantTeamMemberPatients, getTeamMemberWorkLoadRecordV2 } = teamMemberEndpoints
const member = () => servers.world.users.sample('teamMember')

/**
 * A test that names nothing gets a counselor who looks at team 511. Other values show the page to
 * somebody else or for another team.
 */
async function open({ as = 'counselor' as 'counselor' | 'teamMember', tid = 511 } = {}) {
  const memberInfo = memberNode(member())
  if (!memberInfo) throw new Error('no member')
  return openApp(
    pageUrl('/pages/doctor/group/doctor-group-member-details-new/doctor-group-member-details-new', {
      tid,
      memberInfo,
    }),
    { as },
  )
}

it('finds a patient of the member, and opens them as a patient of that member', async () => {
  const [patient] = servers.world.users.patientsOf(member())
  if (!patient) throw new Error('no patient')
  const app = await open()
  await app.type('搜索患者', patient.name)
  document.querySelector<HTMLElement>('.search-field button')?.click()
  await eventually(() => expect(document.querySelectorAll('.patient-card')).toHaveLength(1))
  // The page sends numbers as texts, so the ids are compared as texts too.
  expect(servers.sentTo(GetConsultantTeamMemberPatients).at(-1)).toMatchObject({
    page: '1',
    search: patient.name,
    teamid: '511',
    bbsuserid: String(member().id),
  })
  // The patient must open with the member's `adminUserId` in the query, not with that of the
  // counselor who is logged in.
  document.querySelector<HTMLElement>('.patient-card')?.click()
  await eventually(() => expect(topScreen()?.query.adminUserId).toBe(String(member().adminUserId)))
})

it('tells what the member has brought in, of a chosen month too', async () => {
  const app = await open()
  await app.tap(`累计工作量\u00a0${memberNode(member())?.history_workload}`)
  await app.sees('全部工作量：')
  await app.tap('月份 全部')
  // Confirming the picker without a choice takes the month that it opens on, here March 2024.
  await app.tap('确认')
  await app.sees('2024年3月工作量：')
  await eventually(() =>
    expect(servers.sentTo(getTeamMemberWorkLoadRecordV2)).toEqual([
      expect.objectContaining({ date: '', bbsid: String(member().id) }),
      expect.objectContaining({ date: '2024-03-01', page: '1' }),
    ]),
  )
})

it('never shows the workload of one month as that of another', async () => {
  const app = await open()
  servers.newApi.counselors.onGet(getTeamMemberWorkLoadRecordV2, async ({ date }) => {
    // Only the request without a date is slow, so the answer for the month, 31, overtakes the 9999
    // for all months.
    if (!date) await pause(100)
    return { worklaod: date ? 31 : 9999, data: [] }
  })
  await app.tap(`累计工作量\u00a0${memberNode(member())?.history_workload}`)
  await app.tap('月份 全部')
  await app.tap('确认')
  await app.sees('2024年3月工作量： 31')
  // After 150 ms the slow answer, held back for 100 ms, has come in as well. It must not replace
  // the 31.
  await pause(150)
  expect(app.text()).toContain('2024年3月工作量： 31')
})

it('shows nobody’s patients to who does not administer the team', async () => {
  const app = await open({ as: 'teamMember', tid: 501 })
  await app.sees('加载失败')
  expect(app.toasts).toEqual(['只有团队管理者可以查看'])
  expect(document.querySelector('.patient-card')).toBeNull()
})

// The tags here have the meaningless keys 'a' and 'b', so the labels can only come from their
// order.
it('names patients and workload by the first two tags of a row of the flat list', async () => {
  const memberInfo = {
    ...memberRow(member()),
    memberTags: [
      { key: 'a', value: '9' },
      { key: 'b', value: '70' },
    ],
  }
  const app = await openApp(
    pageUrl('/pages/doctor/group/doctor-group-member-details/doctor-group-member-details', { tid: 501, memberInfo }),
    { as: 'counselor' },
  )
  await app.sees('管理患者\u00a09 工作量\u00a070')
})
