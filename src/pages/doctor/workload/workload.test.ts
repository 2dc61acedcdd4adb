/*
 * Opens the workload pages as a counselor and checks which figures they show, and when they ask
 * for them again. Tests replace single answers of the simulated server with `onGet`, either before
 * a page opens or while it is open, and read the requests back with `servers.sentTo`. Several of
 * them turn on timing: a new month, a late answer, or a figure in the page's address that has
 * since grown.
 */
import { expect, it } from 'vitest'
import { teamEndpoints } from '@/api/team'
import { withdrawalEndpoints } from '@/api/withdrawal'
import { type WorkloadCategory, workloadEndpoints } from '@/api/workload'
import { events } from '@/common/events'
import { openPage, pageUrl, pressBack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { eventually, openApp, servers } from '../../../../testing/app'
import { useListEnds } from '../../../../testing/listEnds'
import { wakeAt } from '../../../../testing/wakeAt'

const scrollToEnd = useListEnds()
const home = '/pages/doctor/workload/workload-main/workload-main'

it('hides the figures until they are wanted, and remembers that', async () => {
  const app = await openApp(home, { as: 'counselor' })
  await app.tap('显示')
  expect(app.text()).not.toContain('***')
  // Opened anew without tapping 显示. The button 隐藏 is there only if the choice outlived the first
  // page.
  const again = await openApp(home, { as: 'counselor' })
  await again.tap('隐藏')
  await again.sees('***')
  await again.tap('收起')
  // Folding the panel removes even the asterisks. The next opening must offer 展开, so this choice
  // is remembered as well.
  expect(again.text()).not.toContain('***')
  const closed = await openApp(home, { as: 'counselor' })
  await closed.tap('展开')
})

it('begins a new month by itself', async () => {
  const app = await openApp(home, { as: 'counselor' })
  await app.tap('显示')
  await app.sees('本月新增工作量')
  const april = { all: 9000, current_month_add: '0.5', can_withdrawal: 800, category: [] }
  // The new answer has to be in place before the app wakes, because waking is what makes the page
  // load April's figures.
  servers.newApi.counselors.onGet(workloadEndpoints.getWorkloadPanel, () => april)
  wakeAt('2024-04-01T07:00:00+08:00')
  await app.sees('0.5')
})

it('shows the team to its administrator alone, asks for it by the id that it was given, and loads it anew', async () => {
  const app = await openApp(pageUrl(home, { withdrawType: 'groupWithdraw', teamId: 501 }), { as: 'counselor' })
  await app.sees('可提取团队工作量')
  // With the id in the address there is no need to look up the user's team. The id arrives as
  // text, hence '501' below.
  expect(servers.sentTo(teamEndpoints.getUserTeam)).toEqual([])
  // A function, so that each check reads the requests sent up to then: one after opening, two
  // after the event.
  const loads = () => servers.sentTo(teamEndpoints.getMyTeamMembers)
  expect(loads()).toEqual([{ teamid: '501' }])
  events.emit('EVENT_WORKLOAD_CHANGE', {})
  await eventually(() => expect(loads()).toHaveLength(2))

  // At a rate of 0 the team's total still shows but the offer to withdraw does not. The cast lets
  // this partial answer pass the type check.
  servers.store.counselors.onGet(withdrawalEndpoints.GetWithdrawRatio, () => ({ WorkloadPerMoney: '0' as never }))
  const unpaid = await openApp(pageUrl(home, { withdrawType: 'groupWithdraw' }), { as: 'counselor' })
  await unpaid.sees('团队累计工作量')
  expect(unpaid.text()).not.toContain('可提取团队工作量')

  const other = await openApp(pageUrl(home, { withdrawType: 'groupWithdraw' }), { as: 'refusedCounselor' })
  await other.sees('您还没有管理的团队')
})

it('offers to withdraw for the team once it has learned that one may', async () => {
  servers.faults.next(withdrawalEndpoints.GetWithdrawRatio, { status: 500 })
  const app = await openApp(pageUrl(home, { withdrawType: 'groupWithdraw' }), { as: 'counselor' })
  await app.sees('团队累计工作量')
  expect(app.text()).not.toContain('可提取团队工作量')
  // Going to another page and back is the only thing that happens between the two checks, so the
  // return has to ask again for the rate that failed to load.
  await openPage('/pages/doctor/web-client-introduce/web-client-introduce')
  pressBack()
  await app.sees('可提取团队工作量')
})

/**
 * Goes into the page address with its count of 100, which the last test uses as a figure that is
 * out of date.
 */
const category: WorkloadCategory = { categoryid: 1, title: '患者管理', img: '', content: '', count_workload: 100 }

it('never shows the figures of one year under another', async () => {
  const app = await openApp(pageUrl('/pages/doctor/workload/workload-list/workload-list', { item: category }), {
    as: 'counselor',
  })
  await app.sees('全年累计')
  servers.newApi.counselors.onGet(workloadEndpoints.getCategoryWorkloadEveryMonthDetail, async ({ year }) => {
    // Holds back the answer for 2023 so that it arrives after the one for 2022, which was chosen
    // later.
    if (year === '2023') await pause(50)
    // The figure carries its year, so 202200 can only come from the answer for 2022.
    return { count_workload: `${year}00`, detail: [] }
  })
  await app.tap('年份 2024年')
  await app.tap('2023年')
  await app.tap('确认')
  await app.tap('年份 2023年')
  await app.tap('2022年')
  await app.tap('确认')
  await app.sees('全年累计 202200')
  // Longer than the delay of 50 ms: the late answer for 2023 has arrived by now and must not have
  // replaced the figure.
  await pause(80)
  expect(app.text()).toContain('全年累计 202200')
})

it('goes on behind a full page of entries without workload', async () => {
  // The first page is full but none of its entries is shown. The list must judge by the number
  // received, not by the number visible, or it would stop before the entry on page 2.
  servers.newApi.counselors.onGet(workloadEndpoints.getCategoryWorkloadMonthSerial, ({ page, size }) =>
    page === '1'
      ? Array.from({ length: Number(size) }, () => ({ title: '没有工作量', count_workload: '0' }))
      : [{ title: '随访问卷', count_workload: 5 }],
  )
  const query = { type: 1, title: '随访', count: 5, categoryid: 1, actionid: 12, year: 2024, month: 2 } as const
  const app = await openApp(pageUrl('/pages/doctor/workload/workload-detail/workload-detail', query), {
    as: 'counselor',
  })
  await scrollToEnd()
  await app.sees('+5')
  expect(app.text()).not.toContain('没有工作量')
})

it('tells at the head what has come in since the screen before was drawn', async () => {
  const row = { title: '随访问卷', title_tag: ['2月'], show_serial: true, actionid: 12, yeay: 2024, month: 2 }
  servers.newApi.counselors.onGet(workloadEndpoints.getWorkloadPanel, () => ({
    all: 900,
    current_month_add: 307,
    can_withdrawal: 0,
    category: [{ ...category, count_workload: 105 }],
  }))
  // Two months with different counts, so that the page has to pick February's 62 and not simply
  // the first row.
  servers.newApi.counselors.onGet(workloadEndpoints.getCategoryWorkloadEveryMonthDetail, () => ({
    count_workload: 800,
    detail: [
      { ...row, month: 1, count_workload: 41 },
      { ...row, count_workload: 62 },
    ],
  }))
  const detail = '/pages/doctor/workload/workload-detail/workload-detail'
  const ofMonth = { type: 1, title: '随访问卷', count: 57, categoryid: 1, actionid: 12, year: 2024, month: 2 } as const
  // Each address carries an older figure than the server: 100 against 105, 300 against 307 and 57
  // against 62. The newer one has to appear.
  for (const [url, figure] of [
    [pageUrl('/pages/doctor/workload/workload-list/workload-list', { item: category }), '105'],
    [pageUrl(detail, { type: 2, title: '本月新增工作量', count: 300 }), '307'],
    [pageUrl(detail, ofMonth), '62'],
  ] as const) {
    const app = await openApp(url, { as: 'counselor' })
    await app.sees(figure)
  }
})
