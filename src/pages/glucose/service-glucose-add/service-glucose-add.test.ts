/*
 * Drives the page for entering a reading by hand, from typing to what the simulated server has
 * stored. Helpers open the page, fill in value, time and photo, and wait for a toast or for the
 * page to close. The central rule is that one entry is stored once, whether the network fails, the
 * user taps twice or the app is started again. `added` counts the event that tells the rest of the
 * app about a new reading, and it starts at 0 for each test.
 */
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import type { Fault } from '../../../../server/core/faults'
import { eventually, openApp, servers } from '../../../../testing/app'
import { readingsOf } from '../../../../server/glucose/data'
import { glucoseEndpoints } from '@/api/glucose'
import { events } from '@/common/events'
import { readFile, saveTemporaryFile } from '@/platform/files'
import { DeviceFailure } from '@/platform/media/deviceFailure'
import { goBack, openPage } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { chooseImages, compressImage, removeNotes } from '@/platform/pictures'

// Vitest moves this call above the imports, so the page gets the mocked functions too.
vi.mock('@/platform/pictures')

const { InputSugarData, uplaodSugarImg } = glucoseEndpoints
const route = 'pages/glucose/service-glucose-add/service-glucose-add'
const stored = () => readingsOf(servers.world.users.sample('patient'))

let added: number
beforeEach(() => {
  added = 0
  const off = events.on('GLUCOSE_ADD_SUCCESS', () => added++)
  vi.mocked(chooseImages).mockImplementation(async () => [
    await saveTemporaryFile(new Blob([Uint8Array.of(0xff, 0xd8, 0xff, 1)], { type: 'image/jpeg' })),
  ])
  // Both picture steps pass the bytes on unchanged, as no real image work is wanted here.
  const copy = async (path: string) => saveTemporaryFile(await readFile(path))
  vi.mocked(removeNotes).mockImplementation(copy)
  vi.mocked(compressImage).mockImplementation(copy)
  // Vitest calls a function returned from `beforeEach` after the test, which ends the
  // subscription.
  return off
})

type App = Awaited<ReturnType<typeof openApp>>

async function openEntry(): Promise<App> {
  const app = await openApp(`/${route}`, { as: 'patient' })
  // This notice comes up on opening and has to be confirmed before the form is used.
  await app.sees('您已绑定智能血糖仪，测量后会自动记录血糖结果，请勿录入相同的血糖信息。')
  await app.tap('确定')
  return app
}

/**
 * Confirms the picker as it opens, which takes the current time of the test clock, 10:00 on
 * 2024-03-05.
 */
async function pickTime(app: App) {
  await app.tap('选择血糖时间')
  await app.tap('确认')
}

async function addPhoto(app: App) {
  await app.tap('添加图片')
  // The progress bar is also gone after a failed upload, so this says that the upload has ended,
  // not that it worked.
  await eventually(() => {
    expect(document.querySelector('[aria-label=删除图片1]')).toBeTruthy()
    expect(document.querySelector('[role=progressbar]')).toBeNull()
  })
}

/**
 * Fills in the three things without which saving is refused: a value, a time and a photo.
 */
async function fillIn(app: App) {
  await app.type('0', '8.2')
  await pickTime(app)
  await addPhoto(app)
}

/** A toast about the network may wait for the one before it, but not as long as `eventually` does. */
const told = (app: App, text: string) => eventually(() => expect(app.toasts.at(-1)).toBe(text))
const closed = (app: App) => eventually(() => expect(app.screen()).not.toBe(route))
const noNetwork = '网络连接不稳定，请检查您的网络设置'

