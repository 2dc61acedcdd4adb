import { flushPromises } from '@vue/test-utils'
import { describe, expect, it } from 'vitest'
import { createReading, readingsOf } from '../../../../../server/glucose/data'
import { chatsOf } from '../../../../../server/hub/chats'
import { groupsOf, patientsWithNews } from '../../../../../server/patientGroup/data'
import { homeSchemeOf } from '../../../../../server/home/homeScheme'
import { timeText } from '../../../../../server/world/times'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { useListEnds } from '../../../../../testing/listEnds'
import { comeBack } from '../../../../../testing/wakeAt'
import { patientGroupEndpoints as endpoints, type PatientListQuery, type PatientSummary } from '@/api/patientGroup'
import { teamEndpoints } from '@/api/team'
import { events } from '@/common/events'
import { bbsuserId, sameId } from '@/common/ids'
import { getNew } from '@/common/request'
import { goBack } from '@/platform/navigation'
import { pause } from '@/platform/pause'

const scrollToEnd = useListEnds()
const open = (as: 'counselor' | 'teamMember' = 'counselor') =>
  openApp('/pages/doctor/patient/doctor-patient-list/doctor-patient-list', { as })
const patientOf = (row: PatientSummary | undefined) =>
  servers.world.users.patients().find(({ id }) => sameId(id, row?.BbsuserId)) ?? expect.fail()

function measure(row: PatientSummary | undefined, value: number, time = timeText(servers.world.now())): void {
  const patient = patientOf(row)
  readingsOf(patient).unshift(createReading({ id: 1, patient, value, period: '睡前', time }))
}

const lastQuery = () => servers.sentTo(endpoints.getAllPatients).at(-1)

