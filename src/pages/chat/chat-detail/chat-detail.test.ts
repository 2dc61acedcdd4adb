import { describe, expect, it, onTestFinished, vi } from 'vitest'
import { chatsOf, say } from '../../../../server/hub/chats'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hubConnected, openChatApp } from '../../../../testing/openChatApp'
import { chatDetail, patientChatEndpoints } from '@/api/chat'
import { closeSignalR, connect } from '@/common/chatClient'
import { events } from '@/common/events'
import { tabs } from '@/common/tabs'
import { openPage, pageUrl, setTabBadge, switchTab, tabMarks } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { setForeground } from '@/platform/screens'

const route = '/pages/chat/chat-detail/chat-detail'
const people = () => ({
  patient: servers.world.users.sample('patient'),
  counselor: servers.world.users.sample('counselor'),
})
const conversation = () => chatsOf(servers.world).between(people().patient.id, people().counselor.id)
const stored = (text: string) => conversation().messages.filter(({ Content }) => Content === text)
const shown = (text: string) =>
  [...document.querySelectorAll('.chat-bubble')].filter((bubble) => bubble.textContent === text)
const failures = () => document.querySelectorAll('.chat-row__failed')
/** Ends when a message counts as failed, if only for a moment. */
const hasFailed = () =>
  new Promise<void>((resolve) => {
    const observer = new MutationObserver(() => {
      if (!failures().length) return
      observer.disconnect()
      resolve()
    })
    observer.observe(document, { childList: true, subtree: true })
  })

function chatQuery() {
  const { id, name } = people().counselor
  return { toUserName: name, toUserId: id, SenderId: id, SenderType: 1 } as const
}

async function openChat() {
  const app = await openChatApp(pageUrl(route, chatQuery()), { as: 'patient' })
  await app.sees('方案看到了')
  return {
    ...app,
    async write(text: string) {
      await app.type('消息', text)
      const form = [...document.querySelectorAll('form')].at(-1)
      form?.requestSubmit()
      form?.requestSubmit() // a finger that taps twice
    },
  }
}

