/*
 * Runs the user's own tab inside the whole app against simulated servers, for guests, patients and
 * counselors. A test usually prepares answers or faults, opens the tab under a sample account,
 * then taps or emits the app's events and waits for the page to follow. `counts` reads the
 * counters as short texts and `opened` reads the top screen with its query, so that both can be
 * compared as plain values. Texts that must be absent are checked after something else has
 * appeared, since a page that is still empty would pass.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { watch } from 'vue'
import { createReading, readingsOf } from '../../../../server/glucose/data'
import { shopOf } from '../../../../server/product/catalogue'
import { teamChoiceOf } from '../../../../server/team/data'
import type { SampleAccountName } from '../../../../server/world/sampleAccounts'
import { eventually, openApp, servers } from '../../../../testing/app'
import { wakeAt } from '../../../../testing/wakeAt'
import { accountEndpoints } from '@/api/account'
import { bpDeviceEndpoints } from '@/api/bpDevice'
import { consultantEndpoints } from '@/api/consultant'
import { glucoseEndpoints } from '@/api/glucose'
import { limitPromotionEndpoints } from '@/api/limitPromotion'
import { medal } from '@/api/medal'
import { membershipEndpoints } from '@/api/membership'
import { type IconState, myCountEndpoints } from '@/api/myCounts'
import { noTeam, teamEndpoints } from '@/api/team'
import { appEndpoints } from '@/common/appEndpoints'
import { getChannelIsHuawei } from '@/common/channel'
import type { ChatMessage } from '@/common/chatTypes'
import { events } from '@/common/events'
import { loginOut } from '@/common/loginUtil'
import { setToken } from '@/common/storage'
import { notices, showLoading } from '@/platform/dialogs'
import { goBack, openPage, pageStack, tabMarks } from '@/platform/navigation'
import { pause } from '@/platform/pause'

// With `spy` the module's real functions keep running until a test overrides one.
vi.mock('@/common/channel', { spy: true })

afterEach(() => {
  vi.mocked(getChannelIsHuawei).mockReset()
  // The badges belong to a module and outlive a test, so the one on the message tab is removed by
  // hand.
  delete tabMarks.badges[2]
})

const openTab = (as?: SampleAccountName) => openApp('/pages/my/my/my', as && { as })

/** The cells of the counts: "4* 未读血糖", with a star for the red dot. */
const counts = () =>
  [...document.querySelectorAll('[aria-label=我的数据] button')].map(
    (cell) =>
      `${cell.querySelector('strong')?.textContent}${cell.querySelector('[aria-label=有新内容]') ? '*' : ''} ${cell.querySelector('span')?.textContent}`,
  )

// Each row gives the account, the texts that must appear, those that must not, and the full list
// of counters in order. No account means a guest.
it.each<[SampleAccountName | undefined, string[], string[], string[]]>([
  [
    'patient',
    [
      '陈建国',
      '2型糖尿病',
      '即将过期：50',
      '沃岚PLUS会员',
      '沃岚血糖仪 947',
      'ZQ947100000',
      '我的专属咨询师 林佳慧 广州市榕江医院',
    ],
    ['未登录', '我的团队', '绑定血糖仪'],
    ['4* 未读血糖', '2* 未读留言', '3* 我的订单', '3 优惠券', '1* 我的拼团'],
  ],
  [
    'newUser',
    ['糖友0001', '绑定血糖仪', '添加专属咨询师', '沃岚PLUS会员'],
    ['即将过期'],
    ['0 未读血糖', '0 未读留言', '0 我的订单', '2 优惠券', '0 我的拼团'],
  ],
  [
    'counselor',
    ['林佳慧', '认证咨询师', '我的团队 榕江控糖团队', '让您的患者更好找到您'],
    ['血糖仪', '我的专属咨询师', '沃岚PLUS会员'],
    [expect.stringMatching(/^\d{3}\* 工作量$/), '3* 未读留言', '3* 我的订单', '6 优惠券'],
  ],
  [
    'counselorUnderReview',
    ['周文涛', '资料审核中', '我的团队'],
    ['工作量', '沃岚PLUS会员'],
    ['0 未读留言', '0 我的订单', '0 优惠券'],
  ],
  [
    undefined,
    ['未登录', '绑定血糖仪', '添加专属咨询师', '点我签到', '粉丝(0)'],
    ['禾点：'],
    ['0 未读血糖', '0 未读留言', '0 我的订单', '0 优惠券', '0 我的拼团'],
  ],
])('shows %s what the servers know', async (account, there, absent, cells) => {
  const app = await openTab(account)
  await eventually(() => expect(counts()).toEqual(cells))
  for (const text of there) await app.sees(text)
  // Checked last: by now the counters and the expected texts are there, so a missing text is not
  // just late.
  for (const text of absent) expect(app.text()).not.toContain(text)
})

