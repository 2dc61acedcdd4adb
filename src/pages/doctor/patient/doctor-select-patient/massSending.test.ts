/*
 * Follows mass messages and cards from the choice of patients or groups to the answer of the chat
 * hub. The functions that send are mocked, so their calls show who would get what; a mocked send
 * that resolves is not yet a success, which comes only with a `responseEvent` that the tests emit
 * through `answer`. Between the two lie the cases tested most: a refusal, a message that surely
 * did not go out, and one that may have gone out and must not be repeated unasked. Drafts and such
 * doubts outlive a screen, so several tests open it more than once.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { comeBack } from '../../../../../testing/wakeAt'
import { type PatientGroup, patientGroupEndpoints as endpoints, type SelectablePatient } from '@/api/patientGroup'
import { MassText, SendCard, sendHeart } from '@/common/chatClient'
import { events } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import type { BbsuserId } from '@/common/ids'
import { goBack, pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'

// Replaces just the three functions that would talk to the hub; the rest of the module stays real.
vi.mock(import('@/common/chatClient'), async (original) => ({
  ...(await original()),
  MassText: vi.fn(),
  SendCard: vi.fn(),
  sendHeart: vi.fn(),
}))
// The reset also drops rejections that an earlier test has set, so a send succeeds unless a test
// says otherwise.
beforeEach(() => {
  vi.mocked(MassText).mockReset().mockResolvedValue()
  vi.mocked(SendCard).mockReset().mockResolvedValue()
})

/**
 * One row for each edge case: with a remark, without a chat (id 0), with an empty remark, with a
 * Latin name, without a name, and no patient at all.
 */
const patients = [
  { BbsuserId: 1, UserName: '曾国强', UserRemark: '3床' },
  { BbsuserId: 0, UserName: '安静' },
  { BbsuserId: 3, UserName: '单雄', UserRemark: '' },
  { BbsuserId: 4, UserName: 'lily' },
  { BbsuserId: 5, UserName: '' },
  null,
] as unknown as SelectablePatient[]
/**
 * Without `text` the field is left alone, which lets a test see the draft that was restored for
 * these receivers.
 */
const openText = async (text?: string, selectData: BbsuserId[] = []) => {
  const app = await openApp(
    pageUrl('/pages/doctor/patient/doctor-mass-message/doctor-mass-message', { dataType: 1, selectData }),
    { as: 'counselor' },
  )
  if (text) await app.type('请输入要发送的内容', text)
  return app
}
const field = () => document.querySelector('textarea')?.value
/**
 * Plays the hub's answer to a message: code 0 accepts it, 500 refuses it with `msg`. Flushing the
 * promises lets the page react before the next check.
 */
const answer = (code: number, msg = '', data?: number) => {
  events.emit('responseEvent', { code, msg, data })
  return flushPromises()
}

/**
 * Waits for a name from the list, so that the tests can tick patients at once.
 */
async function openChoice(query: { type: 0 | 1 } | { type: 2; cardData: { Title: string; Type: number } }) {
  servers.newApi.onGet(endpoints.getMassMessagePatients, () => patients)
  const app = await openApp(pageUrl('/pages/doctor/patient/doctor-select-patient/doctor-select-patient', query), {
    as: 'counselor',
  })
  await app.sees('曾国强')
  return app
}

describe('patients to be written to', () => {
  it('stand under the letters of their surnames, and all but those without a chat are ticked at once', async () => {
    const app = await openChoice({ type: 0 })
    // 曾 and 单 are read as surnames, Zeng and Shan, and so stand under Z and S. The patient without
    // a name goes under ＃.
    expect(app.texts('h2.letter-heading')).toEqual(['A', 'L', 'S', 'Z', '＃'])
    expect(servers.sentTo(endpoints.getMassMessagePatients)).toEqual([{ wayId: '5', dataId: 'null' }])
    await app.tap('下一步')
    expect(app.toasts).toEqual(['请选择患者'])
    await app.tap('全选')
    // Ids 1, 3, 4 and 5; the patient with id 0 cannot be ticked and the null row does not count.
    await app.sees('已选择4人')
    await app.tap('全选')
    await app.sees('已选择0人')
  })
})

