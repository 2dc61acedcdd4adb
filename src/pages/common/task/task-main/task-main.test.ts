/*
 * Drives the task centre through the whole opened app. A test changes what the servers hold or
 * answer, acts by taps and emitted events, then waits for texts, the current route or the servers'
 * own numbers. A screen that is already open keeps its task list until something makes it ask
 * again, so many tests change the server first and emit `updateTask` after that. Faults meant for
 * the first questions of a screen have to be set before it is opened.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { taskEndpoints, type TaskItem } from '@/api/task'
import { yearSignEndpoints } from '@/api/yearSign'
import { events } from '@/common/events'
import { getNew } from '@/common/request'
import { afterLogin } from '@/mixin/afterLogin'
import { isKnownRoute } from '@/platform/routes'
import { piecesOf } from '../../../../../server/shopCoupon/data'
import { pointsOf } from '../../../../../server/shopPoints/data'
import { signIn } from '../../../../../server/sign/data'
import { signInAwardIsReady } from '../../../../../server/yearSign/scenarios'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { wakeAt } from '../../../../../testing/wakeAt'
import { mostPoints } from './taskTexts'

/**
 * Without a leading slash, as `app.screen()` gives it; `open` puts the slash in front.
 */
const route = 'pages/common/task/task-main/task-main'
const open = (as: 'patient' | 'counselor' = 'patient') => openApp(`/${route}`, { as })

const sampleTask: TaskItem = {
  taskId: 1,
  taskName: '示例任务',
  total_reward_description: '',
  total_reward_img: '',
  rule: '',
  go_button_name: '去完成',
  isComplete: false,
  go_page_context_id: 1,
  go_page_path: '',
  rewardUpperLimitContent: null,
}
/**
 * Makes the server answer with one group that holds one task, the sample with the given fields
 * laid over it. This reaches an open screen only with its next question, so callers emit
 * `updateTask` afterwards.
 */
const offer = (task: Partial<TaskItem>) => {
  const tasks = [{ ...sampleTask, ...task }]
  servers.newApi.onGet(taskEndpoints.tasklist, () => [
    { groupId: 1, groupName: '任务', title: '', groupPrizeCategory: 1, tasks },
  ])
}

// Each row has the kind of jump, the address and a text that is found only if the target has
// opened. The relative address starts from the folder of this screen:
// `../task-explain/task-explain` becomes `pages/common/task/task-explain/task-explain`.
it.each<[string, number, string, string]>([
  [
    'a page, by an address relative to this one',
    1,
    '../task-explain/task-explain?groupName=每日任务',
    '奖励会在次日更新',
  ],
  ['a page of the web', 2, 'https://example.com/survey', 'example.com'],
  ['a tab', 4, '/pages/my/my/my', '陈建国'],
])('a task leads to %s', async (_, go_page_context_id, go_page_path, seen) => {
  const app = await open()
  offer({ go_page_context_id, go_page_path })
  events.emit('updateTask', { msg: '' })
  await app.tap('去完成')
  await app.sees(seen)
})

it('a task without a button is reached by its row, and one of an unknown kind leads nowhere', async () => {
  const app = await open()
  offer({ go_button_name: '', go_page_path: '/pages/common/task/task-explain/task-explain' })
  events.emit('updateTask', { msg: '' })
  await app.tap('示例任务')
  await eventually(() => expect(app.screen()).toContain('task-explain'))

  const other = await open()
  // The address is a good one, so it is the kind 3 alone that keeps `useTaskJump` from opening
  // anything.
  offer({ go_page_context_id: 3, go_page_path: '/pages/common/task/task-explain/task-explain' })
  events.emit('updateTask', { msg: '' })
  await other.tap('去完成')
  expect(other.screen()).toBe(route)
})

// Opening the app logs the role in, and the list is then asked for directly, not read from the
// screen. Web addresses are left out. Comparing with an empty list makes a failure print the tasks
// whose pages are unknown.
it.each(['patient', 'counselor'] as const)('every task of a %s leads to a page of the app', async (as) => {
  await open(as)
  const tasks = (await getNew(taskEndpoints.tasklist, { version: '' })).flatMap((group) => group.tasks)
  expect(tasks.filter(({ go_page_path: path }) => !path.startsWith('http') && !isKnownRoute(path))).toEqual([])
})

it('tells of a task that was done elsewhere, and shows it and the points as they are now', async () => {
  const app = await open()
  await app.sees('去阅读')
  const user = servers.world.users.sample('patient')
  const before = pointsOf(user)
  // This changes the server only. The screen learns of it through the event below, which loads the
  // tasks and the points again and asks what was completed.
  await fetch(`/local/task/read?reader=${user.id}`, { method: 'POST' })
  events.emit('updateTask', { msg: '页面更新' })
  await app.sees('获得禾点5')
  await app.tap('关闭')
  await app.sees(`${before + 5} 可以抵扣`)
  await eventually(() => expect(app.text()).not.toContain('去阅读'))
})