describe('a text', () => {
  it('is there once when only its confirmation was lost', async () => {
    const { write } = await openChat()
    servers.faults.next('/ResponseEventAsync', { answerLost: true })
    servers.faults.next('/SendTextAsync', { answerLost: true })
    const failed = hasFailed()
    await write('空腹5.6')
    await failed
    await eventually(() => expect(failures()).toHaveLength(0))
    expect([stored('空腹5.6').length, shown('空腹5.6').length]).toEqual([1, 1])
  })

  it('that did not go out stays, and goes out once when the user wants it', async () => {
    const { write, tap } = await openChat()
    servers.faults.next('/SendTextAsync', { offline: true })
    const connected = hubConnected()
    await write('空腹5.6')
    await eventually(() => expect(failures()).toHaveLength(1))
    await connected
    expect([stored('空腹5.6').length, shown('空腹5.6').length]).toEqual([0, 1])

    await tap('发送失败，点击重新发送')
    await tap('重新发送')
    await eventually(() => expect(stored('空腹5.6')).toHaveLength(1))
    await eventually(() => expect(failures()).toHaveLength(0))
    expect(shown('空腹5.6')).toHaveLength(1)
  })

  it('keeps its time abroad, too, when the copy of the server takes its place', async () => {
    vi.stubEnv('TZ', 'Europe/Berlin')
    onTestFinished(() => void vi.unstubAllEnvs())
    const { write } = await openChat()
    const time = () => shown('空腹5.6')[0]?.closest('.chat-row')?.querySelector('time')?.textContent
    const asked = () => servers.sentTo(patientChatEndpoints.getPrivateChatRecord).length
    await write('空腹5.6')
    await eventually(() => expect(time()).toBe('10:00'))
    const before = asked()
    closeSignalR()
    connect()
    await eventually(() => expect(asked()).toBeGreaterThan(before))
    await pause(50)
    expect(time()).toBe('10:00')
  })

  it('stays though the first page of the history was on its way without it', async () => {
    const data = conversation().messages.slice(-20)
    servers.faults.next(patientChatEndpoints.getPrivateChatRecord, {
      body: JSON.stringify({ code: 200, data }),
      delayMs: 800,
    })
    servers.faults.next('/ReceiveEventAsync', { answerLost: true }) // a reply would make the app load the text, too
    const { type, sees } = await openChatApp(pageUrl(route, chatQuery()), { as: 'patient' })
    await type('消息', '我头晕')
    document.querySelector('form')?.requestSubmit()
    await eventually(() => expect(stored('我头晕')).toHaveLength(1))
    await sees('方案看到了')
    expect(shown('我头晕')).toHaveLength(1)
  })

  it('that was lost before the history came is not taken for an older one that reads the same', async () => {
    const { patient, counselor } = people()
    const chats = chatsOf(servers.world)
    const lastWeek = new Date(servers.world.now().getTime() - 7 * 86_400_000)
    chats.add(conversation(), patient, { Type: 1, Content: '我头晕' }, lastWeek)
    chats.add(conversation(), counselor, { Type: 1, Content: '请测血糖' }, lastWeek)
    servers.faults.next(patientChatEndpoints.getPrivateChatRecord, { status: 500, times: 99 })
    servers.faults.next('/SendTextAsync', { offline: true })
    const { type, sees } = await openChatApp(pageUrl(route, chatQuery()), { as: 'patient' })
    await type('消息', '我头晕')
    document.querySelector('form')?.requestSubmit()
    await eventually(() => expect(failures()).toHaveLength(1))
    servers.faults.clear()
    closeSignalR()
    connect()
    await sees('请测血糖')
    await eventually(() => expect([failures().length, shown('我头晕').length]).toEqual([1, 2]))
  })

  it('that has failed is marked also where the same conversation was opened twice', async () => {
    const { write, tap } = await openChat()
    void openPage(route, { toUserId: people().counselor.id })
    await eventually(() => expect(document.querySelectorAll('.chat-view')).toHaveLength(2))
    const upper = () => [...document.querySelectorAll('.chat-view')].at(-1) ?? expect.fail('no chat')
    await eventually(() => expect(upper().textContent).toContain('方案看到了'))
    servers.faults.next('/SendTextAsync', { code: 4001, tips: '发送太频繁' })
    await write('我头晕')
    await eventually(() => expect(failures()).toHaveLength(1))
    await tap('返回')
    await eventually(() => expect(document.querySelectorAll('.chat-view')).toHaveLength(1))
    await eventually(() => expect([failures().length, shown('我头晕').length]).toEqual([1, 1]))
  })

  it('that fails after the user has left is told of', async () => {
    const { write, tap, toasts } = await openChat()
    servers.faults.next('/SendTextAsync', { status: 500, delayMs: 300 })
    await write('我头晕')
    expect(document.querySelectorAll('[aria-label=发送中]')).toHaveLength(1) // not yet sent, and does not look so
    await tap('返回')
    await eventually(() => expect(toasts).toContain('刚才的消息可能没有发送成功，请到聊天中查看'))
  })

  it('that the hub refuses is marked, and its reason told', async () => {
    const { write, toasts } = await openChat()
    servers.faults.next('/SendTextAsync', { code: 4001, tips: '发送太频繁' })
    await write('<b>您好</b>')
    await eventually(() => expect(toasts).toContain('发送太频繁'))
    expect([failures().length, shown('<b>您好</b>').length]).toEqual([1, 1])
  })

  it('that was refused after the user had left is there, marked, until they delete it', async () => {
    const { write, tap, toasts, sees } = await openChat()
    servers.faults.next('/SendTextAsync', { code: 4001, tips: '发送太频繁', delayMs: 200 })
    await write('我低血糖了')
    await tap('返回')
    await eventually(() => expect(toasts).toContain('发送太频繁'))
    for (const isDeleted of [false, true]) {
      void openPage(route, chatQuery())
      await sees('方案看到了')
      expect([failures().length, shown('我低血糖了').length]).toEqual(isDeleted ? [0, 0] : [1, 1])
      if (isDeleted) break
      await tap('发送失败，点击重新发送')
      await tap('删除')
      await eventually(() => expect(failures()).toHaveLength(0))
      await tap('返回')
    }
    expect(stored('我低血糖了')).toHaveLength(0)
  })
})

