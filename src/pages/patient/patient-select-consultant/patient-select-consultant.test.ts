/*
 * Tests the page on which a patient chooses a counselor, opened by `checkBindDoctor` on top of
 * another page. The tests follow both ends: the caller's `success` or `fail` with the events that
 * are heard, and the questions sent for the list. Location is off unless a test turns it on, so
 * that no place found by the phone changes the list unexpectedly.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hear } from '../../../../testing/heard'
import { glucoseEndpoints } from '@/api/glucose'
import { checkBindDoctor } from '@/common/loginUtil'
import { isBindDoctor } from '@/common/storage'
import { checkLocationPermission } from '@/nativeplugins/permissionAndroidPlugin'
import { currentPlace } from '@/platform/location'

// With `spy` the modules keep their real behaviour until a test gives a function another one.
vi.mock('@/platform/location', { spy: true })
vi.mock('@/nativeplugins/permissionAndroidPlugin', { spy: true })

const callerRoute = 'pages/my/setting/about-us/about-us'
const heard = hear('BindDoctorSuccess', 'BindDoctorCancel', 'refreshMyPage')

beforeEach(() => {
  // The replaced function does not call `success`, so the page does not start to look for the
  // phone's place.
  vi.mocked(checkLocationPermission).mockReturnValue(undefined)
})
afterEach(() => {
  vi.mocked(checkLocationPermission).mockReset()
  vi.mocked(currentPlace).mockReset()
})

async function askForCounselor() {
  const app = await openApp(`/${callerRoute}`, { as: 'newUser' })
  const caller = { success: vi.fn(), fail: vi.fn() }
  // Opens the choice the way a guarded action does; seeing a counselor's name then means that the
  // list has loaded.
  checkBindDoctor(caller)
  await app.sees('林佳慧')
  return { app, caller }
}

async function search(app: Awaited<ReturnType<typeof openApp>>, text: string) {
  await app.type('搜索咨询师', text)
  document.querySelector<HTMLElement>('.search-field button')?.click()
}

const questions = () => servers.sentTo(glucoseEndpoints.getConsultants)

// The second row is a team: choosing it still binds a single counselor, the same one as in the
// first row.
it.each(['林佳慧', '榕江控糖团队'])('binds %s, and the action that asked goes on', async (name) => {
  const { app, caller } = await askForCounselor()
  await app.tap(name)
  await app.sees(`确定选择 ${name} 吗?`)
  await app.tap('确定')
  await eventually(() => expect(caller.success).toHaveBeenCalledOnce())
  const { users } = servers.world
  expect([isBindDoctor(), users.counselorOf(users.sample('newUser'))?.name, app.screen(), heard]).toEqual([
    true,
    '林佳慧',
    callerRoute,
    ['BindDoctorSuccess', 'refreshMyPage'],
  ])
})

it('stays open after a refusal, and leaving it binds nobody', async () => {
  const { app, caller } = await askForCounselor()
  servers.faults.next(glucoseEndpoints.UnionConsultantByUser, { code: 500, tips: '该咨询师暂时不能选择' })
  await app.tap('林佳慧')
  await app.tap('确定')
  await app.sees('该咨询师暂时不能选择')
  await app.tap('返回')
  // The refusal alone must not call `fail`; that happens once, when the user leaves.
  expect([isBindDoctor(), heard, caller.fail.mock.calls.length]).toEqual([false, ['BindDoctorCancel'], 1])
})

it('has bound a counselor also where the answer lacks the token', async () => {
  const { app, caller } = await askForCounselor()
  const { users } = servers.world
  // The binding is put into the world by hand, as the answer below is a fixed text with neither
  // data nor token.
  users.sample('newUser').counselorId = users.sample('counselor').id
  servers.faults.next(glucoseEndpoints.UnionConsultantByUser, { body: '{"code":200,"data":null}' })
  await app.tap('林佳慧')
  await app.tap('确定')
  await app.sees('绑定成功')
  await eventually(() => expect([caller.success.mock.calls.length, isBindDoctor()]).toEqual([1, true]))
})

it('finds out whom a patient has chosen who leaves after a lost answer', async () => {
  const { app } = await askForCounselor()
  // The server has bound the counselor, but the app learns only of a network failure.
  servers.faults.next(glucoseEndpoints.UnionConsultantByUser, { answerLost: true })
  await app.tap('林佳慧')
  await app.tap('确定')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  await app.tap('返回')
  // Leaving first counts as a cancel; the binding is discovered afterwards and announced by
  // `refreshMyPage`.
  await eventually(() => expect([isBindDoctor(), heard]).toEqual([true, ['BindDoctorCancel', 'refreshMyPage']]))
})

it('looks in a chosen hospital, and everywhere for a name', async () => {
  const { app } = await askForCounselor()
  // Typed but not submitted: choosing a hospital must empty the field without ever searching for
  // this name.
  await app.type('搜索咨询师', '沈清和')
  await app.tap('所在地区：请选择')
  for (const place of ['广东省', '深圳市', '深圳市海桐医院']) await app.tap(place)
  await app.sees('所在地区：广东省-深圳市-深圳市海桐医院')
  expect(document.querySelector<HTMLInputElement>('.search-field input')?.value).toBe('')
  await eventually(() => expect(app.text()).not.toContain('林佳慧'))
  await search(app, '林佳慧')
  await app.sees('林佳慧')
  await app.sees('所在地区：请选择')
  // The first question is the one from opening the page. Just two follow, so emptying the field
  // caused none of its own, and the search for a name has dropped hospital 12.
  expect(questions().slice(1)).toMatchObject([
    { hosid: '12', search: '', province: '' },
    { hosid: '0', search: '林佳慧', province: '' },
  ])
})

it('says where a city has no counselor, and chooses nothing there', async () => {
  const { app } = await askForCounselor()
  await app.tap('所在地区：请选择')
  for (const place of ['河北省', '唐山市']) await app.tap(place)
  await app.sees('该地区暂时没有咨询师')
  // Going back to the province level and taking another province must remove the city chosen under
  // the old one.
  await app.tap('河北省')
  await app.tap('山西省')
  expect(app.text()).not.toContain('唐山市')
})

it.each([
  ['shows those nearby first', '四川省', false],
  ['does not take the place of what the user has asked for', '', true],
])('%s', async (_, province, isAsked) => {
  // Lets the test decide when the place is found; the promise below stays pending until `locate`
  // is called.
  let locate = (): void => {}
  vi.mocked(checkLocationPermission).mockImplementation(({ success } = {}) => success?.())
  vi.mocked(currentPlace).mockReturnValue(
    new Promise((resolve) => {
      locate = () => resolve({ latitude: 30, longitude: 104, province: '四川省', city: '成都市' })
    }),
  )
  const { app } = await askForCounselor()
  if (isAsked) {
    await search(app, '林')
    // Waits for the search's question after the one from opening, so that the place surely arrives
    // later than the user's wish.
    await eventually(() => expect(questions()).toHaveLength(2))
  }
  locate()
  await app.sees(`所在地区：${province || '请选择'}`)
  // In the second row the last question must still have an empty province: the late place was
  // ignored.
  expect(questions().at(-1)).toMatchObject({ province })
})