it('asks nothing but the flash sale for a guest, and never for what the other role has', async () => {
  const app = await openTab()
  await app.sees('￥39.90 ¥68.00')
  // A set ignores repeated requests, and requests of the `main` family are left out of the
  // comparison.
  expect(new Set(servers.requests.filter(({ family }) => family !== 'main').map(({ path }) => path))).toEqual(
    new Set([limitPromotionEndpoints.GetLimitPro.path]),
  )
  // Logs in without the login screen: the token is stored directly and the event makes the tab
  // load again.
  setToken(servers.issueToken(servers.world.users.sample('counselor')))
  events.emit('refreshMyPage', {})
  await app.sees('榕江控糖团队')
  // Covers the guest's time as well as the counselor's, because the request log runs from the
  // start of the test.
  expect(
    [
      accountEndpoints.getUserInfo,
      consultantEndpoints.getConsultantInfo,
      bpDeviceEndpoints.getUserBPDeviceInfo,
    ].flatMap(servers.sentTo),
  ).toEqual([])
})

const unreadChats = (count: number): IconState[] => [{ id: 2, key: 'notreadchat', count, remind: count > 0 }]

it('keeps the badge of the message tab and counts what comes in meanwhile', async () => {
  // The handler below reads this variable at each request, so assigning a new list changes the
  // next answer.
  let states = unreadChats(3)
  servers.newApi.onGet(myCountEndpoints.getIconState, () => states)
  await openTab('counselor')
  await eventually(() => expect([counts()[0], tabMarks.badges[2]]).toEqual(['3* 未读留言', '3']))

  // A message adds one to the cell without a new count from the server: 3 + 1 = 4. The badge stays
  // at 3.
  events.emit('receiveEvent', {} as ChatMessage)
  await eventually(() => expect([counts()[0], tabMarks.badges[2]]).toEqual(['4* 未读留言', '3']))
  vi.setSystemTime(Date.now() + 1_000)
  events.emit('EVENT_WORKLOAD_CHANGE', {}) // one of them has been read on another phone
  // The server's 3 replaces the sum; the message counted in between is not added a second time.
  await eventually(() => expect([counts()[0], tabMarks.badges[2]]).toEqual(['3* 未读留言', '3']))

  vi.setSystemTime(Date.now() + 1_000)
  // No unread chats clear both the red dot and the badge. The workload cell stays hidden by `show:
  // false`, and the key `unknown` matches no cell, so three of the counselor's four cells remain.
  states = [
    ...unreadChats(0),
    { id: 1, key: 'workloadCount', count: 9, remind: false, show: false },
    { id: 5, key: 'unknown', count: 1, remind: true },
  ]
  events.emit('EVENT_WORKLOAD_CHANGE', {})
  await eventually(() => expect([counts()[0], tabMarks.badges[2]]).toEqual(['0 未读留言', undefined]))
  expect(counts()).toHaveLength(3)
})

