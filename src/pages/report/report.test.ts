import { expect, it } from 'vitest'
import { chatGroup } from '@/api/chatGroup'
import { followUpReportEndpoints } from '@/api/followUpReport'
import { pageUrl } from '@/platform/navigation'
import { chatsOf } from '../../../server/hub/chats'
import { eventually, openApp, servers } from '../../../testing/app'

const ownReports = () => servers.sentTo(followUpReportEndpoints.SavePatientReport)
const fill = pageUrl('/pages/report/report-info/report-info', { type: 0, id: 7102 })

it('is filled in by a patient, listed, and told to the counselor', async () => {
  const app = await openApp('/pages/report/patient-report-list/patient-report-list', { as: 'patient' })
  await app.tap('新增')
  await app.tap('注射部位、针头更换和剂量调整')
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toContain('注射部位为必填项，请完善信息后保存'))
  await app.tap('腹部')
  await app.tap('大腿')
  await app.tap('每天')
  await app.tap('保存')
  await app.sees('选择随访模版')

  expect(ownReports()).toMatchObject([
    {
      reportId: '7102',
      type: 2,
      reportData: [
        { zdxxxx: [{ IsChecked: true }, { IsChecked: true }, { IsChecked: false }, { IsChecked: false }] },
        { XXBH: 2, zdxxxx: [{ IsChecked: false }, { IsChecked: true }, { IsChecked: false }] },
      ],
    },
  ])
  const told = chatsOf(servers.world).all.flatMap(({ messages }) => messages.at(-1)?.Title ?? [])
  expect(told).toContain('[已填写]胰岛素注射随访')
})

it.each([false, true])(
  'is saved once though the first answer was lost; the earlier ones could not be read at first: %s',
  async (isUnread) => {
    if (isUnread) servers.faults.next(followUpReportEndpoints.GetPatientReportList, { offline: true })
    const app = await openApp(fill, { as: 'patient' })
    await app.tap('腹部')
    await app.tap('每次')
    servers.faults.next(followUpReportEndpoints.SavePatientReport, { answerLost: true })
    await app.tap('保存')
    await eventually(() => expect(ownReports()).toHaveLength(1))
    await eventually(() => expect(app.toasts.join()).toContain('网络'))
    await app.tap('保存')
    await eventually(() => expect(app.text()).not.toContain('注射部位'))
    expect(ownReports()).toHaveLength(1)
  },
)

it('is not saved before it is known where the counselor hears of it', async () => {
  servers.faults.next(chatGroup.getChatType, { code: 500, tips: '服务器忙' })
  const app = await openApp(fill, { as: 'patient' })
  await app.tap('腹部')
  await app.tap('每次')
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toContain('信息获取失败'))
  expect(ownReports()).toHaveLength(0)
  await eventually(() => expect(servers.sentTo(chatGroup.getChatType)).toHaveLength(2))
  await app.tap('保存')
  await eventually(() => expect(ownReports()).toHaveLength(1))
})