it('closes to a patient whose counselor has changed while the app was away', async () => {
  const { sees } = await openChat()
  setForeground(false)
  people().patient.counselorId = undefined
  setForeground(true)
  await sees('您与对方已解除绑定，不能继续发送消息')
})

describe('the user has read', () => {
  const isUnread = () => conversation().unreadBy.has(people().patient.id)
  const hear = (Content: string) =>
    events.emit('receiveEvent', chatsOf(servers.world).add(conversation(), people().counselor, { Type: 1, Content }))

  it('only what they could see', async () => {
    const { sees, tap } = await openChat()
    await eventually(() => expect(isUnread()).toBe(false))

    setForeground(false)
    hear('在吗？')
    await sees('在吗？')
    await pause(100)
    expect(isUnread()).toBe(true)
    setForeground(true)
    await eventually(() => expect(isUnread()).toBe(false))

    servers.faults.next(patientChatEndpoints.readMessage, { status: 500 })
    hear('吃药了吗？')
    await pause(100)
    setForeground(false)
    setForeground(true)
    await eventually(() => expect(isUnread()).toBe(false))

    void openPage('/pages/my/setting/about-us/about-us')
    await sees('关于我们')
    hear('今天测了吗？')
    await pause(100)
    expect(isUnread()).toBe(true)
    await tap('返回')
    await eventually(() => expect(isUnread()).toBe(false))
  })

  it('nothing as long as it could not be loaded', async () => {
    chatsOf(servers.world).add(conversation(), people().counselor, { Type: 1, Content: '在吗？' })
    servers.faults.next('/negotiate', { offline: true, times: 99 }) // with the hub, they would load by themselves
    servers.faults.next(patientChatEndpoints.getPrivateChatRecord, { status: 500 })
    const { sees, tap } = await openApp(pageUrl(route, chatQuery()), { as: 'patient' })
    await sees('消息没有加载出来，点此重试')
    expect(isUnread()).toBe(true)
    await tap('消息没有加载出来，点此重试')
    await eventually(() => expect(isUnread()).toBe(false))
  })

  it('nothing below the place where they are reading, and is told of it there', async () => {
    const { sees, tap } = await openChat()
    await eventually(() => expect(isUnread()).toBe(false))
    const scroller = document.querySelector('.chat-messages') ?? expect.fail('no messages')
    scroller.scrollTop = -400
    scroller.dispatchEvent(new Event('scroll'))
    hear('今天测了吗？')
    await sees('1条新消息')
    expect([isUnread(), scroller.scrollTop]).toEqual([true, -400])
    closeSignalR()
    chatsOf(servers.world).add(conversation(), people().counselor, { Type: 1, Content: '请回复' })
    connect()
    await sees('2条新消息')
    await tap('2条新消息')
    scroller.dispatchEvent(new Event('scroll'))
    await eventually(() => expect([isUnread(), document.querySelector('.chat-arrivals')]).toEqual([false, null]))
  })
})

