/*
 * Opens the page of a team as its administrator and as a plain member, and checks the tree of
 * lower teams, the statistics, the editing of the introduction and the group mode. The group mode
 * is a flag in the app's shared state, so it is read from there and not from the screen. The size
 * of the tree's area is replaced for all tests, since the tree draws according to it.
 */
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { statisticsEndpoints } from '@/api/statistics'
import { teamEndpoints } from '@/api/team'
import { teamMemberEndpoints } from '@/api/teamMember'
import { state } from '@/common/stateStore'
import { openPage, pageUrl } from '@/platform/navigation'

const route = '/pages/doctor/group/doctor-group-info/doctor-group-info'
const open = (as: 'counselor' | 'teamMember' = 'counselor') => openApp(pageUrl(route, { teamId: 501 }), { as })

// The tree draws only the cards in sight. In an area of this size, all of them are.
vi.mock('@/components/common/chart/useSize', () => ({
  // vi.mock is moved above the imports, yet shallowRef can be used here because it is not read
  // until useSize is called.
  useSize: () => shallowRef({ width: 4000, height: 4000, em: 16 }),
}))

it('shows the row below the team, unfolds a lower team and opens a member for the administrator', async () => {
  const app = await open()
  await app.sees('病房随访组')
  expect(app.texts('.tree-item h3')).not.toContain('邓海涛')
  await app.tap('展开 病房随访组')
  expect(app.texts('.tree-item h3')).toContain('邓海涛')
  expect(app.texts('.tree-item h3')).not.toContain('曾少华')
  // Unfolding happens in place and opens no other page. The route loses its leading slash because
  // screen() gives it without one.
  expect(app.screen()).toBe(route.slice(1))
  await app.tap('收起 病房随访组')
  expect(app.texts('.tree-item h3')).not.toContain('邓海涛')

  await app.tap('展开 门诊控糖组')
  await app.tap('许静 成员详情')
  // The member is asked for with the id of the lower team, 511, and not with 501, the team whose
  // page is open. The one-element list also rules out a second request.
  await eventually(() =>
    expect(servers.sentTo(teamMemberEndpoints.GetConsultantTeamMemberPatients)).toEqual([
      expect.objectContaining({ teamid: '511', search: '', page: '1' }),
    ]),
  )
  // The team's page still lies below the member's, so the group mode has to last.
  expect(state.isGroupModePageOpen).toBe(true)
})

it('gives a member neither the figures of the team nor a way to the others', async () => {
  const app = await open('teamMember')
  await app.tap('展开 门诊控糖组')
  // A single tab is left, without the one for statistics.
  expect(app.texts('[role=tab]')).toHaveLength(1)
  // The selector matches either element, so null means that both are absent.
  expect(document.querySelector('.tree-item__open, .team-header__edit')).toBeNull()
})

it('asks for the statistics at each visit, and hears of a changed introduction and a withdrawal', async () => {
  const app = await open()
  await app.tap('统计')
  await app.sees('优秀成员血糖达标率')
  await app.tap('团队收益')
  await app.sees('管理者收益（累计）')
  await app.tap('统计')
  // Two visits to the tab make two requests; figures from the first are not reused.
  await eventually(() => expect(servers.sentTo(statisticsEndpoints.getTeamStatistics)).toHaveLength(2))

  await app.tap('编辑团队介绍')
  await app.type('请输入团队名称', '榕江团队')
  await app.tap('保存')
  await app.sees('保存成功')
  await app.sees('榕江团队')
  // Only the name was typed. The description and the picture go along all the same, as the request
  // carries the whole introduction.
  expect(servers.sentTo(teamEndpoints.setTeamInfo)).toEqual([
    {
      teamId: 501,
      teamName: '榕江团队',
      teamDes: expect.stringContaining('内分泌科'),
      img: expect.stringContaining('/team/'),
    },
  ])
})

it('is in group mode as long as it is open, however it closes', async () => {
  const app = await openApp('/pages/my/setting/about-us/about-us', { as: 'counselor' })
  await openPage(pageUrl(route, { teamId: 501 }))
  await app.sees('榕江控糖团队')
  expect(state.isGroupModePageOpen).toBe(true)
  // Leaves by the page's own way back; the mode must end with the page.
  await app.tap('返回')
  await eventually(() => expect(state.isGroupModePageOpen).toBe(false))
})