it('leaves what was shown when a reload fails, and nothing of the user after the logout', async () => {
  const names: string[] = []
  const off = events.on('EVENT_USER_INFO_CHANGE', ({ name }) => names.push(name))
  const app = await openTab('patient')
  await app.sees('沃岚血糖仪 947')
  await app.sees('林佳慧')
  await eventually(() => expect(counts()[0]).toBe('4* 未读血糖'))
  // Kept for comparison: a failed reload must leave each number and red dot as it was.
  const before = counts()

  servers.faults.next('/', { status: 500, times: Infinity })
  events.emit('refreshMyPage', {})
  await app.sees('网络连接不稳定，请检查您的网络设置')
  expect([app.text().includes('沃岚血糖仪 947'), app.text().includes('林佳慧'), counts()]).toEqual([true, true, before])

  servers.faults.clear()
  servers.faults.next(accountEndpoints.getUserInfo, { delayMs: 100 })
  events.emit('refreshMyPage', {})
  // The third request follows the first load and the failed reload. Waiting for it makes sure that
  // the logout happens while the answer is still on its way.
  await eventually(() => expect(servers.sentTo(accountEndpoints.getUserInfo)).toHaveLength(3))
  loginOut()
  await app.sees('未登录')
  // Longer than the 100 ms delay, so the answer arrives after the logout and has its chance to do
  // harm.
  await pause(150) // the late answer
  off()
  expect(app.text()).not.toMatch(/陈建国|947|林佳慧|即将过期/)
  // One name from the first load and then an empty one: neither the failed reload nor the late
  // answer announces another.
  expect([counts()[0], names]).toEqual(['0 未读血糖', ['陈建国', '']])
})

it('knows who left a login before its last step, and is logged in all the same', async () => {
  const app = await openTab()
  await app.sees('未登录')
  await openPage('/pages/my/setting/about-us/about-us')
  // The token changes while another page covers the tab, and no login event is emitted. Only the
  // return can tell the tab about the user.
  setToken(servers.issueToken(servers.world.users.sample('patientWithoutPhone')))
  await goBack()
  await eventually(() => expect(app.text()).not.toContain('未登录'))
  await app.sees('禾点：')
})

it('turns into the tab of a counselor with the token that says so', async () => {
  servers.faults.next(appEndpoints.RefreshToken, { delayMs: 500 }) // by then the user's role below has changed
  const app = await openTab('newUser')
  const { review } = servers.world.users.sample('counselorUnderReview')
  // Changes the very user object the servers hold, so the account opened as a patient is a
  // counselor by the time the delayed token is issued.
  Object.assign(servers.world.users.sample('newUser'), { role: '1', review })
  await app.sees('我的团队')
  expect(app.text()).not.toContain('绑定血糖仪')
})

it('calls a user without a name by the phone number', async () => {
  // This answer has no phone number either, so the masked number on the page has to come from
  // another source.
  servers.faults.next(accountEndpoints.getUserInfo, { body: '{"code":200,"data":{"name":null,"integral":5}}' })
  const app = await openTab('patient')
  await app.sees('138****0002')
})

it('shows the loading indicator only to who looks at the tab', async () => {
  const shown: (string | undefined)[] = []
  // Records each change at once. With Vue's default timing, changes within the same tick would be
  // merged and a brief indicator could be missed.
  const stop = watch(
    () => notices.loading,
    (text) => shown.push(text),
    { flush: 'sync' },
  )
  const app = await openTab('patient')
  await app.sees('陈建国')
  // Exactly one appearance and one end, although the first load sends several requests.
  await eventually(() => expect(shown).toEqual(['加载中', undefined]))

  openPage('/pages/my/setting/about-us/about-us')
  await eventually(() => expect(pageStack()).toHaveLength(2))
  let saved = () => {}
  // Another page's indicator, held open by a promise that the test resolves itself.
  const saving = showLoading('保存中', new Promise<void>((resolve) => (saved = resolve)))
  events.emit('refreshMyPage', {})
  // The second request proves that the covered tab is really reloading; otherwise the check below
  // would show nothing.
  await eventually(() => expect(servers.sentTo(medal.getYearMedal)).toHaveLength(2))
  await pause(50)
  stop()
  // The last recorded change is still the other page's text, so the reload neither replaced nor
  // ended that indicator.
  expect([notices.loading, shown.at(-1)]).toEqual(['保存中', '保存中'])
  saved()
  // Lets the indicator end before the next test, which shares the same notices.
  await saving
})