it('saves a value with all that belongs to it, tells the app and closes', async () => {
  const app = await openEntry()
  await fillIn(app)
  await app.tap('早餐后')
  await app.tap('早餐前')
  await app.tap('确认')
  // The second tap on '注射药物' takes the choice back, so only the first two factors are sent, as
  // '0,3'.
  for (const factor of ['运动', '饮酒', '注射药物', '注射药物']) await app.tap(factor)
  await app.type('请输入备注信息', '喝了粥')
  await app.tap('保存')
  await closed(app)
  expect([app.toasts, added]).toEqual([['保存成功'], 1])
  expect(servers.sentTo(InputSugarData)).toEqual([
    {
      sugar: '8.2',
      sugarTime: '2024-03-05 10:00:00',
      sugarTimeRange: '早餐前',
      influenceFactor: '0,3',
      remark: '喝了粥',
      sugarImg: expect.stringContaining('/local/files/uploads/'),
    },
  ])
})

// Each row has 8.2 typed in. For LOW and HIGH the value must give way to the text 'null', and the
// segment's name must replace the note.
it.each([
  ['LOW', { sugar: 'null', remark: 'LOW' }],
  ['HIGH', { sugar: 'null', remark: 'HIGH' }],
  ['血糖值', { sugar: '8.2', remark: '编辑您的生活起居' }],
])('sends for the segment %s only what belongs to it', async (segment, sent) => {
  const app = await openEntry()
  await fillIn(app)
  // For the plain value no note is typed, which shows what is sent as the remark in that case.
  if (segment !== '血糖值') await app.type('请输入备注信息', '喝了粥')
  await app.tap(segment)
  await app.tap('保存')
  await closed(app)
  expect(servers.sentTo(InputSugarData)).toEqual([expect.objectContaining(sent)])
})

it('asks for what is missing, one thing after the other', async () => {
  const app = await openEntry()
  const saved = async () => {
    await app.tap('保存')
    return app.toasts.at(-1)
  }
  // 33.4 is just above the highest value accepted, since 33.3 passes below. '5.' and '1.2.3' are
  // not complete numbers.
  for (const value of ['', '33.4', '60', '-3', '1.2.3', '5.']) {
    await app.type('0', value)
    expect(await saved()).toBe('请输入正确血糖值')
  }
  await app.type('0', '33.3')
  expect(await saved()).toBe('请选择血糖时间')
  await app.tap('选择血糖时间')
  // Picks 10:01 while the clock stands at 10:00, one minute in the future. Moving the clock to
  // 10:01 below makes the same choice valid.
  await app.tap('01分')
  await app.tap('确认')
  expect(await saved()).toBe('血糖时间不能超过当前时间')
  vi.setSystemTime(new Date(2024, 2, 5, 10, 1))
  expect(await saved()).toBe('请上传血糖仪测量结果图片')
  expect(servers.sentTo(InputSugarData)).toEqual([])
})

const outOfSteps = '超出血糖值范围，请选择LOW或HIGH'
// A row may end with the toasts it expects; without them there must be none. 60 and -3 stay as
// typed, because leaving the field does not judge the range. The buttons do: 0.1 less 0.1 would be
// 0, so the value stays and a toast explains it.
it.each([
  ['6.25', undefined, '6.25'],
  ['６。２', undefined, '6.2'],
  ['60', undefined, '60'],
  ['-3', undefined, '-3'],
  ['5.6', '加0.1', '5.7'],
  ['', '加0.1', '0.1'],
  ['0.3', '减0.1', '0.2'],
  ['0.1', '减0.1', '0.1', outOfSteps],
  ['50', '加0.1', '50', outOfSteps],
])('a value typed as "%s" and left by %s becomes %s', async (typed, button, value, ...toasts) => {
  const app = await openEntry()
  await app.type('0', typed)
  const field = document.querySelector<HTMLInputElement>('[placeholder="0"]')
  // Rows without a button leave the field through a blur event sent by hand.
  if (button) await app.tap(button)
  else field?.dispatchEvent(new Event('blur'))
  await eventually(() => expect(field?.value).toBe(value))
  expect(app.toasts).toEqual(toasts)
})