it('announces nothing new to who reads further up when an answer moves below what they had read before', async () => {
  const { sees, tap, texts } = await openChat()
  const bubbles = () => texts('.chat-bubble')
  const answer = () => bubbles().findIndex((text) => text.startsWith('血糖平稳'))
  servers.faults.next('/SendChatRobotTextAsync', { delayMs: 300 })
  await tap('点我提问')
  say(servers.world, conversation(), people().counselor, { Type: 1, Content: '在吗？' })
  await sees('在吗？')
  await sees('血糖平稳')
  expect(bubbles().indexOf('在吗？')).toBeGreaterThan(answer())

  const scroller = document.querySelector('.chat-messages') ?? expect.fail('no messages')
  scroller.scrollTop = -400
  scroller.dispatchEvent(new Event('scroll'))
  closeSignalR()
  connect()
  await eventually(() => expect(bubbles().indexOf('在吗？')).toBeLessThan(answer()))
  expect(document.querySelector('.chat-arrivals')).toBeNull()
})

it('costs two requests at most for a message that comes, whatever tabs are open', async () => {
  const { sees, tap } = await openChat()
  for (const tab of ['/pages/notify/notify-index', '/pages/my/my/my', '/pages/index/index/index'] as const) {
    await switchTab(tab)
    await pause(700)
  }
  const requestsFor = async (Content: string) => {
    // Wait until the tabs have sent what they ask by themselves.
    for (let asked = -1; asked !== servers.requests.length; await pause(1_800)) asked = servers.requests.length
    const before = servers.requests.length
    events.emit('receiveEvent', chatsOf(servers.world).add(conversation(), people().counselor, { Type: 1, Content }))
    await pause(700)
    return servers.requests.slice(before).map(({ path }) => path)
  }
  expect(await requestsFor('在吗？')).toHaveLength(1)
  void openPage(route, chatQuery())
  await sees('在吗？')
  expect((await requestsFor('今天测了吗？')).length).toBeLessThanOrEqual(2)
  await tap('返回')
})

it('shows an own text once after a long absence', async () => {
  const { write, sees } = await openChat()
  servers.faults.next('/ReceiveEventAsync', { answerLost: true }) // a reply would make the app load the text's number
  await write('空腹5.6')
  await eventually(() => expect(conversation().messages.at(-2)?.Content).toBe('空腹5.6'))
  closeSignalR()
  const chats = chatsOf(servers.world)
  for (let index = 0; index < 130; index++) {
    const at = new Date(servers.world.now().getTime() + (index + 1) * 60_000)
    chats.add(conversation(), people().counselor, { Type: 1, Content: `第${index}条` }, at)
  }
  connect()
  await sees('第129条')
  const scroller = document.querySelector('.chat-messages') ?? expect.fail('no messages')
  Object.defineProperties(scroller, { clientHeight: { value: 600 }, scrollHeight: { value: 600 } })
  scroller.dispatchEvent(new Event('scroll'))
  await sees('第0条')
  await eventually(() => expect(shown('空腹5.6')).toHaveLength(1))
})

it('shows what was said while the phone was not connected, in its place and once', async () => {
  const { sees, texts } = await openChat()
  closeSignalR()
  const { counselor } = people()
  const chats = chatsOf(servers.world)
  for (const Content of ['第一句', '第二句']) chats.add(conversation(), counselor, { Type: 1, Content })
  connect()
  await sees('第二句')
  expect(texts('.chat-bubble').slice(-2)).toEqual(['第一句', '第二句'])
})

it('shows above an answer what the user has written on another phone', async () => {
  const { sees, texts } = await openChat()
  const { patient, counselor } = people()
  const chats = chatsOf(servers.world)
  chats.add(conversation(), patient, { Type: 1, Content: '另一部手机上问的' })
  events.emit('receiveEvent', chats.add(conversation(), counselor, { Type: 1, Content: '这里回答' }))
  await sees('另一部手机上问的')
  expect(texts('.chat-bubble').slice(-2)).toEqual(['另一部手机上问的', '这里回答'])
})

