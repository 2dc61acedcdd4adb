/*
 * Drives the share sheet as a user does: it stands on an article's screen in a real `ScreenHost`,
 * is opened through its exposed `show` and operated by tapping buttons by their text. Local
 * servers answer its requests, while the share plug-in and `SendCard` are replaced, so that a test
 * decides how a share ends. Results are read from the document, the screen stack, the toast and
 * the replaced functions. `beforeEach` builds the stack anew, and a test that provides a plug-in
 * removes it at its end.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { defineComponent, h, ref } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { chatEndpoints } from '@/api/chat'
import { patientGroupEndpoints } from '@/api/patientGroup'
import { SendCard } from '@/common/chatClient'
import { events } from '@/common/events'
import { pages } from '@/pages'
import { notices } from '@/platform/dialogs'
import { goBack, restoreStack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { providePlugin } from '@/platform/plugins'
import { pageStack, setUpScreens } from '@/platform/screens'
import ScreenHost from '@/platform/window/ScreenHost.vue'
import { useLocalServers } from '../../../../testing/localServers'
import CommonShare from './commonShare.vue'
import type { ShareInfo } from './commonShareInfo'

vi.mock('@/common/chatClient', () => ({ SendCard: vi.fn() }))
enableAutoUnmount(afterEach)

const servers = useLocalServers()
const sheet = ref<InstanceType<typeof CommonShare>>()
const article = 'pages/community/community-main/community-detail'
/**
 * Only the article has a component. Other routes get no loader in `setUpScreens`, so tests check
 * just their place on the stack and their query.
 */
const screens: Record<string, object> = { [article]: defineComponent(() => () => h(CommonShare, { ref: sheet })) }

/**
 * Searches the whole document, not a wrapper, and gives an empty list when no sheet is to be seen.
 */
const offered = () => [...document.querySelectorAll('.common-share li')].map(({ textContent }) => textContent?.trim())
const top = () => pageStack().at(-1)

async function show(info?: ShareInfo) {
  sheet.value?.show(info)
  await flushPromises()
}

async function tap(name: string) {
  // Some buttons appear only after an answer of the server. The error makes `waitFor` try again
  // until the button is there, and names it if it never comes.
  const button = await vi.waitFor(() => {
    const found = [...document.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === name)
    if (!found) throw new Error(`no "${name}"`)
    return found
  })
  button.click()
  await flushPromises()
}

beforeEach(async () => {
  // Clears the calls and also a rejection set by an earlier test.
  vi.mocked(SendCard).mockReset().mockResolvedValue()
  setUpScreens(pages, (route) => screens[route] && (async () => screens[route] as object))
  mount(ScreenHost, { attachTo: document.body, global: { stubs: { transition: false } } })
  restoreStack([`/${article}`])
  await flushPromises()
})

const weixin = ['微信好友', '微信朋友圈', '微信收藏']
it.each<[ShareInfo | undefined, 'patient' | 'counselor', string[]]>([
  [undefined, 'patient', weixin],
  [{ type: 'mini', href: 'https://host/' }, 'patient', ['微信好友']],
  [{ type: 'web', href: 'https://host/' }, 'counselor', [...weixin, '复制链接']],
  [{ type: 'web', href: '' }, 'patient', weixin],
  [{ type: 'image', pageFrom: 'glucose-line' }, 'patient', [...weixin, '朵邻社区']],
  [{ type: 'web', href: 'https://host/', cardType: 'BBSCard' }, 'patient', [...weixin, '糖小帆好友', '复制链接']],
  [
    { type: 'web', href: 'https://host/', cardType: 'BBSCard' },
    'counselor',
    [...weixin, '糖小帆好友', '糖小帆分组', '复制链接'],
  ],
])('%j offers a %s its targets', async (info, user, targets) => {
  servers.signIn(user)
  // Opens the sheet with a link, a card and a page first. If `show` kept any of these for the next
  // call, the following list would have a target too many.
  await show({ type: 'web', href: 'earlier', cardType: 'ShopCard', pageFrom: 'glucose-line' })
  await show(info)
  expect(offered()).toEqual(targets)
})