describe('when the network fails', () => {
  it.each<[string, Fault]>([
    ['is not reached', { offline: true }],
    ['takes the entry and its answer is lost', { answerLost: true }],
    ['refuses', { code: 500, tips: '稍后再试' }],
  ])('an entry is saved once, though the server %s at first', async (_, fault) => {
    const app = await openEntry()
    await fillIn(app)
    // The patient already has readings, so the tests compare with this count instead of with 1.
    const before = stored().length
    servers.faults.next(InputSugarData, fault)
    await app.tap('保存')
    await told(app, fault.tips ?? noNetwork)
    expect([app.screen(), added]).toEqual([route, 0])

    // After a lost answer the entry is already stored, in the other two cases it is not. The
    // second tap has to end with exactly one more reading in all three.
    await app.tap('保存')
    await closed(app)
    expect([app.toasts.at(-1), added, stored().length]).toEqual(['保存成功', 1, before + 1])
    expect(stored()[0]).toMatchObject({ xtsz: 8.2, xtsjm: '2024-03-05 10:00:00' })
  })

  it.each<[string, Fault]>([
    ['arrived', { answerLost: true }],
    ['never arrived', { offline: true }],
  ])('an entry is saved as it was corrected, though the first one %s', async (_, fault) => {
    const app = await openEntry()
    await fillIn(app)
    const before = stored().length
    servers.faults.next(InputSugarData, fault)
    await app.tap('保存')
    await told(app, noNetwork)

    await app.type('0', '5.2')
    await app.type('请输入备注信息', '看错了')
    await app.tap('保存')
    await closed(app)
    // Had the first version arrived and stayed beside the corrected one, this would be two more.
    expect(stored()).toHaveLength(before + 1)
    expect(stored()[0]).toMatchObject({ xtsz: 5.2, xtbz: '看错了' })
  })

  it('an entry that never arrived is saved where a server writes an empty text for "no readings"', async () => {
    const app = await openEntry()
    await fillIn(app)
    const before = stored().length
    servers.faults.next(InputSugarData, { offline: true })
    await app.tap('保存')
    await told(app, noNetwork)
    // Repeated nine times, so that each look at the list during the second try gets the empty
    // text.
    servers.faults.next(glucoseEndpoints.BloodsugarList, { body: '{"code":200,"data":""}', times: 9 })
    await app.tap('保存')
    await closed(app)
    expect(stored()).toHaveLength(before + 1)
  })

  it('two taps save one entry', async () => {
    const app = await openEntry()
    await fillIn(app)
    // The delay keeps the first request open while the second tap comes in.
    servers.faults.next(InputSugarData, { delayMs: 30 })
    await Promise.all([app.tap('保存'), app.tap('保存')])
    await eventually(() => expect(app.toasts).toEqual(['保存成功']))
    // A third tap, after the success toast but possibly before the page has closed, must not send
    // anything either.
    await app.tap('保存')
    await closed(app)
    expect(servers.sentTo(InputSugarData)).toHaveLength(1)
  })

  it('the lists look for an entry of which nobody knows', async () => {
    const app = await openEntry()
    await fillIn(app)
    servers.faults.next(InputSugarData, { answerLost: true })
    await app.tap('保存')
    await told(app, noNetwork)
    await goBack()
    await closed(app)
    // The page closes without knowing whether the entry arrived, yet it sends the event, so that
    // the lists load again and show it if it did.
    expect(added).toBe(1)
  })

  it.each<[string, Fault, string]>([
    ['known to be saved', { answerLost: true }, '上次填写的内容已保存'],
    ['there to be sent', { offline: true }, '已恢复上次未保存的内容'],
  ])('an entry is %s hours later', async (_, fault, notice) => {
    const first = await openEntry()
    await fillIn(first)
    const before = stored().length
    servers.faults.next(InputSugarData, fault)
    await first.tap('保存')
    await told(first, noNetwork)
    // Three hours pass, but the restored entry must keep its own time of 10:00.
    vi.setSystemTime(new Date(2024, 2, 5, 13))
    const app = await openEntry()
    await app.sees(notice)
    // Only the entry that never arrived needs another tap; the other one is found on the server.
    if (fault.offline) {
      await app.tap('保存')
      await closed(app)
    }
    expect(stored()).toHaveLength(before + 1)
    expect(stored()[0]).toMatchObject({ xtsz: 8.2, xtsjm: '2024-03-05 10:00:00' })
  })

  it('a photo says that it was not uploaded, and can be sent again', async () => {
    const app = await openEntry()
    servers.faults.next(uplaodSugarImg, { offline: true })
    await fillIn(app)
    await app.sees('上传失败')
    await app.tap('保存')
    expect(app.toasts.at(-1)).toBe('图片上传失败，请重新上传')
    // 300 ms are enough for the tap on save to fall into the running upload.
    servers.faults.next(uplaodSugarImg, { delayMs: 300 })
    await app.tap('重新上传图片1')
    await app.tap('保存')
    expect(app.toasts.at(-1)).toBe('图片正在上传，请稍候')
    await eventually(() => expect(document.querySelector('[role=progressbar]')).toBeNull())
    await app.tap('保存')
    await closed(app)
    expect(stored()[0]?.sugarImg).toContain('/local/files/uploads/')
  })
})