describe('the list of all patients', () => {
  it('never shows the answer to an earlier filter', async () => {
    const app = await open()
    await app.tap('我的患者')
    await eventually(() => expect(app.texts('.patient-card').length).toBe(20))
    await app.tap('筛选')
    await app.tap('达标')
    servers.faults.next(endpoints.getAllPatients, { delayMs: 150 })
    await app.tap('确定')
    await app.tap('筛选')
    await app.tap('高血糖')
    await app.tap('确定')
    const levels = () => new Set(app.texts('.patient-measurements p:first-child .visually-hidden'))
    await eventually(() => expect(levels()).toEqual(new Set(['高血糖'])))
    await pause(200)
    expect(levels()).toEqual(new Set(['高血糖']))
  })

  it('no longer marks a patient whose readings were seen, and no longer has one who was deleted', async () => {
    const app = await open()
    await app.tap('我的患者')
    await eventually(() => expect(app.texts('.patient-card').length).toBe(20))
    const unread = () => document.querySelectorAll('.patient-card [alt$=未读血糖]')
    const [mark] = unread()
    const name = mark?.closest('.patient-card')?.querySelector('h3')?.textContent.replace(/\s+/g, ' ').trim()
    const before = unread().length
    mark?.closest<HTMLElement>('.patient-card')?.click()
    await eventually(() => expect(unread().length).toBe(before - 1))
    await app.tap('患者管理')
    await app.tap('删除患者')
    await app.tap('确定')
    await eventually(() => expect(app.screen()).toContain('doctor-patient-list'))
    expect(app.texts('.patient-card h3')).not.toContain(name)
  })

  it('marks a patient as soon as they write', async () => {
    const app = await open()
    await app.tap('我的患者')
    await eventually(() => expect(app.texts('.patient-card').length).toBe(20))
    const unread = () => document.querySelectorAll('.patient-card [alt$=未读留言]').length
    const before = unread()
    const patients = await getNew(endpoints.getAllPatients, lastQuery() as PatientListQuery)
    const silent = patients.find(({ NotReadMessage }) => !NotReadMessage) ?? expect.fail('everybody has written')
    const message = { Type: 1, FromUserId: silent.BbsuserId, CreateTime: '2024-03-05 10:00:00', Content: '我头晕' }
    events.emit('receiveEvent', { ...message, ChatType: 2, GroupId: 6001 })
    events.emit('receiveEvent', message)
    await eventually(() => expect(unread()).toBe(before + 1))
  })

  it('is not asked for again because somebody writes meanwhile', async () => {
    const app = await open()
    servers.faults.next(endpoints.getAllPatients, { delayMs: 100 })
    await app.tap('我的患者')
    await eventually(() => expect(lastQuery()).toBeDefined())
    events.emit('receiveEvent', { Type: 1, FromUserId: bbsuserId(1), CreateTime: '2024-03-05 10:00:00' })
    await eventually(() => expect(app.texts('.patient-card').length).toBe(20))
    expect(servers.sentTo(endpoints.getAllPatients)).toHaveLength(1)
  })

  it('shows what was measured or corrected while another screen was open, however far down, and moves no patient', async () => {
    const app = await open()
    await app.tap('我的患者')
    await eventually(() => expect(app.texts('.patient-card').length).toBe(20))
    await scrollToEnd()
    await eventually(() => expect(app.texts('.patient-card').length).toBe(40))
    const names = app.texts('.patient-card h3')
    const listed = await getNew(endpoints.getAllPatients, {
      ...(lastQuery() as PatientListQuery),
      page: 1,
      pageSize: 40,
    })
    document.querySelector<HTMLElement>('.patient-card')?.click()
    await eventually(() => expect(app.screen()).toContain('doctor-patient-detail'))

    measure(listed[30], 3.1)
    Object.assign(readingsOf(patientOf(listed[35]))[0] ?? {}, { xtsz: 3.2 })
    await goBack()
    await eventually(() => expect(app.texts('.patient-card')[30]).toContain('血糖：3.1'))
    expect(app.texts('.patient-card')[35]).toContain('血糖：3.2')
    expect(app.texts('.patient-card h3')).toEqual(names)
  })

  it('has every patient at its end, also those who have measured above the ones that stood there, and whoever comes later', async () => {
    const app = await open()
    await app.tap('我的患者')
    await eventually(() => expect(app.texts('.patient-card').length).toBe(20))
    const everybody = await getNew(endpoints.getAllPatients, {
      ...(lastQuery() as PatientListQuery),
      page: 1,
      pageSize: 100,
    })
    await scrollToEnd()
    await eventually(() => expect(app.texts('.patient-card').length).toBe(40))
    comeBack(() => [50, 70].forEach((index) => measure(everybody[index], 3.1)))
    await eventually(() => expect(app.texts('.patient-card').length).toBe(42))
    await eventually(async () => {
      await scrollToEnd()
      expect(app.text()).toContain('---暂无更多内容---')
    })
    expect(app.texts('.patient-card')).toHaveLength(everybody.length)

    const { id: counselorId } = servers.world.users.sample('counselor')
    comeBack(() => {
      const newcomer = servers.world.users.addPatient({ name: '新来的', diabetesType: '2型', counselorId })
      readingsOf(newcomer).length = 0 // so they stand below all others
      patientOf(everybody[3]).counselorId = undefined
    })
    await eventually(() => expect(app.texts('.patient-card').at(-1)).toContain('新来的'))
    expect(app.texts('.patient-card')).toHaveLength(everybody.length)
  })

  it('knows what became of those above whom many others have moved', async () => {
    const app = await open()
    await app.tap('我的患者')
    await eventually(() => expect(app.texts('.patient-card').length).toBe(20))
    const page = { ...(lastQuery() as PatientListQuery), page: 1, pageSize: 100 }
    const [first, second, ...others] = await getNew(endpoints.getAllPatients, page)
    comeBack(() => {
      measure(first, 3.1, '2024-03-05 09:59:00')
      patientOf(second).counselorId = undefined
      others.slice(20, 70).forEach((patient) => measure(patient, 6))
    })
    await eventually(() => expect(app.texts('.patient-card')[0]).toContain('血糖：3.1'))
    expect(app.texts('.patient-card')[1]).toContain(others[0]?.UserName)
  })

  it('says of what time it is when it could not be renewed', async () => {
    const app = await open()
    await app.tap('我的患者')
    await eventually(() => expect(app.texts('.patient-card').length).toBe(20))
    servers.faults.next(endpoints.getAllPatients, { offline: true })
    comeBack()
    await app.sees('加载失败，以下为 今天 10:00 的数据')
    comeBack()
    await eventually(() => expect(app.text()).not.toContain('的数据'))
  })

  it.each([
    ['我的患者', 'counselor', endpoints.getAllPatients],
    ['团队患者', 'teamMember', endpoints.getOpenTeamPatients], // most are patients of colleagues
  ] as const)('%s shows the new values of those who do not fit the filter any more', async (tab, as, endpoint) => {
    const app = await open(as)
    await app.tap(tab)
    await app.tap('筛选')
    await app.tap('达标')
    await app.tap('确定')
    const query = () => servers.sentTo(endpoint).at(-1) as PatientListQuery
    await eventually(() => expect(query()).toMatchObject({ latestSugarHealthy: '达标' }))
    const listed = await getNew(endpoint, query())
    await eventually(() => expect(app.texts('.patient-card').length).toBe(listed.length))
    document.querySelector<HTMLElement>('.patient-card')?.click()
    await eventually(() => expect(app.screen()).toContain('doctor-patient-detail'))
    listed.forEach((patient) => measure(patient, 2.1))
    await goBack()
    const renewed = () => app.texts('.patient-card').filter((card) => card.includes('血糖：2.1'))
    await eventually(() => expect(renewed()).toHaveLength(listed.length))
  })

  it('goes on to its end where there were a few low values, and many are new', async () => {
    const app = await open()
    await app.tap('我的患者')
    await app.tap('筛选')
    await app.tap('低血糖')
    await app.tap('确定')
    await app.sees('---暂无更多内容---')
    const few = app.texts('.patient-card').length
    const everybody = await getNew(endpoints.getAllPatients, { page: 1, pageSize: 100, search: '', order: 2 })
    comeBack(() => everybody.forEach((patient) => measure(patient, 2.1)))
    await eventually(() => expect(app.texts('.patient-card').length).toBeGreaterThan(few))
    await eventually(async () => {
      await scrollToEnd()
      expect(app.texts('.patient-card')).toHaveLength(everybody.length)
    })
  })

  it('goes on with the search that was confirmed, whatever is typed meanwhile', async () => {
    const app = await open()
    await app.tap('我的患者')
    await eventually(() => expect(app.texts('.patient-card').length).toBe(20))
    await app.type('搜索患者', '王')
    await scrollToEnd()
    await eventually(() => expect(lastQuery()).toMatchObject({ page: '2', search: '' }))
    document.querySelector<HTMLElement>('.search-field button')?.click()
    await eventually(() => expect(lastQuery()).toMatchObject({ page: '1', search: '王' }))
  })

  it('remembers its order, each list its own', async () => {
    const app = await open()
    await app.tap('我的患者')
    await app.tap('排序')
    await app.tap('加入时间')
    await app.tap('确定')
    await eventually(() => expect(lastQuery()).toMatchObject({ order: '1' }))
    await app.tap('团队患者')
    await eventually(() => expect(servers.sentTo(endpoints.getOpenTeamPatients)).toMatchObject([{ order: '2' }]))
    await app.tap('我的患者')
    await eventually(() => expect(lastQuery()).toMatchObject({ order: '1', page: '1' }))
  })

  it('sets, changes and takes back its conditions by days', async () => {
    const app = await open()
    await app.tap('我的患者')
    await app.tap('筛选')
    await app.tap('近3天')
    await app.tap('确定')
    await eventually(() =>
      expect(lastQuery()).toMatchObject({ latestSugarStart: '2024-03-03', latestSugarEnd: '2024-03-05' }),
    )
    await app.sees('血糖时间 2024-03-03 至 2024-03-05')
    await app.tap('筛选')
    await app.tap('自定义')
    expect(app.texts('.day-choice .picker-field')).toEqual(['2024-03-03', '2024-03-05'])
    await app.tap('重置')
    await app.tap('高血糖')
    await app.tap('确定')
    await eventually(() => expect(app.texts('.patient-list__filter span')).toEqual(['高血糖']))
    await app.tap('清除筛选')
    await eventually(() => expect(lastQuery()).toMatchObject({ latestSugarStart: '', latestSugarHealthy: '' }))
    expect(document.querySelector('.patient-list__filter')).toBeNull()
  })
})

