import { expect, it, vi } from 'vitest'
import { dietOf, dietPeriods, foodTypes } from '../../../server/diet/data'
import { eventually, openApp, servers } from '../../../testing/app'
import { dietEndpoints } from '@/api/diet'
import { saveTemporaryFile } from '@/platform/files'
import { pageUrl } from '@/platform/navigation'
import { chooseImages } from '@/platform/pictures'

vi.mock('@/platform/pictures', { spy: true })

const list = 'pages/bite/bite-list/bite-list'
const { createDietRecord, updateDietRecord, delDietPeriod } = dietEndpoints
const stored = () => dietOf(servers.world.users.sample('patient'))

it('asks for period and food, then enters what has an amount', async () => {
  const app = await openApp(`/${list}`, { as: 'patient' })
  const before = stored()[0]?.dietPeriods.length ?? 0
  await app.tap('新加记录')
  await app.sees('睡前加餐')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请选择用餐时段'))
  await app.tap('午餐')
  await app.type('请输入蛋类用量', '0')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请至少填写一种饮食'))
  await app.type('请输入水果用量', '1.5')
  await app.type('请输入主食用量', '80')
  await app.type('请输入备注信息', '米饭')
  await app.tap('保存')
  await eventually(() => expect(app.screen()).toBe(list))
  expect(app.toasts.at(-1)).toBe('保存成功')
  expect(servers.sentTo(createDietRecord)).toEqual([
    {
      dietDate: stored()[0]?.ymd,
      dietPeriodId: 3,
      foods: [
        { foodTypeId: 1, foodTypeUnitId: 1, intake: 80 },
        { foodTypeId: 6, foodTypeUnitId: 6, intake: 1.5 },
      ],
      foodImg: [],
      remark: '米饭',
    },
  ])
  expect(stored()[0]?.dietPeriods).toHaveLength(before + 1)
  await app.sees('备注：米饭')
})

it('keeps the day of a dinner that is saved the next morning', async () => {
  vi.setSystemTime(new Date(2024, 2, 5, 21))
  const first = await openApp('/pages/bite/bite-add/bite-add', { as: 'patient' })
  await first.tap('晚餐')
  await first.type('请输入主食用量', '80')
  vi.setSystemTime(new Date(2024, 2, 6, 8))
  const app = await openApp('/pages/bite/bite-add/bite-add', { as: 'patient' })
  await app.sees('已恢复上次未保存的内容')
  await app.sees('2024-03-05')
  await app.tap('保存')
  await app.sees('保存成功')
  expect(servers.sentTo(createDietRecord)).toMatchObject([{ dietDate: '2024-03-05', dietPeriodId: 5 }])
})

it('saves a meal without a photo that has not arrived only when told so', async () => {
  vi.mocked(chooseImages).mockResolvedValue([await saveTemporaryFile(new Blob(['x'], { type: 'image/png' }))])
  const app = await openApp('/pages/bite/bite-add/bite-add', { as: 'patient' })
  await app.tap('午餐')
  await app.type('请输入主食用量', '80')
  servers.faults.next(dietEndpoints.uploadDietImg, { status: 500 })
  await app.tap('添加图片')
  await app.sees('上传失败')
  await app.tap('保存')
  await app.tap('取消')
  expect(servers.sentTo(createDietRecord)).toEqual([])
  await app.tap('保存')
  await app.tap('确定')
  await app.sees('保存成功')
  expect(servers.sentTo(createDietRecord)).toMatchObject([{ foodImg: [] }])
})

it('changes a meal with its pictures and returns to the list; then deletes it', async () => {
  const app = await openApp(`/${list}`, { as: 'patient' })
  const [day] = stored()
  const meal = day?.dietPeriods[0]
  await app.tap('备注：全麦面包')
  await app.sees('照片')
  await app.tap('更多')
  await app.tap('编辑记录')
  await app.type('请输入蛋类用量', '2')
  servers.faults.next(updateDietRecord, { code: 500, tips: '请稍后再试' })
  await app.tap('保存')
  await app.sees('请稍后再试')
  await app.tap('保存')
  await eventually(() => expect(app.screen()).toBe(list))
  expect(app.toasts.at(-1)).toBe('修改成功')
  expect(servers.sentTo(updateDietRecord).at(-1)).toMatchObject({
    nid: day?.nid,
    dietPeriodNid: meal?.nid,
    dietDate: day?.ymd,
    foods: [{ intake: 75 }, { intake: 2 }, { intake: 250 }],
    foodImg: [expect.stringContaining(meal?.foodImg[0] ?? '-')],
    remark: meal?.content,
  })

  await app.sees('2个')
  await app.tap('备注：全麦面包')
  await app.sees('照片')
  await app.tap('更多')
  await app.tap('删除记录')
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe(list))
  expect(app.toasts.at(-1)).toBe('保存成功')
  expect(servers.sentTo(delDietPeriod)).toEqual([{ nid: String(day?.nid), periodNid: meal?.nid }])
})