it('ticks whom the finger has touched, though a new patient comes above them meanwhile', async () => {
  const app = await openChoice({ type: 0 })
  // Holds the element of the row itself, as a finger would. Once the list has grown, the same
  // element must still stand for patient 3, not for whoever has moved into its place.
  const touched = [...document.querySelectorAll('label')].find((row) => row.textContent.includes('单雄'))
  const newcomer = { BbsuserId: 6, UserName: '白雪' } as unknown as SelectablePatient
  servers.newApi.onGet(endpoints.getMassMessagePatients, () => [newcomer, ...patients])
  // Returning to the app loads the list again, now with the newcomer, who sorts above 单雄 under B.
  comeBack()
  await app.sees('白雪')
  touched?.click()
  await app.tap('下一步')
  await app.type('请输入要发送的内容', '明天复诊')
  await app.tap('群发消息')
  expect(vi.mocked(MassText).mock.calls).toEqual([[[3], '明天复诊']])
  await answer(0)
})

it('keeps the ticks, each once, when the counselor has to log in again', async () => {
  const app = await openChoice({ type: 0 })
  await app.tap('单雄')
  events.emit('LoginOut', {})
  await app.tap('重试')
  await app.sees('单雄')
  // This tap has to remove the tick. Had the tick been lost, the count would now be 1; had it been
  // kept twice, one would remain.
  await app.tap('单雄')
  await app.sees('已选择0人')
})

describe('a mass message', () => {
  it('is sent once, stays after a refusal, and ends the road when the hub has taken it', async () => {
    const app = await openChoice({ type: 0 })
    await app.tap('单雄')
    await app.tap('曾国强（3床）')
    await app.tap('下一步')
    await app.sees('发送给2位患者')
    await app.type('请输入要发送的内容', '明天复诊')
    // Two taps at the same moment; the second may fail to find the button, which is fine and
    // therefore caught.
    await Promise.all([app.tap('群发消息'), app.tap('群发消息').catch(() => {})])
    // The receivers stand in the order they were ticked, 3 before 1, not in the order of the list.
    expect(vi.mocked(MassText).mock.calls).toEqual([[[3, 1], '明天复诊']])

    await answer(0, '', 7) // answers a message of another chat
    expect(app.toasts).toEqual([])
    await answer(500, '对方不存在')
    expect([app.toasts, app.screen()]).toEqual([['对方不存在'], expect.stringContaining('doctor-mass-message')])
    // A refusal is a clear answer, so the next tap sends at once, without asking whether to
    // repeat.
    await app.tap('群发消息')
    await answer(0)
    expect([app.toasts.at(-1), app.screen()]).toEqual(['发送成功', 'pages/index/index/index'])
    expect(MassText).toHaveBeenCalledTimes(2)
  })

  // The kind of the failure decides the words: after `unsent` the counselor may simply try again,
  // after `unanswered` they are warned not to.
  it.each([
    ['could not go out', new RequestFailure('unsent', 'SignalR  Closed'), '网络连接不稳定'],
    ['may have gone out', new RequestFailure('unanswered', 'failed'), '不要重复发送'],
  ])('that %s is told as such', async (_, failure, words) => {
    vi.mocked(MassText).mockRejectedValue(failure)
    const app = await openText('明天复诊')
    await app.tap('群发消息')
    await eventually(() => expect(app.toasts.at(-1)).toContain(words))
  })

  it('that is refused is told also to who has left', async () => {
    const app = await openText('明天复诊')
    await app.tap('群发消息')
    // The page is gone when the refusal arrives, yet the counselor has to learn that nobody got
    // the message.
    await goBack()
    await answer(500, '对方不存在')
    expect(app.toasts).toEqual(['对方不存在'])
  })

  it('without a text goes to nobody, and one that was left is there again until it is sent', async () => {
    // Blanks and line breaks alone count as no text.
    await (await openText(' \n')).tap('群发消息')
    expect(MassText).not.toHaveBeenCalled()

    const app = await openText('明天复诊')
    await goBack()
    // Opened without a text, so what the field holds can only be the draft. After the hub has
    // accepted the message, the same opening has to find the field empty.
    await openText()
    expect(field()).toBe('明天复诊')
    await app.tap('群发消息')
    await answer(0)
    await openText()
    expect(field()).toBe('')
  })

  it('that may have gone out goes out again only when told so, also after a restart', async () => {
    // Only the first send is rejected; the later one falls back to the resolved value from
    // `beforeEach`.
    vi.mocked(MassText).mockRejectedValueOnce(new RequestFailure('unanswered', 'failed'))
    const first = await openText('明天复诊')
    await first.tap('群发消息')
    await eventually(() => expect(first.toasts.at(-1)).toContain('不要重复发送'))

    const app = await openText()
    // Cancelling must send nothing and must not settle the doubt: the question comes again in the
    // second round, with still one call. Only the second choice makes it two.
    for (const choice of ['取消', '再次发送']) {
      await app.tap('群发消息')
      await app.sees('患者可能已经收到')
      expect(MassText).toHaveBeenCalledTimes(1)
      await app.tap(choice)
    }
    await eventually(() => expect(MassText).toHaveBeenCalledTimes(2))
    await answer(0) // answers the first message
    await answer(0)
    expect(app.toasts.at(-1)).toBe('发送成功')
  })

  it('belongs to its receivers: neither its text nor its doubt meets anybody else', async () => {
    // `both` contains the receiver of the doubtful message, which shows that a draft belongs to
    // the exact set of receivers and not to each patient in it.
    const [one, next, both] = [[3], [1], [3, 1]] as BbsuserId[][]
    const dose = '您的胰岛素请改为8单位'
    vi.mocked(MassText).mockRejectedValueOnce(new RequestFailure('unanswered', 'failed'))
    const first = await openText(dose, one)
    await first.tap('群发消息')
    await eventually(() => expect(first.toasts.at(-1)).toContain('不要重复发送'))

    for (const others of [next, both]) {
      const app = await openText(undefined, others)
      expect(field()).toBe('')
      await app.type('请输入要发送的内容', '明天复诊')
      // Goes out without a question, since the doubt about the dose concerns other receivers.
      await app.tap('群发消息')
      await answer(0)
      expect(MassText).toHaveBeenLastCalledWith(others, '明天复诊')
    }
    // Two successful sends to others have cleared neither the draft nor the doubt of the first
    // receiver.
    const app = await openText(undefined, one)
    expect(field()).toBe(dose)
    await app.tap('群发消息')
    await app.sees('患者可能已经收到')
  })

  it('names a single receiver', async () => {
    const app = await openChoice({ type: 0 })
    await app.tap('曾国强（3床）')
    await app.tap('下一步')
    // One receiver is shown by remark and name, whereas two are shown as a number.
    await app.sees('发送给3床（曾国强）')
  })

  it('takes over a common phrase, but none that was chosen for a chat', async () => {
    const app = await openText()
    await app.tap('选择常用语')
    await app.tap('请按时监测血糖，并及时上传数据。')
    await app.sees('群发消息')
    // The same words could arrive from a chat through this event; the phrase chosen on this page
    // has to stay. The receivers are empty because `openText` was given none.
    events.emit('update', { msg: '您的脚伤好些了吗？' })
    await app.tap('群发消息')
    expect(vi.mocked(MassText).mock.calls).toEqual([[[], '请按时监测血糖，并及时上传数据。']])
  })

  it('finds a lost connection made anew at the next try', async () => {
    vi.mocked(MassText).mockRejectedValue(new RequestFailure('unsent', 'SignalR  Closed'))
    const app = await openText('明天复诊')
    // Drops the calls made while the page opened, so that only the failed try can satisfy the
    // check below.
    vi.mocked(sendHeart).mockClear()
    await app.tap('群发消息')
    await eventually(() => expect(sendHeart).toHaveBeenCalled())
  })

  it('whose answer comes late ends the road all the same, so that nobody sends it again', async () => {
    vi.mocked(MassText).mockRejectedValue(new RequestFailure('unanswered', 'failed'))
    const app = await openChoice({ type: 0 })
    await app.tap('单雄')
    await app.tap('下一步')
    await app.type('请输入要发送的内容', '明天复诊')
    await app.tap('群发消息')
    await eventually(() => expect(app.toasts.at(-1)).toContain('不要重复发送'))
    // The first answer ends the road although the send itself was rejected. The second finds
    // nothing left to settle, so success is told once; `slice(1)` skips the earlier warning.
    await answer(0)
    await answer(0)
    expect([app.toasts.slice(1), app.screen()]).toEqual([['发送成功'], 'pages/index/index/index'])
  })
})