// All three rows show one instant, 02:00 UTC. That is 11:00 in Tokyo, 03:00 in Berlin and still
// 18:00 of the day before in Los Angeles, and the period follows the local hour.
it.each([
  ['Asia/Tokyo', '2024-03-05', '11:00', '午餐前'],
  ['Europe/Berlin', '2024-03-05', '03:00', '凌晨'],
  ['America/Los_Angeles', '2024-03-04', '18:00', '晚餐前'],
])('in %s a reading is stored once, with the time that the phone shows: %s %s', async (zone, day, clock, period) => {
  vi.stubEnv('TZ', zone)
  onTestFinished(() => void vi.unstubAllEnvs())
  const app = await openEntry()
  const before = stored().length
  await fillIn(app)
  await app.sees(`${day} ${clock}`)
  // With the answer lost, the second save has to recognise the stored entry by its time. A shift
  // between time zones would store it twice.
  servers.faults.next(InputSugarData, { answerLost: true })
  await app.tap('保存')
  await told(app, noNetwork)
  await app.tap('保存')
  await closed(app)
  expect(stored()).toHaveLength(before + 1)
  const entered = stored().find(({ xtsjm }) => xtsjm === `${day} ${clock}:00`)
  expect(entered).toMatchObject({ xtsz: 8.2, xgsjd: period })

  void openPage('/pages/glucose/glucose-detail/glucose-detail')
  await app.sees(`${period} ${clock}`)
})

it('never sends the photo that was deleted', async () => {
  const app = await openEntry()
  await app.type('0', '8.2')
  await pickTime(app)
  servers.faults.next(uplaodSugarImg, { delayMs: 500 })
  await app.tap('添加图片')
  await app.tap('删除图片1')
  await addPhoto(app)
  // Outlasts the 500 ms of the first upload, so its late answer has come in before saving and
  // could have displaced the second photo.
  await pause(550)
  await app.tap('保存')
  await closed(app)
  expect(stored()[0]?.sugarImg).toMatch(/uploads\/1\.jpg$/)
})

it('names a photo that the phone cannot read', async () => {
  const app = await openEntry()
  // Replaces the copy set in `beforeEach`, which is put back before the next test.
  vi.mocked(compressImage).mockRejectedValue(new DeviceFailure('failed', '图片无法读取，请换一张'))
  await fillIn(app)
  await app.sees('图片无法读取')
  await app.tap('保存')
  expect([app.toasts, servers.sentTo(InputSugarData)]).toEqual([['图片无法读取，请换一张'], []])
})

it('has all again that was entered when the phone ends the app behind the camera', async () => {
  const first = await openEntry()
  await fillIn(first)
  // Opens the page anew without saving or going back, as after the app was ended.
  const app = await openEntry()
  await app.sees('已恢复上次未保存的内容')
  await app.tap('保存')
  await closed(app)
  expect(stored()[0]).toMatchObject({ xtsz: 8.2, sugarImg: expect.stringContaining('/local/files/uploads/') })
  // Once saved, the kept entry must be gone, or it would be offered a second time.
  expect((await openEntry()).text()).not.toContain('已恢复上次未保存的内容')
})