/**
 * The card that `info` below must turn into: `dataId` becomes `ExtraId`, `content` becomes
 * `Describe` and `picture` becomes `CoverImage`. Change the two together.
 */
const card = { Title: 'T', ExtraId: 88, Describe: 'C', CoverImage: 'P', Type: 4 }
const info: ShareInfo = {
  type: 'web',
  title: 'T',
  content: 'C',
  picture: 'P',
  dataId: 88,
  cardType: 'BBSCard',
  href: 'https://host/',
}

describe('to WeChat', () => {
  it.each([
    ['success', undefined],
    ['fail', '用户取消分享'],
  ])('passes on the outcome "%s" and closes', async (code, msg) => {
    const call = vi.fn()
    // Only records the call and keeps `answer`, so the share stays undecided until the test calls
    // it.
    const removePlugin = providePlugin('Orvo-YouMengShare', { share: (record, answer) => call(record, answer) })
    const callbacks = { success: vi.fn(), fail: vi.fn(), onSelectPlatformType: vi.fn() }
    await show({ ...info, ...callbacks })
    await tap('微信朋友圈')
    const platformType = 'SHARE_MEDIA.WEIXIN_CIRCLE'
    // The plug-in gets the link with `f=app` added, whereas the callback below is told the link as
    // it was passed in.
    expect(call.mock.lastCall?.[0]).toMatchObject({ platformType, title: 'T', href: 'https://host/?f=app' })
    // Fields that `info` lacks arrive as empty strings, except `thumb`, which takes the picture.
    expect(callbacks.onSelectPlatformType).toHaveBeenCalledWith({
      platformType,
      type: 'web',
      title: 'T',
      content: 'C',
      picture: 'P',
      thumb: 'P',
      href: 'https://host/',
      miniProgramPath: '',
      dataId: 88,
      imageSrc: '',
      cardType: 'BBSCard',
    })
    expect(offered()).toHaveLength(5)

    call.mock.lastCall?.[1]({ code, msg })
    // `success` is called once without arguments, `fail` once with the message, and the other one
    // not at all.
    expect([callbacks.success.mock.calls, callbacks.fail.mock.calls]).toEqual(msg ? [[], [[msg]]] : [[[]], []])
    await vi.waitFor(() => expect(offered()).toEqual([]))
    // A plug-in left in place would spoil the later test for a phone that has none.
    removePlugin()
  })

  it('sends the poster once, however often its target is tapped while it is drawn', async () => {
    const call = vi.fn()
    const removePlugin = providePlugin('Orvo-YouMengShare', { share: call })
    // Drawing takes 30 ms, so the second tap comes while the first is still waiting for the
    // poster.
    const drawPoster = vi.fn(() => pause(30).then(() => '/poster.png'))
    await show({ type: 'mini', drawPoster })
    await tap('微信朋友圈')
    await tap('微信朋友圈')
    await pause(100)
    expect([drawPoster.mock.calls.length, call.mock.calls.length]).toEqual([1, 1])
    removePlugin()
  })

  it('stays open on a phone without the plug-in, and when it is shown again while it closes', async () => {
    await show(info)
    await tap('微信好友')
    sheet.value?.hide()
    await show(info)
    // Long enough for the end of the earlier `hide` to come, which must not close the sheet that
    // was opened again.
    await pause(300)
    expect(offered()).toHaveLength(5)
  })
})