it('offers another try where the first load has failed, and guesses nothing', async () => {
  // Both records fail, so the page knows neither the user's meter nor the counters of one server.
  for (const record of [accountEndpoints.getUserInfo, myCountEndpoints.getIconState])
    servers.faults.next(record, { offline: true })
  const app = await openTab('patient')
  await app.sees('加载失败 重试')
  // Without the user record it is unknown whether a meter is bound, so binding one is not offered.
  // The cell shows dashes rather than 0, because `isCounted` stays false while one of the two
  // lists is missing and the other has no such key.
  expect([app.text().includes('绑定血糖仪'), counts()[0]]).toEqual([false, '-- 未读血糖'])
  await app.tap('加载失败，点击重试')
  await app.sees('陈建国')
  await app.sees('沃岚血糖仪 947')
})

it('tries again when it is seen again after a load has failed', async () => {
  servers.faults.next(accountEndpoints.getUserInfo, { status: 500 })
  const app = await openTab('patient')
  await app.sees('加载失败')
  await openPage('/pages/my/setting/about-us/about-us')
  // Coming back is enough to load again: no button is tapped and no event emitted.
  goBack()
  await app.sees('陈建国')
})

it('follows the team and the membership when they change elsewhere', async () => {
  // Both handlers below read these variables at each request. Null stands for no team and no
  // membership at first.
  let [team, membership] = [null as typeof noTeam | null, null as { IsExpired: boolean } | null]
  servers.newApi.onGet(teamEndpoints.getUserTeam, () => team)
  servers.newApi.onGet(membershipEndpoints.getUserPlusMembership, () => membership as never)
  const app = await openTab('counselor')
  // Waiting for this request makes sure the membership has been dealt with before its absence is
  // checked.
  await eventually(() => expect(servers.sentTo(membershipEndpoints.canOpenActivity)).toHaveLength(1))
  expect(app.text()).not.toContain('沃岚PLUS会员')

  team = { ...noTeam, teamId: 7, teamName: '新团队' }
  membership = { IsExpired: true }
  events.emit('GROUPINFO_UPDATE', {})
  events.emit('OPEN_QUORVELPLUS_SUCCESS', {})
  await app.sees('新团队')
  await app.sees('沃岚PLUS会员(已过期)')
  // Still one request: with a membership there, even an expired one, the tab does not ask this
  // question again.
  expect(servers.sentTo(membershipEndpoints.canOpenActivity)).toHaveLength(1)
})

it('leaves counselor and community out of installations from one store', async () => {
  // Overrides the spied function for this test alone; `afterEach` resets it.
  vi.mocked(getChannelIsHuawei).mockResolvedValue(true)
  const app = await openTab('patient')
  await app.sees('沃岚血糖仪 947')
  expect(app.text()).not.toMatch(/专属咨询师 林佳慧|粉丝/)
})

/** The screen that stands on the tab, with its query. */
const opened = () => {
  // The last part of the route names the screen: `/pages/shop/order/order` becomes `order`. An
  // empty stack gives undefined instead of an error.
  const { route, query } = pageStack().at(-1) ?? {}
  return [route?.split('/').at(-1), { ...query }]
}