it('shows what the server knows of each patient, whatever an odd row holds', async () => {
  const reading = (Num: number | string, SugarValue: number | string, SugarMark: string, dataSource = 1) => ({
    Num,
    SugarValue,
    SugarMark,
    dataSource,
    SugarTime: '2024-03-05T07:10:00',
  })
  const pressure = { high: 132, low: 84, pressureTime: '2024-03-04 08:00:00' }
  const patients = [
    null,
    {
      BbsuserId: 1,
      UserName: '王伟',
      Sugar: [reading(1, '-999.0', '低'), reading(2, '5.6', '达标', 66)],
      BloodpRessure: [pressure],
    },
    { BbsuserId: 2, UserName: '李敏', Sugar: [reading(2, 8, '高')], BloodpRessure: null },
    {
      BbsuserId: 3,
      UserName: '张军',
      Sugar: [reading('1', '999', '高')],
      BloodpRessure: [{ ...pressure, low: 0 }],
      UserFriends: ['张婷', '张磊', '张晓'].map((friendName) => ({ friendName })),
    },
  ]
  servers.newApi.onGet(endpoints.getAllPatients, () => patients as unknown as PatientSummary[])
  const app = await open()
  await app.tap('我的患者')
  await eventually(() =>
    expect(app.texts('.patient-measurements p, .patient-card__tags')).toEqual([
      '血糖：LOW低血糖 mmol/L2024-03-05 07:10',
      '血糖：5.6达标 mmol/L(手动录入)2024-03-05 07:10',
      '血压：132/84 mmHg2024-03-04 08:00',
      '血糖：—.— mmol/L',
      '血压：—.— mmHg',
      '血糖：HIGH高血糖 mmol/L2024-03-05 07:10',
      '血压：132/-- mmHg2024-03-04 08:00',
      '张婷 等3人的亲友',
    ]),
  )
})

