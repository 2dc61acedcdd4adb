import { expect, it } from 'vitest'
import { medalWallOf } from '../../../../server/medal/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { medal } from '@/api/medal'
import { bbsuserId } from '@/common/ids'
import { pageUrl } from '@/platform/navigation'

const userInfo = { name: '林佳慧' }
const counselor = () => servers.world.users.sample('counselor')

it("shows one's own medals, and what a medal that was won offers", async () => {
  const app = await openApp(pageUrl('/pages/doctor/medal/medal-wall/medal-wall', { userInfo }), { as: 'counselor' })
  await app.tap('直播讲师')
  await app.sees('完成第一次直播患教。')
  expect(app.text()).not.toMatch(/（|查看详情/)
  expect(servers.sentTo(medal.getMedalInfo)).toMatchObject([{ id: '13', bbsid: '0' }])

  const detail = pageUrl('/pages/doctor/medal/medal-detail/medal-detail', { id: 12 })
  const opened = await openApp(detail, { as: 'counselor' })
  await opened.sees(`（${medalWallOf(counselor())[1]?.haveDate}）`)
  await opened.tap('查看详情>>')
  await eventually(() => expect(opened.screen()).toBe('pages/doctor/patient/doctor-patient-list/doctor-patient-list'))
})

it("shows a patient their counselor's medals", async () => {
  const { id } = counselor()
  const wall = pageUrl('/pages/doctor/medal/medal-wall/medal-wall', { userInfo, bbsid: bbsuserId(id) })
  const app = await openApp(wall, { as: 'patient' })
  await app.tap('热心解答')
  await app.sees('累计回复患者留言100次。')
  expect(servers.sentTo(medal.getMedalWall)).toMatchObject([{ bbsid: String(id) }])
  expect(servers.sentTo(medal.getMedalInfo)).toMatchObject([{ id: '12', bbsid: String(id) }])
})
