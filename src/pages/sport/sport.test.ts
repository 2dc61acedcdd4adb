import { expect, it } from 'vitest'
import { sportOf } from '../../../server/sport/data'
import { eventually, openApp, servers } from '../../../testing/app'
import { wakeAt } from '../../../testing/wakeAt'
import { sportEndpoints } from '@/api/sport'

const list = 'pages/sport/sport-list/sport-list'
const add = 'pages/sport/sport-add/sport-add'
const { createSport, getSportRecord, updateSport } = sportEndpoints
const stored = () => sportOf(servers.world.users.sample('patient'))

it.each([
  ['30.5', 30.5],
  ['0', 0],
])('sends a typed %s minutes as a number', async (typed, sportMinute) => {
  const app = await openApp(`/${add}`, { as: 'patient' })
  await app.sees('太极拳')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请选择运动类型'))
  await app.tap('太极拳')
  await app.type('请输入运动时长', '.')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请填写运动时长'))
  await app.type('请输入运动时长', typed)
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  expect(servers.sentTo(createSport)).toEqual([
    { sportType: 6, sportMinute, sportStartDate: stored()[0]?.ymd, remark: '' },
  ])
})

it.each([
  ['was opened', ''],
  ['had a remark, since erased,', '晚饭后一小时'],
])('enters a morning walk under its day though the form %s the day before', async (_, erased) => {
  const app = await openApp(`/${add}`, { as: 'patient' })
  await app.sees('太极拳')
  await app.type('请输入备注信息', erased)
  wakeAt('2024-03-06 07:10')
  await app.type('请输入备注信息', '')
  await app.tap('快走')
  await app.type('请输入运动时长', '30')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  expect(servers.sentTo(createSport)).toMatchObject([{ sportStartDate: '2024-03-06' }])
})

it('enters a second walk like the first one once, whether its answer or the request itself was lost', async () => {
  for (const fault of [{ answerLost: true }, { offline: true }]) {
    const app = await openApp(`/${add}`, { as: 'patient' })
    const before = stored()[0]?.sportProject.length ?? 0
    await app.tap('快走')
    await app.type('请输入运动时长', '30')
    await app.type('请输入备注信息', '晚饭后一小时')
    servers.faults.next(createSport, fault)
    await app.tap('保存')
    await eventually(() => expect(app.toasts.at(-1)).toMatch('网络连接不稳定'))
    await eventually(() => expect(document.querySelector('.card-screen[inert]')).toBeNull())
    await app.tap('保存')
    await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
    expect(stored()[0]?.sportProject).toHaveLength(before + 1)
  }
})

it.each([{ offline: true }, { answerLost: true }])(
  'enters an exercise like an earlier one once after %o, though the earlier ones could not be read at first',
  async (fault) => {
    const [exercise] = stored()[0]?.sportProject ?? []
    const before = stored()[0]?.sportProject.length ?? 0
    servers.faults.next(getSportRecord, { offline: true })
    const app = await openApp(`/${add}`, { as: 'patient' })
    await app.tap(exercise?.sportTypeName ?? '')
    await app.type('请输入运动时长', String(exercise?.sportMinute))
    await app.type('请输入备注信息', exercise?.remark ?? '')
    servers.faults.next(createSport, fault)
    await app.tap('保存')
    await eventually(() => expect(app.toasts.at(-1)).toMatch('网络连接不稳定'))
    await eventually(() => expect(document.querySelector('.card-screen[inert]')).toBeNull())
    await app.tap('保存')
    await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
    expect(stored()[0]?.sportProject).toHaveLength(before + 1)
  },
)

it('keeps the day of a changed exercise and returns to the list', async () => {
  const app = await openApp(`/${list}`, { as: 'patient' })
  const [, day] = stored()
  await app.tap('公园晨练')
  await app.sees('40 分钟')
  await app.tap('更多')
  await app.tap('编辑记录')
  await app.type('请输入运动时长', '50')
  await app.tap('保存')
  await eventually(() => expect(app.screen()).toBe(list))
  expect(servers.sentTo(updateSport)).toEqual([
    {
      infoNid: day?.nid,
      sportNid: day?.sportProject[0]?.sportNid,
      sportType: 6,
      sportMinute: 50,
      sportStartDate: day?.ymd,
      remark: '公园晨练',
    },
  ])
})

it('moves an exercise to another day though the first answer was lost', async () => {
  const app = await openApp(`/${list}`, { as: 'patient' })
  const count = () => stored().flatMap(({ sportProject }) => sportProject).length
  const before = count()
  await app.tap('公园晨练')
  await app.sees('40 分钟')
  await app.tap('更多')
  await app.tap('编辑记录')
  await app.sees('广场舞')
  await app.tap('日期')
  await app.tap('01日')
  await app.tap('确认')
  servers.faults.next(updateSport, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toMatch('网络连接不稳定'))
  await eventually(() => expect(document.querySelector('.card-screen[inert]')).toBeNull())
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('修改成功'))
  expect(stored().find(({ ymd }) => ymd === '2024-03-01')?.sportProject).toMatchObject([{ sportTypeName: '太极拳' }])
  expect(count()).toBe(before)
})
