import { expect, it, vi } from 'vitest'
import { signEndpoints } from '@/api/sign'
import { events } from '@/common/events'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { wakeAt } from '../../../../../testing/wakeAt'

const open = () => openApp('/pages/common/sign/common-sign/common-sign', { as: 'newUser' })
const { CheckUserSignedStatus, SignRecord, UserSigned } = signEndpoints

it('signs in once, whatever becomes of the record', async () => {
  const app = await open()
  await app.sees('开始签到')
  servers.faults.next(SignRecord, { status: 500 })
  await app.tap('开始签到')
  await app.sees('已发送至“我的禾点”')
  expect(document.querySelector('dialog strong')?.textContent).toBe('10')
  await app.tap('关闭')
  await app.tap('今日已签到')
  expect(app.toasts).toContain('每天只允许签到一次。')
  expect(servers.sentTo(UserSigned)).toHaveLength(1)
})

it('says why it leads a user without a phone to no 禾点', async () => {
  const app = await openApp('/pages/common/sign/common-sign/common-sign', { as: 'patientWithoutPhone' })
  await app.tap('开始签到')
  await app.tap('查看我的禾点')
  expect(app.toasts).toContain('未绑定手机号')
  await app.sees('已发送至“我的禾点”')
})

it('looks up what became of a sign-in whose answer was lost', async () => {
  const app = await open()
  servers.faults.next(UserSigned, { answerLost: true })
  await app.tap('开始签到')
  await app.sees('已发送至“我的禾点”')
  expect(document.querySelector('dialog strong')?.textContent).toBe('10')
  expect(servers.sentTo(UserSigned)).toHaveLength(1)
})

it('offers no sign-in before the status is known, and asks for it again', async () => {
  servers.faults.next(CheckUserSignedStatus, { status: 500 })
  const app = await open()
  await eventually(() => expect(servers.sentTo(CheckUserSignedStatus)).toHaveLength(1))
  expect(app.text()).not.toContain('开始签到')
  await app.tap('---')
  await app.sees('开始签到')
  expect(servers.sentTo(UserSigned)).toEqual([])
})

it('does not let an impatient user wait the longer', async () => {
  servers.faults.next(CheckUserSignedStatus, { delayMs: 300, times: Infinity })
  const app = await open()
  await app.tap('---')
  await app.tap('---')
  await app.sees('开始签到')
  expect(servers.sentTo(CheckUserSignedStatus)).toHaveLength(1)
})

it('knows how it stands with today as soon as the phone has a connection', async () => {
  servers.faults.next(CheckUserSignedStatus, { offline: true })
  const app = await open()
  await eventually(() => expect(servers.sentTo(CheckUserSignedStatus)).toHaveLength(1))
  await app.sees('---')
  events.emit('hubConnected', {})
  await app.sees('开始签到')
})

it('shows the new month when it begins, unless the user looks at another one', async () => {
  vi.setSystemTime(new Date('2024-03-31T23:00:00+08:00'))
  const app = await open()
  await app.sees('2024年3月')
  wakeAt('2024-04-01T07:00:00+08:00')
  await app.sees('2024年4月')
  await app.tap('上个月')
  wakeAt('2024-05-01T07:00:00+08:00')
  await app.sees('2024年3月')
  await app.tap('开始签到')
  await app.tap('关闭')
  expect(app.text()).toContain('2024年3月')
})

it("offers the next day's sign-in when it comes, and marks the days of the month in sight alone", async () => {
  const app = await open()
  await app.tap('开始签到')
  await app.tap('关闭')
  wakeAt('2024-03-06T00:00:01+08:00')
  await app.tap('开始签到')
  await app.tap('关闭')

  const signed = () => [...document.querySelectorAll('[alt=已签到]')].map((mark) => mark.parentElement?.textContent)
  await eventually(() => expect(signed()).toEqual(['5', '今天']))
  await app.tap('下个月')
  await app.sees('2024年4月')
  expect(signed()).toEqual([])
})
