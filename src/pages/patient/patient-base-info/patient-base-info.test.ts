/*
 * Walks through the four steps of the health profile wizard against a simulated server and
 * compares what is stored there afterwards. Besides the plain path, the tests lose answers, cut
 * the network, move the clock or change the stored profile while the form is open. They read the
 * server's live user object, so a save shows in it directly.
 */
import { expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { patientInfo } from '@/api/patientInfo'
import { events } from '@/common/events'

const route = '/pages/patient/patient-base-info/patient-base-info'

/**
 * Scrolls a ruler as a finger would: pitch is the distance in pixels between neighbouring whole
 * values. For a ruler that begins at 100, the value 162 at a pitch of 12 gives 62 * 12 = 744.
 */
async function scrollRulerTo(label: string, value: number, pitch: number) {
  const ruler = await eventually(() => {
    const found = document.querySelector(`[role=slider][aria-label=${label}]`)
    if (!found) throw new Error(`no ruler for ${label}`)
    return found
  })
  const strip = ruler.querySelector('.ruler__strip')
  if (!strip) return
  strip.scrollLeft = (value - Number(ruler.getAttribute('aria-valuemin'))) * pitch
  strip.dispatchEvent(new Event('scroll'))
}

it('asks for what a new patient has not told, step by step, and saves it once', async () => {
  const heard: unknown[] = []
  const off = events.on('updateTask', (news) => heard.push(news))
  const app = await openApp(route, { as: 'newUser' })
  await app.tap('下一步')
  await app.tap('女')
  // Eleven characters, one more than the wizard accepts.
  await app.type('请输入姓名', '一二三四五六七八九十一')
  await app.tap('下一步')
  await app.type('请输入姓名', '许静')
  await app.tap('下一步')

  // Year, height and weight are all missing here, yet the list of toasts below shows that just the
  // first fault is told.
  await app.tap('下一步')
  await scrollRulerTo('出生年份', 1968, 7)
  await scrollRulerTo('身高', 162, 12)
  await app.tap('下一步')
  await scrollRulerTo('体重', 58, 7)
  await app.tap('下一步')
  await app.tap('下一步')
  await app.tap('2型')
  await app.tap('下一步')

  await app.tap('完成')
  // Ticked in this order but stored the other way round, because writing follows the order of the
  // offered illnesses.
  for (const illness of ['肥胖', '高血压']) await app.tap(illness)
  servers.faults.next(patientInfo.setUserDiabetesInfo, { offline: true })
  await app.tap('完成')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  // The double tap must lead to one request. With the offline attempt before it, that makes the
  // two counted below.
  await Promise.all([app.tap('完成'), app.tap('完成')])
  await eventually(() => expect(heard).toEqual([{ msg: '页面更新' }]))
  off()
  expect(app.toasts).toEqual([
    '请选择性别',
    '名字不能超过10个字符',
    '请选择出生年份',
    '请选择体重',
    '请选择糖尿病类型',
    '请选择并发症情况',
    '网络连接不稳定，请检查您的网络设置',
    '已完成',
  ])
  expect(servers.sentTo(patientInfo.setUserDiabetesInfo)).toHaveLength(2)
  expect(servers.world.users.sample('newUser')).toMatchObject({
    name: '许静',
    sex: '女',
    birthDate: '1968-01-01',
    heightCm: 162,
    weightKg: 58,
    diabetesType: '2型',
    complications: ['高血压', '肥胖'],
  })
})

it.each(['at once', 'after New Year'])('changes nothing for who only looks through it and saves %s', async (when) => {
  const patient = servers.world.users.sample('patient')
  patient.complications.push('白内障')
  // A copy is needed, since saving changes the patient object itself.
  const before = structuredClone(patient)
  const app = await openApp(route, { as: 'patient' })
  for (const _ of ['name', 'measures', 'illness']) await app.tap('下一步')
  // Years are counted from the day the form was opened. Ten years read in 2024 mean 2014; counted
  // back from 2025 they would turn into 2015 and change an untouched diagnosis.
  if (when !== 'at once') vi.setSystemTime(new Date('2025-01-01T08:00:00'))
  await app.tap('完成')
  await app.sees('已完成')
  expect(patient).toEqual(before)
})

it('leaves in the profile what another phone has changed meanwhile', async () => {
  const patient = servers.world.users.sample('patient')
  patient.complications = ['高血压']
  const app = await openApp(route, { as: 'patient' })
  for (const _ of ['name', 'measures', 'illness']) await app.tap('下一步')
  await app.tap('肥胖')
  // Stands for the other phone. The save must keep its weight and 冠心病 and add just the 肥胖 ticked
  // here.
  Object.assign(patient, { weightKg: 70, complications: ['高血压', '冠心病'] })
  await app.tap('完成')
  await app.sees('已完成')
  expect(patient).toMatchObject({ weightKg: 70, complications: ['高血压', '冠心病', '肥胖'] })
})

it('stores and shows an illness of their own that the patient ticks again after an answer was lost', async () => {
  const patient = servers.world.users.sample('patient')
  patient.complications = ['高血压', '白内障']
  const app = await openApp(route, { as: 'patient' })
  for (const _ of ['name', 'measures', 'illness']) await app.tap('下一步')
  await app.tap('白内障')
  // The server stores this save but the phone never hears so. The illness is then gone from the
  // stored profile, and must still be offered when it is ticked again.
  servers.faults.next(patientInfo.setUserDiabetesInfo, { answerLost: true })
  await app.tap('完成')
  await eventually(() => expect(patient.complications).toEqual(['高血压']))
  await app.tap('白内障')
  servers.faults.next(patientInfo.setUserDiabetesInfo, { offline: true })
  await app.tap('完成')
  await eventually(() => expect(servers.sentTo(patientInfo.setUserDiabetesInfo)).toHaveLength(2))
  await app.sees('白内障')
  await app.tap('完成')
  await app.sees('已完成')
  expect(patient.complications).toEqual(['高血压', '白内障'])
})

it('asks again where another phone has ticked an illness meanwhile, and this one that there is none', async () => {
  const patient = servers.world.users.sample('patient')
  patient.complications = ['高血压']
  const app = await openApp(route, { as: 'patient' })
  for (const _ of ['name', 'measures', 'illness']) await app.tap('下一步')
  await app.tap('无以往病史')
  patient.complications = ['高血压', '冠心病']
  // Merging the other phone's 冠心病 with 无以往病史 from this one gives a contradiction, so nothing is
  // stored until the user unticks one of them.
  await app.tap('完成')
  await app.sees('当前已经选择了无以往病史,不能选择再选择其他类型')
  await app.tap('冠心病')
  await app.tap('完成')
  await app.sees('已完成')
  expect(patient.complications).toEqual(['无以往病史'])
})

it('saves nothing over a profile that could not be loaded', async () => {
  servers.faults.next(patientInfo.getUserDiabetesInfo, { offline: true })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('加载失败')
  // Without a loaded profile there are no steps, so an empty form cannot be saved over the real
  // one.
  expect(app.text()).not.toContain('下一步')
  await app.tap('重试')
  await app.sees('下一步')
})
