/*
 * Drives the page on which a counselor sets the limits for critical blood sugar and the quiet
 * hours. Each test acts as a user would, then compares the toasts, the requests sent and the data
 * held by the test server. A fault is queued just before the step that is to meet it, because it
 * applies to the next request to its endpoint.
 */
import { expect, it } from 'vitest'
import { criticalValuesOf, quietHoursOf } from '../../../../../server/noticeSetting/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { noticeSettingEndpoints } from '@/api/noticeSetting'

const page = '/pages/doctor/critical/doctor-patient-critical/doctor-patient-critical'
const { GetPatientSugarCrisis, PostPatientSugarCrisis, PostNotDisturb, DeleteNotDisturb } = noticeSettingEndpoints
const counselor = () => servers.world.users.sample('counselor')
const times = () => quietHoursOf(counselor()).map(({ StartTime, EndTime }) => `${StartTime}-${EndTime}`)

// Equal limits are refused as well, as the first row shows with 10 and 10. In the second, 0.9 lies
// below the range although 16.7 lies within it.
it.each([
  ['10', '10', '低血糖危机值不能大于高血糖危机值'],
  ['16.7', '0.9', '请输入1~32之间的数字'],
  ['', '3.9', '请输入血糖值'],
])('refuses %s above and %s below', async (high, low, fault) => {
  const app = await openApp(page, { as: 'counselor' })
  await app.type('血糖值高于', high)
  await app.type('血糖值低于', low)
  await app.tap('保存')
  await app.sees(fault)
  expect(servers.sentTo(PostPatientSugarCrisis)).toEqual([])
})

it('saves the limits as numbers', async () => {
  const app = await openApp(page, { as: 'counselor' })
  // The full-width stop of a Chinese keyboard has to be read as a decimal point: "10。5" becomes
  // 10.5.
  await app.type('血糖值高于', '10。5')
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toEqual(['保存成功']))
  // The low limit was not typed. The 3.9 is the one the page had loaded, and it goes along as a
  // number, while the counselor's number goes as a string.
  expect(servers.sentTo(PostPatientSugarCrisis)).toEqual([
    { ysbh: String(counselor().userNumber), SugarHigh: 10.5, SugarLow: 3.9 },
  ])
  expect(criticalValuesOf(counselor())).toEqual({ sugarHigh: 10.5, sugarLow: 3.9 })
})

it.each([null, ''])('takes the first limits of a counselor who has none yet, told as %j', async (data) => {
  // Repeated, so that a further load during the test meets the same empty answer.
  servers.faults.next(GetPatientSugarCrisis, { body: JSON.stringify({ code: 200, data }), times: 9 })
  const app = await openApp(page, { as: 'counselor' })
  await app.sees('血糖值高于')
  await app.tap('保存')
  await app.sees('请输入血糖值')
  await app.type('血糖值高于', '13.9')
  await app.type('血糖值低于', '3.5')
  await app.tap('保存')
  // Looks at the last toast only, since the refused first try may have left one too.
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  expect(criticalValuesOf(counselor())).toEqual({ sugarHigh: 13.9, sugarLow: 3.5 })
})

it('leaves the low limit that was changed on another phone', async () => {
  const app = await openApp(page, { as: 'counselor' })
  await app.type('血糖值高于', '10.5')
  // Changes the server's data behind the open page, which has already loaded 3.9. Saving must not
  // write that old value back.
  criticalValuesOf(counselor()).sugarLow = 4.5
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toEqual(['保存成功']))
  expect(criticalValuesOf(counselor())).toEqual({ sugarHigh: 10.5, sugarLow: 4.5 })
})

it('takes no other limit while one is being saved', async () => {
  const app = await openApp(page, { as: 'counselor' })
  await app.type('血糖值高于', '10.5')
  // Keeps the first save under way while the next value is typed.
  servers.faults.next(PostPatientSugarCrisis, { delayMs: 100 })
  await app.tap('保存')
  await app.type('血糖值高于', '12')
  // Checked without waiting: the toast is there as soon as the typing returns, so the 12 was not
  // taken before the save had ended.
  expect(app.toasts).toEqual(['保存成功'])
})

it('offers nothing to save while the limits are not known', async () => {
  servers.faults.next(GetPatientSugarCrisis, { status: 500 })
  const app = await openApp(page, { as: 'counselor' })
  await app.sees('加载失败')
  // Without the loaded limits, a save could overwrite values the user has never seen.
  expect(app.text()).not.toContain('保存')
  await app.tap('重试')
  await app.sees('保存')
})

it('adds a quiet time once, also when the answer was lost, and deletes it after a question', async () => {
  const app = await openApp(page, { as: 'counselor' })
  await app.sees('00:00到06:30')
  // The server stores the time, but the page does not learn of it and must take the try for a
  // failure.
  servers.faults.next(PostNotDisturb, { answerLost: true })
  await app.tap('添加')
  // The toast marks the end of the first try; only then is the second one made.
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.tap('添加')
  await app.sees('00:00到00:30')
  // Two entries, the one from the beginning and one new one: the second tap has not added 00:00 to
  // 00:30 again.
  expect(times()).toEqual(['00:00:00-06:30:00', '00:00:00-00:30:00'])

  await app.tap('删除')
  await app.tap('取消')
  expect(servers.sentTo(DeleteNotDisturb)).toEqual([])
  await app.tap('删除')
  await app.tap('确定')
  // The tap meets the first delete button, so the time up to 06:30 goes and the one just added
  // stays.
  await eventually(() => expect(times()).toEqual(['00:00:00-00:30:00']))
})

it('lets the end follow the start', async () => {
  const app = await openApp(page, { as: 'counselor' })
  await app.tap('选择开始时间 0:00')
  await app.tap('22时')
  await app.tap('30分')
  await app.tap('确认')
  // Only the start was chosen, 22:30. The end has moved by itself to the first time allowed, half
  // an hour later.
  await app.sees('23:00')
  await app.tap('添加')
  await eventually(() => expect(times()).toContain('22:30:00-23:00:00'))
})