it('keeps of a changed meal what is no longer offered', async () => {
  const [day] = stored()
  const meal = day?.dietPeriods[0]
  if (!day || !meal) throw new Error('There is no meal')
  const offer = (list: readonly { label: string }[], gone: string) => ({
    body: JSON.stringify({ code: 0, data: list.filter(({ label }) => label !== gone) }),
  })
  servers.faults.next(dietEndpoints.getFoodTypeSelect, offer(foodTypes, '主食'))
  servers.faults.next(dietEndpoints.getDietPeriod, offer(dietPeriods, meal.dietPeriodName))
  const query = { biteInfo: meal, dateInfo: day.ymd, nid: day.nid }
  const app = await openApp(pageUrl('/pages/bite/bite-add/bite-add', query), { as: 'patient' })
  await app.sees('主食：')
  await app.type('请输入备注信息', '两片')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('修改成功'))
  expect(stored()[0]?.dietPeriods[0]).toMatchObject({
    ...meal,
    foods: expect.anything(),
    foodImg: [expect.stringContaining(meal.foodImg[0] ?? '-')],
    content: '两片',
  })
  const amounts = (foods = meal.foods) => foods.map(({ foodTypeName, intake }) => `${foodTypeName} ${intake}`).sort()
  expect(amounts(stored()[0]?.dietPeriods[0]?.foods)).toEqual(amounts())
})

it('leaves in a changed meal what another phone has corrected meanwhile', async () => {
  const [day] = stored()
  const meal = day?.dietPeriods[0]
  const food = meal?.foods[0]
  if (!day || !meal || !food) throw new Error('There is no meal')
  const query = { biteInfo: structuredClone(meal), dateInfo: day.ymd, nid: day.nid }
  const app = await openApp(pageUrl('/pages/bite/bite-add/bite-add', query), { as: 'patient' })
  await app.type('请输入备注信息', '两片')
  food.intake = 33
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('修改成功'))
  expect(stored()[0]?.dietPeriods[0]).toMatchObject({
    content: '两片',
    foods: expect.arrayContaining([expect.objectContaining({ intake: 33 })]),
  })
})

it('never calls a meal of long ago deleted that the server keeps', async () => {
  const days = stored()
  const [latest, day] = [days[0], days.at(-1)]
  const meal = day?.dietPeriods[0]
  if (!latest || !day || !meal) throw new Error('There is no meal')
  days.unshift(...Array.from({ length: 60 }, (_, index) => ({ ...latest, nid: `later ${index}` })))
  const query = { biteInfo: meal, dateInfo: day.ymd, nid: day.nid }
  const app = await openApp(pageUrl('/pages/bite/bite-detail/bite-detail', query), { as: 'patient' })
  servers.faults.next(delDietPeriod, { code: 500, tips: '请稍后再试' })
  await app.tap('更多')
  await app.tap('删除记录')
  await app.tap('确定')
  await app.sees('请稍后再试')
  await eventually(() => expect(servers.sentTo(dietEndpoints.getDietRecord).length).toBeGreaterThan(1))
  expect([app.screen(), app.toasts]).toEqual(['pages/bite/bite-detail/bite-detail', ['请稍后再试']])
})

it('lets a counselor read a patient’s diet and change nothing', async () => {
  const { id } = servers.world.users.sample('patient')
  const app = await openApp(pageUrl(`/${list}`, { type: 'doctorManagePatient', BbsuserId: id }), { as: 'counselor' })
  await app.sees('备注：全麦面包')
  expect(app.text()).not.toContain('新加记录')
  expect(document.querySelector('.entry-day [role=link]')).toBeNull()
})