// Queries travel as text, so the number 6 is expected as '6' and true as 'true'. The new user has
// no consultant and is therefore led from the chats to the choice of one.
it.each<[SampleAccountName, string, string, object]>([
  ['patient', '未读血糖', 'glucose-detail', {}],
  ['patient', '未读留言', 'notify-index', {}],
  ['patient', '我的拼团', 'order', { orderType: '6' }],
  [
    'patient',
    'ZQ947100000',
    'unbind-device',
    { number: 'ZQ947100000', name: '沃岚血糖仪 947', type: '947', img: expect.any(String) },
  ],
  ['patient', '林佳慧', 'doctor-info', { id: '1020001', docBbsid: '20001' }],
  ['patient', '详情', 'integral', { count: expect.any(String) }],
  ['newUser', '未读留言', 'patient-select-consultant', {}],
  ['counselor', '工作量', 'workload-main', { withdrawType: 'personalWithdraw', isGroupAdmin: 'true', teamId: '501' }],
  ['counselor', '未读留言', 'notify-index', {}],
  ['counselor', '榕江控糖团队', 'doctor-group-info', { teamId: '501' }],
  ['counselorUnderReview', '我的团队', 'doctor-group-apply', {}],
  ['counselor', '团队信息', 'doctor-group-info', { teamId: '501' }],
  ['counselor', '危机提醒', 'doctor-patient-critical', {}],
  ['counselor', '患教投稿', 'submit-tips', {}],
  ['patient', '个人信息', 'patient-base-info', {}],
  ['patient', '测血糖时段', 'user-glucose-time', {}],
  ['patient', '消息设置', 'notice-setting', {}],
  ['patient', '收藏', 'community-collection', {}],
])('leads %s from "%s" to %s', async (account, name, screen, query) => {
  const app = await openTab(account)
  // A guest does not see this text, so the tap comes only after the user's data is there.
  await app.sees('禾点：')
  await app.tap(name)
  // Has to wait, because taps that go through `withLogin` act 300 ms later.
  await eventually(() => expect(opened()).toEqual([screen, query]))
})

it('offers nothing at the prices of a flash sale that has ended meanwhile', async () => {
  const app = await openTab('patient')
  await app.sees('限时抢购')
  // Emptied in place, so the servers have no sale left while the page still shows the old one. No
  // event tells the tab.
  shopOf(servers.world).flashSales.length = 0
  wakeAt('2024-03-05T20:00:00')
  await eventually(() => expect(app.text()).not.toContain('限时抢购'))
})

it('counts no reading as unread that was seen elsewhere', async () => {
  const app = await openTab('patient')
  await eventually(() => expect(counts()[0]).toBe('4* 未读血糖'))
  // Opened directly and not by the cell, so the tab has not reported the counter as read itself.
  await openPage('/pages/glucose/glucose-detail/glucose-detail')
  // The readings count as seen only once their list has been asked for; going back earlier could
  // still find 4.
  await eventually(() => expect(servers.sentTo(glucoseEndpoints.BloodsugarList)).not.toEqual([]))
  await app.tap('返回')
  await eventually(() => expect(counts()[0]).toBe('0 未读血糖'))
})

it('counts a reading that comes from a meter meanwhile', async () => {
  const patient = servers.world.users.sample('patient')
  await openTab('patient')
  await eventually(() => expect(counts()[0]).toBe('4* 未读血糖'))
  const time = '2024-03-05 09:58:00'
  // Goes to the front of the list, as the newest reading. The count rises from 4 to 5 after the
  // event.
  readingsOf(patient).unshift(createReading({ id: 1, patient, value: 6.9, period: '早餐后', time }))
  events.emit('readingsCame', {})
  await eventually(() => expect(counts()[0]).toBe('5* 未读血糖'))
})

it('leads a patient who has chosen a team to the team', async () => {
  // Set before the tab opens, so that the first consultant record already asks for the team to be
  // shown.
  teamChoiceOf(servers.world.users.sample('patient')).isTeam = true
  const app = await openTab('patient')
  await app.tap('榕江控糖团队')
  await eventually(() => expect(opened()).toEqual(['team-info', { id: '501' }]))
})

it('understands what servers write as texts', async () => {
  const answer = (data: unknown) => ({ body: JSON.stringify({ code: '200', data }) })
  // In JavaScript the text 'false' is truthy. Taken as it is, it would put a red dot on the cell.
  const icon = { id: '3', key: 'notreadsugar', count: '0', remind: 'false' }
  servers.faults.next(myCountEndpoints.getIconState, answer([icon, { ...icon, key: 'notreadchat', show: 'False' }]))
  const card = { id: '12', doc_name: '林佳慧', show_team: 'False', teamid: '0', team_name: '', bbsId: '0' }
  servers.faults.next(consultantEndpoints.getConsultantInfo, answer(card))
  await openTab('patient')
  // The text 'False' in `show` hides the chats, so the orders move up to second place. Their 3
  // comes from the shop's counts, as this list has no such key.
  await eventually(() => expect(counts().slice(0, 2)).toEqual(['0 未读血糖', '3* 我的订单']))
  const counselor = document.querySelector('.care-card')?.textContent
  expect([counselor?.includes('林佳慧'), counselor?.includes('团队')]).toEqual([true, false])
})