it('a card goes to the patients at once', async () => {
  const card = { Title: '控糖食谱', Type: 4 }
  const app = await openChoice({ type: 2, cardData: card })
  await app.tap('lily')
  await app.tap('发送')
  // One call with the ids of the receivers and a list of cards, here with a single card; no text
  // page comes between.
  expect(vi.mocked(SendCard).mock.calls).toEqual([[[4], [card]]])
  await answer(0)
  expect(app.screen()).toBe('pages/index/index/index')
})

it('a card that may have gone out goes out again only when told so, also from another opening of the screen', async () => {
  vi.mocked(SendCard).mockRejectedValueOnce(new RequestFailure('unanswered', 'failed'))
  const send = async (Title: string) => {
    const app = await openChoice({ type: 2, cardData: { Title, Type: 4 } })
    await app.tap('lily')
    await app.tap('发送')
    // Joins the last toast and the text of the screen, because the warning comes as a toast and
    // the question as part of the page.
    return () => [app.toasts.at(-1), app.text()].join()
  }
  // The first opening sends and warns. The second, with the same card and patient, only asks, so
  // the count stays at 1.
  for (const words of ['不要重复发送', '患者可能已经收到']) {
    const told = await send('控糖食谱')
    await eventually(() => expect(told()).toContain(words))
  }
  expect(SendCard).toHaveBeenCalledTimes(1)
  // Another card to the same patient is not held up by the doubt about the first.
  await send('足部护理')
  await eventually(() => expect(SendCard).toHaveBeenCalledTimes(2))
})