it('shows the balance while what was done is still awaited', async () => {
  // Set before the app opens, because the question goes out as soon as the screen is shown. The
  // balance is loaded by a question of its own and must not wait for this one.
  servers.faults.next(taskEndpoints.getTaskCompleteRemind, { delayMs: 60_000 })
  const app = await open()
  await app.sees('可以抵扣金额')
})

it('shows the day and the points of a sign-in on another phone', async () => {
  const user = servers.world.users.sample('newUser')
  const app = await openApp(`/${route}`, { as: 'newUser' })
  await app.sees(`${pointsOf(user)} 可以抵扣`)
  await app.sees('0/30')
  // Signs in on the server behind the screen's back, so the button is still offered. The tap then
  // finds the day signed, and `isSigned` turning from false to true loads points and week again.
  // `pointsOf` is therefore read anew below.
  signIn(user)
  await app.tap('立即签到+10禾点')
  await app.sees('今日已签到')
  await app.sees(`${pointsOf(user)} 可以抵扣`)
  await app.sees('1/30')
  await eventually(() => expect(document.querySelectorAll('[aria-label=已签到]')).toHaveLength(1))
})

it("offers the next day's tasks when it comes", async () => {
  const app = await open()
  const { id } = servers.world.users.sample('patient')
  await fetch(`/local/task/read?reader=${id}`, { method: 'POST' })
  events.emit('updateTask', { msg: '' })
  await app.tap('关闭')
  // The task has to be gone first; otherwise its text at the end would prove nothing about the new
  // day.
  await eventually(() => expect(app.text()).not.toContain('去阅读'))
  wakeAt('2024-03-06T07:00:00+08:00')
  await app.sees('去阅读')
})

it('shows everything to who logs in on the way in, and again to whose login has ended', async () => {
  const app = await openApp(`/${route}`)
  // Used for both logins. The server knows the patient before `afterLogin` runs, and the last tap
  // leaves the login screen for the one that lies below it.
  const logIn = async () => {
    await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
    servers.signIn('patient')
    await afterLogin('LoginSuccess')
    await app.tap('返回')
  }
  const seesAll = async () => {
    for (const text of ['可以抵扣金额', '签到达人赢好礼', '去阅读']) await app.sees(text)
  }
  await logIn()
  await seesAll()
  events.emit('loginEnded', {})
  await logIn()
  await seesAll()
})

/**
 * Sends the load event by hand instead of waiting for a real picture. As long as the element is
 * missing the expression is undefined, so `eventually` tries again.
 */
const awardPictureComes = () =>
  eventually(() => expect(document.querySelector('.advert-awaited')?.dispatchEvent(new Event('load'))).toBe(true))

it('gives the award once, however often the user has to ask for it', async () => {
  signInAwardIsReady(servers)
  const app = await open()
  const coupons = () => piecesOf(servers.world.users.sample('patient')).length
  const before = coupons()

  servers.faults.next(yearSignEndpoints.getAward, { code: 500, tips: '系统繁忙' })
  await app.tap('领取奖励')
  await eventually(() => expect(app.toasts).toContain('系统繁忙'))
  // This second request is carried out although its answer is lost. With the refused one before it
  // that makes two requests and one more coupon, and the screen must come to show the award as
  // taken without a third.
  servers.faults.next(yearSignEndpoints.getAward, { answerLost: true })
  await app.tap('领取奖励')
  await app.sees('已领取')
  await awardPictureComes()
  // Lets a dialog that is about to open do so, before the next line states that none is open.
  await flushPromises()
  expect(document.querySelector('dialog[open]')).toBeNull()
  expect(coupons()).toBe(before + 1)
  expect(servers.sentTo(yearSignEndpoints.getAward)).toHaveLength(2)
})

// The dialogs come one after another: the award's has to be closed, then the one after the
// sign-in, before the sale is seen.
it('gives way to the flash sale once the award is taken', async () => {
  signInAwardIsReady(servers)
  const app = await open()
  await awardPictureComes()
  await app.tap('关闭')
  await app.sees('已领取')
  await app.tap('立即签到+10禾点')
  await app.tap('关闭')
  await app.sees('立即抢购')
})

// The first text splits at the full-width colon into `禾点可抵` and `20元`, and the second piece is
// used. The other text has no colon, so nothing follows the label.
it.each([
  ['禾点可抵：20元', '最多抵扣：20元'],
  ['限时特惠', '最多抵扣：'],
])('writes "%s" as "%s"', (text, written) => {
  expect(mostPoints(text)).toBe(written)
})