it('takes what is read here off the badge of the message tab, also when a push has led here', async () => {
  const { patient, counselor } = people()
  for (const chat of chatsOf(servers.world).all) chat.unreadBy.clear()
  chatsOf(servers.world).add(conversation(), counselor, { Type: 1, Content: '在吗？' })
  expect(conversation().unreadBy.has(patient.id)).toBe(true)
  setTabBadge(tabs.message, '1')
  await openApp(pageUrl(route, { toUserName: 'a', toUserId: counselor.id }), { as: 'patient' })
  await eventually(() => expect(tabMarks.badges[tabs.message]).toBeUndefined())
})

it('sends a common phrase with its line breaks, also when the counselor has typed on', async () => {
  const phrase = '注射8\n12点再测'
  servers.faults.next(chatDetail.FastReplyList, {
    body: JSON.stringify({ code: 200, data: [{ dybh: 1, dynr: phrase, docid: 0 }] }),
  })
  const app = await openChatApp(pageUrl(route, { toUserId: people().patient.id }), { as: 'counselor' })
  await app.tap('更多')
  await app.tap('常用语')
  await app.tap(phrase)
  const field = await eventually(() => document.querySelector('textarea') ?? expect.fail())
  await eventually(() => expect(field.value).toBe(phrase))
  await app.type('消息', `${field.value}，谢谢`)
  field.dispatchEvent(new InputEvent('beforeinput', { inputType: 'insertLineBreak', cancelable: true }))
  await eventually(() => expect(stored(`${phrase}，谢谢`)).toHaveLength(1))
})

it('sends by Enter also the word that the keyboard is still putting together', async () => {
  const { type } = await openChat()
  await type('消息', '注射8')
  const field = document.querySelector('textarea') ?? expect.fail()
  field.focus()
  field.addEventListener('blur', () => field.dispatchEvent(new Event('compositionend'))) // as browsers do
  field.dispatchEvent(new Event('compositionstart'))
  field.value = '注射8u'
  field.dispatchEvent(new Event('input'))
  field.dispatchEvent(new InputEvent('beforeinput', { inputType: 'insertLineBreak', cancelable: true }))
  await eventually(() => expect(stored('注射8u')).toHaveLength(1))
  expect(field.value).toBe('')
})

it('keeps what the user has begun to write while they look elsewhere, until it is sent', async () => {
  const { type, tap, write } = await openChat()
  const field = () => document.querySelector('textarea')?.value
  const comeBack = async () => {
    await tap('返回')
    await eventually(() => expect(field()).toBeUndefined())
    void openPage(route, chatQuery())
  }
  await type('消息', '昨晚睡前测了')
  await comeBack()
  await eventually(() => expect(field()).toBe('昨晚睡前测了'))
  await write('昨晚睡前测了，5.6')
  await comeBack()
  await eventually(() => expect(field()).toBe(''))
})

it('has a sent text no longer in the field of the same conversation on a screen below', async () => {
  const { type, tap, write } = await openChat()
  const fields = () => [...document.querySelectorAll('textarea')].map(({ value }) => value)
  await type('消息', '昨晚睡前测了')
  await pause(600) // the draft is written
  void openPage(route, chatQuery())
  await eventually(() => expect(fields()).toEqual(['昨晚睡前测了', '昨晚睡前测了']))
  await write('昨晚睡前测了，5.6')
  await tap('返回')
  await eventually(() => expect(fields()).toEqual(['']))
})

it('gives the room of what else can be sent to the keyboard, also on phones that do not tell of theirs', async () => {
  const { tap, sees, text } = await openChat()
  await tap('更多')
  await sees('拍摄')
  await tap('消息')
  expect(text()).not.toContain('拍摄')
})

it('lets nobody write where the conversation is closed', async () => {
  const { patient, counselor } = people()
  patient.counselorId = servers.world.users.sample('counselorUnderReview').id
  const app = await openApp(pageUrl(route, { toUserId: counselor.id, SenderId: counselor.id, SenderType: 1 }), {
    as: 'patient',
  })
  await app.sees('您与对方已解除绑定')
  expect(document.querySelector('.chat-composer textarea')).toBeNull()
})