it('tells a patient without a meter, who has then seen the unread readings', async () => {
  servers.newApi.onGet(myCountEndpoints.getIconState, () => [{ id: 3, key: 'notreadsugar', count: 1, remind: true }])
  const app = await openTab('newUser')
  await eventually(() => expect(counts()[0]).toBe('1* 未读血糖'))
  await app.tap('未读血糖')
  await app.sees('未绑定血糖仪')
  // The counter with id 3 is reported as read even though the missing meter keeps the user on the
  // tab.
  expect([servers.sentTo(myCountEndpoints.setIconState), opened()[0]]).toEqual([[{ id: 3 }], 'my'])
})

it.each(['绑定血糖仪', '添加专属咨询师'])(
  'leads a counselor who logs in after "%s" to nothing of a patient',
  async (name) => {
    const app = await openTab()
    await app.tap(name)
    await eventually(() => expect(opened()[0]).toBe('login'))
    servers.signIn('counselor')
    // Plays the part of the login screen, which emits this event when it unloads after a login.
    events.emit('LoginSuccess', {})
    events.emit('refreshMyPage', {})
    await goBack()
    await app.sees('榕江控糖团队')
    await pause(700) // longer than a guarded tap waits after a login
    expect(opened()[0]).toBe('my')
  },
)

it.each([
  ['绑定血压计', bpDeviceEndpoints.getUserBPDeviceInfo, 'patient-bloodpressure-device', { IMEI: '868120045512347' }],
  ['添加专属咨询师', consultantEndpoints.getConsultantInfo, 'doctor-info', { id: '1020001', docBbsid: '20001' }],
])('leads a patient who logs in after "%s" to what is there already', async (name, record, screen, query) => {
  const app = await openTab()
  await app.tap('血压计')
  await app.tap(name)
  // The tap acts after 300 ms but the record takes 1,000, so the action has to wait for it. Acting
  // on the missing record would lead to binding or choosing anew.
  servers.faults.next(record, { delayMs: 1_000 })
  servers.signIn('patient')
  events.emit('LoginSuccess', {})
  events.emit('refreshMyPage', {})
  await goBack()
  await eventually(() => expect(opened()).toEqual([screen, query]))
})

it('lets a guest apply as a counselor at once, and leads by the place of the tap after the login', async () => {
  const app = await openTab()
  await app.tap('成为咨询师')
  await eventually(() => expect(opened()[0]).toBe('login-regist-counselor'))
  await goBack()
  // The second shortcut of a patient. After the login the second place holds the counselor's team
  // information, and that is what opens.
  await app.tap('家人共管')
  await eventually(() => expect(opened()[0]).toBe('login'))
  servers.signIn('counselor')
  events.emit('LoginSuccess', {})
  events.emit('refreshMyPage', {})
  await goBack()
  await eventually(() => expect(opened()[0]).toBe('doctor-group-info'))
})

it('keeps the settings and the logout within reach whatever the servers answer for a list', async () => {
  // Each of these normally answers with a list; an object in its place has no array methods and
  // would break code that maps over it.
  const odd = [myCountEndpoints.getIconState, myCountEndpoints.getCommunityCount, medal.getYearMedal]
  for (const endpoint of odd) servers.faults.next(endpoint, { body: '{"code":200,"data":{"0":"odd"}}', times: 9 })
  servers.faults.next(myCountEndpoints.CountOrderAll, { body: '{"Status":0,"Result":{"0":"odd"}}', times: 9 })
  const app = await openTab('patient')
  await app.sees('陈建国')
  await app.tap('设置')
  await app.sees('退出登录')
})