describe('groups', () => {
  const buttonOf = (group: string, text: string) =>
    [...document.querySelectorAll<HTMLElement>('.van-swipe-cell button')].find(
      (button) => button.textContent === text && button.closest('.van-swipe-cell')?.textContent.includes(group),
    )
  const names = () => groupsOf(servers.world.users.sample('counselor')).own.map(({ name }) => name)

  it('makes one group though the answer gets lost, and keeps a name that was refused', async () => {
    const app = await open()
    await app.tap('患者分组')
    await app.tap('新建分组')
    await app.type('分组名称', '1型患者')
    await app.tap('确定')
    await eventually(() => expect(app.toasts).toEqual(['已有同名分组']))

    await app.type('分组名称', '孕期')
    servers.faults.next(endpoints.createGroup, { answerLost: true })
    await app.tap('确定')
    await app.sees('孕期（0人）')
    expect([app.toasts.at(-1), names().filter((name) => name === '孕期')]).toEqual(['添加成功', ['孕期']])
  })

  it.each([
    ['however soon that is saved', () => {}],
    [
      'though nobody knows whether the counselor may open it',
      () => servers.faults.next(endpoints.getPatientGroupCreateOptions, { status: 500 }),
    ],
  ])('keeps a group open to the team when only its name changes, %s', async (_, fail) => {
    fail()
    const app = await open()
    await app.tap('患者分组')
    await app.sees('1型患者')
    servers.faults.next(endpoints.getGroupConfig, { delayMs: 100 })
    buttonOf('1型患者', '编辑')?.click()
    await app.type('分组名称', '1型')
    await app.tap('确定')
    await eventually(() => expect(app.toasts).toEqual(['修改成功']))
    expect(servers.sentTo(endpoints.updateGroupName)).toEqual([{ name: '1型', dataId: '3101', openGroup: true }])
  })

  it('shows a new group though its dialog was left while it was being saved', async () => {
    const app = await open()
    await app.tap('患者分组')
    await app.tap('新建分组')
    await app.type('分组名称', '孕期')
    servers.faults.next(endpoints.createGroup, { delayMs: 100 })
    await app.tap('确定')
    document.querySelector('dialog')?.dispatchEvent(new Event('cancel'))
    await app.sees('孕期（0人）')
  })

  it('removes a group once, after a question', async () => {
    const app = await open()
    await app.tap('患者分组')
    await app.sees('家庭随访（0人）')
    const removal = buttonOf('家庭随访', '移除')
    removal?.click()
    removal?.click()
    await app.sees('确认要移除吗')
    await app.tap('确定')
    await eventually(() => expect(app.text()).not.toContain('家庭随访'))
    expect([names().includes('家庭随访'), servers.sentTo(endpoints.delGroup).length]).toEqual([false, 1])
  })
})

it('offers no team to a counselor without one, and the workbench that the counselor has chosen', async () => {
  servers.newApi.onGet(teamEndpoints.showTeamPatient, () => false)
  homeSchemeOf(servers.world.users.sample('counselor')).option = '1'
  const app = await open()
  await app.sees('高血压人数')
  await flushPromises()
  expect(app.text()).not.toContain('团队患者')
})

it('counts on the open workbench who writes', async () => {
  const counselor = servers.world.users.sample('counselor')
  const app = await open()
  const writers = patientsWithNews(counselor).size
  await app.sees(`未读留言患者（${writers}人）`)
  const silent = servers.world.users.patientsOf(counselor).find(({ id }) => !patientsWithNews(counselor).has(id))
  if (!silent) throw new Error('everybody has written')
  chatsOf(servers.world).between(silent.id, counselor.id).unreadBy.set(counselor.id, 1)
  events.emit('receiveEvent', { Type: 1, FromUserId: bbsuserId(silent.id), CreateTime: '2024-03-05 10:00:00' })
  await app.sees(`未读留言患者（${writers + 1}人）`)
})
