/*
 * Fills in the form for booking a live lesson and counts the bookings that reach the test server,
 * both when all goes well and when the answer is lost.
 */
import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { liveEndpoints } from '@/api/live'
import { goBack, openPage } from '@/platform/navigation'

const page = '/pages/doctor/teach-live/teach-live'
const sent = () => servers.sentTo(liveEndpoints.createLiveReservation)

it('books a lesson and closes', async () => {
  const app = await openApp(page, { as: 'counselor' })
  await app.tap('预约直播')
  await app.sees('请输入直播主题')
  await app.type('请输入直播主题', '胰岛素怎么打')
  await app.tap('预约直播')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请选择直播时间'))
  // Neither the try without a title nor the one without a time has sent anything.
  expect(sent()).toEqual([])

  await app.tap('直播时间')
  await app.tap('确认')
  await app.tap('预约直播')
  await eventually(() => expect([app.toasts.at(-1), app.screen()]).toEqual(['申请成功', 'pages/index/index/index']))
  expect(sent()).toEqual([{ title: '胰岛素怎么打', liveat: '2024-03-05' }])
})

it('asks before it books again what may be booked already, also on a later visit', async () => {
  const app = await openApp(page, { as: 'counselor' })
  await app.type('请输入直播主题', '胰岛素怎么打')
  await app.tap('请选择直播时间')
  await app.tap('确认')
  // The booking reaches the server but its answer does not come back, so the page cannot know
  // whether it was made.
  servers.faults.next(liveEndpoints.createLiveReservation, { answerLost: true })
  await app.tap('预约直播')
  await eventually(() => expect(sent()).toHaveLength(1))
  goBack()
  await openPage(page)
  await app.type('请输入直播主题', '胰岛素怎么打')
  await app.tap('请选择直播时间')
  await app.tap('确认')
  await app.tap('预约直播')
  await app.tap('取消')
  // Declining sends nothing, and the next tap asks again.
  expect(sent()).toHaveLength(1)
  await app.tap('预约直播')
  await app.tap('再次预约')
  await eventually(() => expect(sent()).toHaveLength(2))
})