it('writes to everybody in the ticked groups once, and to nobody while one group is unknown', async () => {
  const group = [
    { WayId: 5, Way: '总管理患者', PatientsCount: 3, DataId: '0' },
    { WayId: 1000, Way: '家庭随访', PatientsCount: 2, DataId: '9' },
  ] satisfies PatientGroup[]
  // The groups give 1, 2, 0 and '2', 3. Id 0 cannot be written to, and 2 is in both, once as a
  // number and once as a string, so 1, 2 and 3 remain.
  servers.newApi.onGet(endpoints.getGroupPatients, ({ wayId }) =>
    [Number(wayId) === 5 ? [1, 2, 0] : ['2', 3]].flat().map((BbsuserId) => ({ BbsuserId }) as never),
  )
  const app = await openApp(
    pageUrl('/pages/doctor/patient/doctor-select-group/doctor-select-group', { group, type: 1 }),
    { as: 'counselor' },
  )
  await app.tap('全选')
  // Fails one of the two group requests. The whole step has to stop, because going on would
  // silently leave out the patients of that group.
  servers.faults.next(endpoints.getGroupPatients, { status: 500 })
  await app.tap('下一步')
  await eventually(() => expect(app.toasts.at(-1)).toBe('信息获取失败'))
  await app.tap('下一步')
  await app.sees('糖尿病月度随访')
  for (const name of ['选择低血糖事件调查', '选择糖尿病月度随访']) await app.tap(name)
  await app.tap('发送')
  const [[receivers, cards] = []] = vi.mocked(SendCard).mock.calls
  // Converted to numbers, since the form kept for patient 2 depends on which answer is handled
  // first.
  expect(receivers?.map(Number).sort()).toEqual([1, 2, 3])
  // The cards come in a fixed order, not in the order of the taps, which was the other way round.
  expect(cards).toMatchObject([
    { Title: '[邀您填写]糖尿病月度随访', ExtraId: 7100, Type: 6 },
    { Title: '[邀您填写]低血糖事件调查', ExtraId: 7101 },
  ])
})

it('tells whose patients do not all get it before anything goes to a very large group', async () => {
  const group = [{ WayId: 5, Way: '总管理患者', PatientsCount: 1200, DataId: '0' }]
  // As many patients as one request may bring. The group claims 1200, so 200 would get nothing,
  // and the counselor has to agree before the card goes out.
  const thousand = Array.from({ length: 1000 }, (_, index) => ({ BbsuserId: index + 1 }) as never)
  servers.newApi.onGet(endpoints.getGroupPatients, () => thousand)
  const cardData = { Title: '控糖食谱', Type: 4 }
  const app = await openApp(
    pageUrl('/pages/doctor/patient/doctor-select-group/doctor-select-group', { group, type: 2, cardData }),
    { as: 'counselor' },
  )
  await app.tap('全选')
  await app.tap('发送')
  await app.sees('“总管理患者”（1200人）中其余的患者不会收到')
  expect(SendCard).not.toHaveBeenCalled()
  await app.tap('继续')
  await eventually(() => expect(vi.mocked(SendCard).mock.calls[0]?.[0]).toHaveLength(1000))
})

it('sends nothing once the counselor has left, though the patients of the group come in', async () => {
  const group = [{ WayId: 5, Way: '总管理患者', PatientsCount: 3, DataId: '0' }]
  const cardData = { Title: '控糖食谱', Type: 4 }
  const app = await openApp(
    pageUrl('/pages/doctor/patient/doctor-select-group/doctor-select-group', { group, type: 2, cardData }),
    { as: 'counselor' },
  )
  await app.tap('全选')
  servers.faults.next(endpoints.getGroupPatients, { delayMs: 100 })
  await app.tap('发送')
  await goBack()
  // Outlasts the delay of 100 ms, so the patients have come in by the time of the checks. The one
  // request shows that the sending had really begun when the counselor left.
  await pause(250)
  expect(servers.sentTo(endpoints.getGroupPatients)).toHaveLength(1)
  expect(SendCard).not.toHaveBeenCalled()
})