describe('to people in the app', () => {
  it('asks a patient, sends to the counselor and tells how it went', async () => {
    servers.signIn('patient')
    const { id } = servers.world.users.sample('counselor')
    await show(info)
    await tap('糖小帆好友')
    await vi.waitFor(() => expect(document.body.textContent).toContain('是否分享内容给林佳慧？'))
    await tap('取消')
    // Five targets are still offered: three of WeChat, the counselor and the link.
    expect([offered().length, vi.mocked(SendCard).mock.calls]).toEqual([5, []])

    await tap('糖小帆好友')
    await tap('确定')
    expect(SendCard).toHaveBeenCalledExactlyOnceWith([id], [card])
    // A resolved `SendCard` does not yet mean success. The outcome comes as a `responseEvent`,
    // whose code 0 stands for sent and whose `msg` is shown otherwise.
    events.emit('responseEvent', { code: 0 })
    await vi.waitFor(() => expect(notices.toast).toBe('发送成功'))
    await vi.waitFor(() => expect(offered()).toEqual([]))

    await show(info)
    await tap('糖小帆好友')
    await tap('确定')
    events.emit('responseEvent', { code: 500, msg: '对方不存在' })
    await vi.waitFor(() => expect(notices.toast).toBe('对方不存在'))
  })

  it('stays open when the card could not be sent, and takes no later answer for its own', async () => {
    servers.signIn('patient')
    vi.mocked(SendCard).mockRejectedValue('SignalR  Closed')
    await show(info)
    await tap('糖小帆好友')
    await tap('确定')
    // This success belongs to some other message, since the card has already failed. It must
    // neither be told nor close the sheet.
    events.emit('responseEvent', { code: 0 })
    expect([offered().length, notices.toast]).not.toContain('发送成功')
    expect(offered()).toHaveLength(5)
  })

  it('lets a counselor choose patients or groups, and waits below that screen', async () => {
    servers.signIn('counselor')
    await show(info)
    await tap('糖小帆好友')
    expect(top()).toMatchObject({
      route: 'pages/doctor/patient/doctor-select-patient/doctor-select-patient',
      query: { type: '2' },
    })
    // With no card in the query, `JSON.parse('')` throws and the test fails.
    expect(JSON.parse(top()?.query.cardData ?? '')).toEqual(card)
    await flushPromises()
    // The sheet is out of sight while another screen covers its own, but not closed: after
    // `goBack` the next target can be tapped without another `show`.
    expect(offered()).toEqual([])
    await goBack()
    await flushPromises()
    await tap('糖小帆分组')
    // The groups are fetched before the screen opens and travel in its query as JSON, so the route
    // changes only after the answer.
    await vi.waitFor(() => expect(top()?.route).toBe('pages/doctor/patient/doctor-select-group/doctor-select-group'))
    expect(JSON.parse(top()?.query.group ?? '')).toContainEqual(expect.objectContaining({ Way: '总管理患者' }))
    expect(JSON.parse(top()?.query.cardData ?? '')).toEqual(card)
  })

  it('asks a guest to log in first', async () => {
    await show(info)
    await tap('糖小帆好友')
    await vi.waitFor(() => expect(top()?.route).toBe('pages/login/login/login'))
  })

  it.each([
    ['patient', '糖小帆好友', chatEndpoints.getBindConsultantInfo],
    ['counselor', '糖小帆分组', patientGroupEndpoints.getPatientGroups],
  ] as const)('asks a %s nothing when the server refuses', async (user, target, path) => {
    servers.signIn(user)
    servers.faults.next(path, { code: 500, tips: '服务器忙' })
    await show(info)
    await tap(target)
    await vi.waitFor(() => expect(notices.toast).toBe('服务器忙'))
    // Neither a question nor a new screen follows, and the sheet keeps all its targets: five for a
    // patient, six for a counselor, who also has the groups.
    expect([top()?.route, offered().length]).toEqual([article, user === 'patient' ? 5 : 6])
  })
})

it('writes a post with the picture and text, and copies a link with its host', async () => {
  vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await show({ ...info, href: '/articles?id=1' })
  await tap('复制链接')
  // A link that starts with a slash gets the page's origin in front; the complete one further down
  // is copied unchanged.
  expect(navigator.clipboard.writeText).toHaveBeenCalledWith(`${location.origin}/articles?id=1`)
  // The blank, the Chinese characters and the `&` would break a query that is put together without
  // encoding.
  await show({ ...info, picture: '/tmp/曲线 1.png', content: '空腹&餐后', pageFrom: 'glucose-line' })
  await tap('复制链接')
  expect(navigator.clipboard.writeText).toHaveBeenCalledWith('https://host/')
  expect(notices.toast).toBe('复制成功')
  await tap('朵邻社区')
  expect(top()).toMatchObject({
    route: 'pages/community/community-main/community-add',
    query: { picture: '/tmp/曲线 1.png', content: '空腹&餐后' },
  })
})
