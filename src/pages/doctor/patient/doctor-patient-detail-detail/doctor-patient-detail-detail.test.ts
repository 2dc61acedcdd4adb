import { expect, it, vi } from 'vitest'
import { casesOf } from '../../../../../server/patientDetail/caseRecords'
import { planInfoOf } from '../../../../../server/patientReport/data'
import type { Patient } from '../../../../../server/world/users'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientInfo } from '@/api/patientInfo'
import { userId } from '@/common/ids'
import { setDoctorPatientDetailPermisson, setGroupMode, state } from '@/common/stateStore'
import { saveTemporaryFile } from '@/platform/files'
import { goBack, openPage, pageStack, pageUrl, restoreStack } from '@/platform/navigation'
import { chooseImages } from '@/platform/pictures'
import { addressOf } from '@/platform/screens'

vi.mock('@/platform/pictures', { spy: true })

const route = '/pages/doctor/patient/doctor-patient-detail-detail/doctor-patient-detail-detail'
const png = new Blob([new Uint8Array([0x89, 0x50, 0x4e, 0x47, 1])], { type: 'image/png' })

function openRecord(caseId: number | string = '', firstLxbh = 4) {
  const { id: bbsUserId, userNumber: userId } = servers.world.users.sample('patient')
  return openApp(pageUrl(route, { bbsUserId, userId, caseId, firstLxbh }), { as: 'counselor' })
}
const cases = () => casesOf(servers.world.users.sample('patient'))

/** The insulin of the newest record, on its own page over the record. */
async function openInsulin(before = async () => {}) {
  const [newest] = cases()
  const [insulin] = newest?.record.zhu_she_list ?? []
  if (!newest || !insulin) throw new Error('no insulin')
  const app = await openRecord(newest.nid, 4)
  await app.sees('每次12单位')
  await before()
  await app.tap('甘精胰岛素注射液')
  await app.sees('注射时间')
  return { app, newest, insulin }
}

it('keeps all that was written while requests fail, and stores it once', async () => {
  const known = cases().length
  const app = await openRecord()
  await app.tap('目前所有药物(口服)')
  await app.tap('确定')
  await app.sees('请输入用药名称')
  await app.tap('药物名称')
  await app.tap('阿卡波糖片')
  await app.type('输入用量', '50')
  await app.type('输入次数', '3')
  await app.tap('确定')
  await app.sees('每次50毫克 每日3次')

  vi.mocked(chooseImages).mockResolvedValue([await saveTemporaryFile(png, 'report.png')])
  servers.faults.next(patientDetailEndpoints.uploadbingliImg, { status: 500 })
  await app.tap('添加图片')
  await app.tap('重新上传图片1')
  await eventually(() => expect(document.querySelector('[role=progressbar]')).toBeNull())

  await app.type('请输入空腹血糖', '7.1')
  servers.faults.next(patientDetailEndpoints.savebingli, { code: 500, tips: '系统繁忙' })
  await app.tap('保存')
  await app.sees('系统繁忙')
  servers.faults.next(patientDetailEndpoints.savebingli, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(cases()).toHaveLength(known + 1))
  await app.tap('保存')
  await app.sees('保存成功')

  expect(cases()).toHaveLength(known + 1)
  expect(cases()[0]?.record).toMatchObject({
    kou_fu_list: [{ kou_fu_name: '阿卡波糖片', kou_fu_yong_ling: '50', kou_fu_mei_ri_ci_shu: '3' }],
    shentizhibiao: { kognfuxuetang: '7.1' },
    blimgs: [expect.stringContaining('/uploads/')],
  })
})

it('keeps what a new record has begun with for who comes back without a network', async () => {
  const app = await openRecord('', 1)
  const height = () => document.querySelector<HTMLInputElement>('[placeholder=请输入身高]')?.value
  await app.sees('身高(cm)')
  const begun = height()
  servers.faults.next(patientDetailEndpoints.binglixiangqing, { offline: true })
  await openPage('/pages/my/setting/feedback/feedback')
  await goBack()
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect([begun, height()]).toEqual(['171', '171'])
})

it('leaves an earlier record alone that says the same as one that was never stored', async () => {
  const known = cases().length
  let app = await openRecord('', 2)
  await app.type('请输入空腹血糖', '7.3')
  await app.tap('保存')
  await app.sees('保存成功')
  app = await openRecord('', 2)
  await app.type('请输入空腹血糖', '7.3')
  servers.faults.next(patientDetailEndpoints.savebingli, { status: 502 })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.type('请输入空腹血糖', '6.8')
  await app.tap('保存')
  await app.sees('保存成功')
  expect(
    cases()
      .slice(0, -known)
      .map(({ record }) => record.shentizhibiao.kognfuxuetang),
  ).toEqual(['6.8', '7.3'])
})

it('knows after a restart that the record without an answer was stored', async () => {
  const known = cases().length
  let app = await openRecord('', 2)
  await app.type('请输入空腹血糖', '7.3')
  servers.faults.next(patientDetailEndpoints.savebingli, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(cases()).toHaveLength(known + 1))
  Object.assign(cases()[0]?.record.shentizhibiao ?? {}, { kognfuxuetang: '7.30', canhouxuetang: 0 }) // a server's own way

  app = await openRecord('', 2)
  await eventually(() => expect(app.toasts).toEqual(['上次填写的内容已保存']))
  await app.type('请输入空腹血糖', '6.8')
  await app.tap('保存')
  await app.sees('保存成功')
  expect(cases().map(({ record }) => record.shentizhibiao.kognfuxuetang)).toEqual(
    expect.arrayContaining(['7.30', '6.8']),
  )
  expect(cases()).toHaveLength(known + 2)
})

it('leaves in the plan what the record does not speak of', async () => {
  const plan = planInfoOf(servers.world.users.sample('patient'))
  const before = { ...plan }
  const app = await openRecord('', 2)
  await app.type('请输入身高', '170.9')
  await app.type('请输入体重', '65.9')
  await app.type('请输入收缩压', '141')
  await app.tap('保存')
  await app.sees('保存成功')
  expect(plan).toMatchObject({
    h: 170.9,
    w: 65.9,
    BMI: '22.5',
    ssyH: 141,
    szyL: before.szyL,
    ldl: before.ldl,
    bfz: before.bfz,
  })
})

it.each([
  ['脑血管并发症', '脑血管并发症,冠心病'],
  ['无', '冠心病'],
])('adds what a new record names to the known illnesses: %s becomes %s', async (known, after) => {
  const plan = planInfoOf(servers.world.users.sample('patient'))
  plan.bfz = known
  const app = await openRecord('', 3)
  await app.tap('冠心病')
  await app.tap('保存')
  await app.sees('保存成功')
  expect(plan.bfz).toBe(after)
})

it.each([
  ['newest', 0, { lkxt: 6.6, rkxt: 6.6 }],
  ['an old', 1, {}],
])('takes over into the plan what was corrected in %s record', async (_, place, changed) => {
  const plan = planInfoOf(servers.world.users.sample('patient'))
  plan.bfz = '糖尿病足,白内障'
  const before = { ...plan }
  const app = await openRecord(cases()[place]?.nid, 2)
  await app.type('请输入空腹血糖', '6.6')
  await app.tap('修改')
  await app.sees('修改成功')
  expect(plan).toEqual({ ...before, ...changed })
})

it.each([
  ['a new record', false, { ssyH: 128 }],
  ['the newest record', true, { ssyH: 128 }],
])('leaves no slip of typing in the plan that was mended before %s could be saved', async (_, isOld, known) => {
  const plan = planInfoOf(servers.world.users.sample('patient'))
  Object.assign(plan, known)
  const before = { ...plan }
  const app = await openRecord(isOld ? cases()[0]?.nid : '', 2)
  await app.type('请输入收缩压', '182')
  const { savebingli, updatebingli } = patientDetailEndpoints
  servers.faults.next(isOld ? updatebingli : savebingli, { status: 500 })
  const save = isOld ? '修改' : '保存'
  await app.tap(save)
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.type('请输入收缩压', '')
  await app.tap(save)
  await app.sees(`${save}成功`)
  expect(plan).toEqual(before)
})

it('keeps what a colleague has changed in the plan, though the record needs three tries to be saved', async () => {
  const plan = planInfoOf(servers.world.users.sample('patient'))
  const app = await openRecord(cases()[0]?.nid, 2)
  for (const [tries, glucose] of ['16.6', '7.6'].entries()) {
    await app.type('请输入空腹血糖', glucose)
    servers.faults.next(patientDetailEndpoints.updatebingli, { code: 500, tips: `系统繁忙${tries}` })
    await app.tap('修改')
    await app.sees(`系统繁忙${tries}`)
    plan.ssyH = 128
  }
  await app.type('请输入空腹血糖', '6.6')
  await app.tap('修改')
  await app.sees('修改成功')
  expect(plan).toMatchObject({ lkxt: 6.6, ssyH: 128 })
})

it('keeps what a colleague has corrected while a draft lay there', async () => {
  const [newest] = cases()
  if (!newest) throw new Error('no record')
  let app = await openRecord(newest.nid, 2)
  await app.type('请输入空腹血糖', '6.6')
  newest.record.shentizhibiao.canhouxuetang = 9.9
  app = await openRecord(newest.nid, 2)
  await app.tap('修改')
  await app.sees('修改成功')
  expect(newest.record.shentizhibiao).toMatchObject({ kognfuxuetang: '6.6', canhouxuetang: 9.9 })
})

it('keeps the dose that a colleague has lowered while a draft with another drug lay there', async () => {
  const [newest] = cases()
  const [insulin] = newest?.record.zhu_she_list ?? []
  if (!newest || !insulin) throw new Error('no insulin')
  const first = await openRecord(newest.nid, 4)
  await first.tap('目前所有药物(注射)')
  await first.tap('药物名称')
  await first.tap('门冬胰岛素注射液')
  await first.type('输入用量', '6')
  await first.type('输入次数', '3')
  await first.tap('确定')
  await first.sees('每次6单位 每日3次')
  newest.record.zhu_she_list = [{ ...insulin, zhu_she_yong_ling: '8' }]
  const app = await openRecord(newest.nid, 4)
  await app.sees('已恢复上次未保存的内容')
  await app.sees('每次8单位')
  await app.tap('修改')
  await app.sees('修改成功')
  expect(newest.record.zhu_she_list.map((drug) => Number(drug.zhu_she_yong_ling)).sort()).toEqual([6, 8])
})

it('keeps both mealtime doses of an insulin that two counselors add, and shows all of them first', async () => {
  const [newest] = cases()
  const [insulin] = newest?.record.zhu_she_list ?? []
  if (!newest || !insulin) throw new Error('no insulin')
  const app = await openRecord(newest.nid, 4)
  await app.tap('目前所有药物(注射)')
  await app.tap('药物名称')
  await app.tap('门冬胰岛素注射液')
  await app.type('输入用量', '6')
  await app.type('输入次数', '1')
  await app.type('输入注射时间', '早餐前')
  await app.tap('确定')
  await app.sees('每次6单位 每日1次')
  const added = { zhu_she_name: '门冬胰岛素注射液', zhu_she_yong_ling: '8', zhu_she_mei_ri_ci_shu: '1' }
  newest.record.zhu_she_list = [insulin, { id: 'theirs', ...added, zhu_she_shi_jian: '晚餐前', zhu_she_bei_zhu: '' }]
  await app.tap('修改')
  const theirs = '门冬胰岛素注射液 每次8单位 每日1次 晚餐前'
  await app.sees(`对方改为：\n${theirs}\n保存后为：\n门冬胰岛素注射液 每次6单位 每日1次 早餐前\n${theirs}`)
  await app.tap('保存')
  await app.sees('修改成功')
  expect(newest.record.zhu_she_list.map((drug) => drug.zhu_she_yong_ling)).toEqual(['12', '8', '6'])
})

const twoDoses = ['门冬胰岛素注射液 每次8单位 每日3次', '门冬胰岛素注射液 每次6单位 每日3次']
it.each([
  ['asks about the two doses of', '', '8', twoDoses],
  ['stores once', '', '6', []],
  ['asks about the two doses of', ', one of them in a draft', '8', twoDoses],
  ['stores once', ', one of them in a draft', '6', []],
])('%s an insulin that two counselors add%s', async (_, draft, theirs, asked) => {
  const [newest] = cases()
  const [insulin] = newest?.record.zhu_she_list ?? []
  if (!newest || !insulin) throw new Error('no insulin')
  let app = await openRecord(newest.nid, 4)
  await app.tap('目前所有药物(注射)')
  await app.tap('药物名称')
  await app.tap('门冬胰岛素注射液')
  await app.type('输入用量', '6')
  await app.type('输入次数', '3')
  await app.tap('确定')
  await app.sees('每次6单位 每日3次')
  const added = { zhu_she_name: '门冬胰岛素注射液', zhu_she_yong_ling: theirs, zhu_she_mei_ri_ci_shu: '3' }
  newest.record.zhu_she_list = [insulin, { id: 'theirs', ...added, zhu_she_shi_jian: '', zhu_she_bei_zhu: '' }]
  if (draft) app = await openRecord(newest.nid, 4)
  await app.tap('修改')
  for (const text of asked) await app.sees(text)
  if (asked.length) await app.tap('保存')
  await app.sees('修改成功')
  expect(newest.record.zhu_she_list).toMatchObject([insulin, { ...added, id: 'theirs', zhu_she_yong_ling: '6' }])
})

it.each(['', ', also after a restart'])(
  'takes back what the server had stored without an answer%s',
  async (restart) => {
    const [newest] = cases()
    if (!newest) throw new Error('no record')
    newest.record.shentizhibiao.kognfuxuetang = '6.1'
    let app = await openRecord(newest.nid, 2)
    await app.type('请输入空腹血糖', '16.6')
    servers.faults.next(patientDetailEndpoints.updatebingli, { answerLost: true })
    await app.tap('修改')
    await eventually(() => expect(newest.record.shentizhibiao.kognfuxuetang).toBe('16.6'))
    await app.type('请输入空腹血糖', '6.1')
    if (restart) app = await openRecord(newest.nid, 2)
    await app.tap('修改')
    await app.sees('修改成功')
    expect(newest.record.shentizhibiao.kognfuxuetang).toBe('6.1')
  },
)

it.each([
  ['while the record is open', undefined],
  ['after a refused save', { code: 500, tips: '系统繁忙' }],
])('keeps what a colleague writes %s, in the record and in the plan', async (_, refusal) => {
  const [newest] = cases()
  const [insulin] = newest?.record.zhu_she_list ?? []
  if (!newest || !insulin) throw new Error('no insulin')
  const plan = planInfoOf(servers.world.users.sample('patient'))
  const app = await openRecord(newest.nid, 3)
  await app.tap('高血压')
  await app.type('请输入空腹血糖', '6.6')
  if (refusal) {
    servers.faults.next(patientDetailEndpoints.updatebingli, refusal)
    await app.tap('修改')
    await app.sees(refusal.tips)
  }
  newest.record = {
    ...structuredClone(newest.record),
    yiwanglishi: { bingfazheng: '青霉素过敏' },
    zhu_she_list: [{ ...insulin, zhu_she_yong_ling: '8' }],
    blimgs: ['/uploads/foot.png'],
  }
  newest.record.shentizhibiao.canhouxuetang = 9.9
  Object.assign(plan, { ssyH: 128, bfz: '糖尿病足,青霉素过敏' })
  await app.tap('修改')
  await app.sees('修改成功')
  expect(newest.record).toMatchObject({
    shentizhibiao: { kognfuxuetang: '6.6', canhouxuetang: 9.9 },
    yiwanglishi: { bingfazheng: '高血压,青霉素过敏' },
    zhu_she_list: [{ zhu_she_yong_ling: '8' }],
    blimgs: ['/uploads/foot.png'],
  })
  expect(plan).toMatchObject({ lkxt: 6.6, ssyH: 128 })
  expect(plan.bfz.split(',').sort()).toEqual(['糖尿病足', '青霉素过敏', '高血压'])
})

it.each([
  ['lowered', { zhu_she_yong_ling: '8' }, '每次8单位 每日1次 睡前 22:00', '每次8单位 每日1次 早餐前'],
  ['stopped', undefined, '已删除', '每次12单位 每日1次 早餐前'],
])(
  'shows what comes of an insulin that a colleague has %s and the user gives at another time',
  async (_, change, theirs, after) => {
    const { app, newest, insulin } = await openInsulin()
    await app.type('输入注射时间', '早餐前')
    await app.tap('确定')
    await app.sees('注射时间:早餐前')
    newest.record.zhu_she_list = change ? [{ ...insulin, ...change }] : []
    await app.tap('修改')
    await app.sees(theirs)
    await app.sees(after)
    expect(servers.sentTo(patientDetailEndpoints.updatebingli)).toEqual([])
    await app.tap('保存')
    await app.sees('修改成功')
    expect(newest.record.zhu_she_list).toMatchObject([{ ...change, zhu_she_shi_jian: '早餐前' }])
  },
)

it('asks only once about an insulin that gets another name while a colleague lowers its dose', async () => {
  const { app, newest, insulin } = await openInsulin()
  await app.tap('药物名称')
  await app.tap('门冬胰岛素注射液')
  await app.tap('确定')
  await app.sees('门冬胰岛素注射液')
  newest.record.zhu_she_list = [{ ...insulin, zhu_she_yong_ling: '8' }]
  await app.tap('修改')
  const dose = '每次8单位 每日1次 睡前 22:00'
  await app.sees(`对方改为：\n甘精胰岛素注射液 ${dose}\n保存后为：\n门冬胰岛素注射液 ${dose}`)
  expect(app.text()).not.toContain('已删除')
})

it('gives no insulin again that a colleague has stopped, only because the user has written a remark on it', async () => {
  const { app, newest } = await openInsulin()
  await app.type('输入备注信息', '轮换注射部位')
  await app.tap('确定')
  await app.sees('轮换注射部位')
  newest.record.zhu_she_list = []
  await app.tap('修改')
  await app.sees('对方改为：\n已删除\n保存后为：\n甘精胰岛素注射液 每次12单位')
  await app.tap('取消')
  expect(servers.sentTo(patientDetailEndpoints.updatebingli)).toEqual([])
})

it('keeps a dose that a colleague has lowered, though the record is renewed while the user writes on its drug', async () => {
  const { app, newest } = await openInsulin(async () => {
    Object.assign(cases()[0]?.record.zhu_she_list[0] ?? {}, { zhu_she_yong_ling: '8' })
    servers.faults.next(patientDetailEndpoints.binglixiangqing, { delayMs: 300 })
    await openPage('/pages/my/setting/feedback/feedback')
    await goBack()
  })
  await app.type('输入备注信息', '轮换注射部位')
  await new Promise((resolve) => setTimeout(resolve, 500))
  await app.tap('确定')
  await app.sees('轮换注射部位')
  await app.tap('修改')
  await app.sees('修改成功')
  expect(newest.record.zhu_she_list).toMatchObject([{ zhu_she_yong_ling: '8', zhu_she_bei_zhu: '轮换注射部位' }])
})

it.each([
  ['takes over', 'zhu_she_list', '甘精胰岛素注射液', { zhu_she_yong_ling: '9' }, undefined],
  ['takes over', 'kou_fu_list', '盐酸二甲双胍缓释片', { kou_fu_yong_ling: '9' }, undefined],
  ['leaves to a colleague', 'zhu_she_list', '甘精胰岛素注射液', { zhu_she_yong_ling: '8' }, 'zhu_she_yong_ling'],
  ['leaves to a colleague', 'kou_fu_list', '盐酸二甲双胍缓释片', { kou_fu_yong_ling: '8' }, 'kou_fu_yong_ling'],
] as const)(
  '%s a dose in %s that is changed after the phone has ended the app',
  async (_, list, name, dose, changed) => {
    const [newest] = cases()
    if (!newest) throw new Error('no record')
    const app = await openRecord(newest.nid, 4)
    await app.tap(name)
    await app.sees('每日次数(次/每日)')
    if (changed) Object.assign(newest.record[list][0] ?? {}, dose)
    servers.faults.next(patientDetailEndpoints.binglixiangqing, { delayMs: 300 }) // the record comes after the dose
    restoreStack(pageStack().map(addressOf))
    await eventually(() => expect(pageStack().at(-2)?.awake).toBe(true))
    await app.type('输入用量', '9')
    await app.tap('确定')
    if (changed) {
      await app.sees(`其他人已修改“${name}”，您填写的内容没有保留`)
      await app.tap('确定')
    }
    await app.sees(changed ? '每次8' : '每次9')
    await app.tap('修改')
    await app.sees('修改成功')
    expect(newest.record[list]).toMatchObject([dose])
  },
)

it('gives a drug that is chosen after a restart the dose that was typed for it, and forgets it with the page', async () => {
  const { app, newest } = await openInsulin()
  await app.type('输入用量', '6')
  await app.tap('药物名称')
  await app.sees('门冬胰岛素注射液')
  const addresses = pageStack().map(addressOf)
  const again = await openRecord(newest.nid, 4)
  restoreStack(addresses)
  await eventually(() => expect(pageStack().at(-2)?.awake).toBe(true))
  await again.tap('门冬胰岛素注射液')
  await again.sees('已恢复上次未保存的内容')
  await eventually(() => expect(pageStack().at(-2)?.awake).toBe(true))
  await again.tap('确定')
  await again.sees('每次6单位 每日1次')
  expect(again.text()).not.toContain('每次12单位')

  await again.tap('门冬胰岛素注射液')
  await again.type('输入用量', '60')
  await goBack()
  await again.tap('门冬胰岛素注射液')
  const doses = () =>
    [...document.querySelectorAll<HTMLInputElement>('[placeholder=输入用量]')].map(({ value }) => value)
  await eventually(() => expect(doses()).toEqual(['6']))
})

it("takes nothing for a colleague's after a restart that it has stored itself without an answer", async () => {
  const [newest] = cases()
  if (!newest) throw new Error('no record')
  Object.assign(newest.record.shentizhibiao, { shousuoya: '150', shuzhangya: '95' })
  let app = await openRecord(newest.nid, 2)
  await app.type('请输入收缩压', '140')
  await app.type('请输入的备注信息', '一周后复查')
  servers.faults.next(patientDetailEndpoints.updatebingli, { answerLost: true })
  await app.tap('修改')
  await eventually(() => expect(newest.record.shentizhibiao.shousuoya).toBe('140'))
  app = await openRecord(newest.nid, 2)
  await app.type('请输入收缩压', '138')
  await app.type('请输入的备注信息', '两周后复查')
  await app.tap('修改')
  await app.sees('修改成功')
  expect(newest.record).toMatchObject({ shentizhibiao: { shousuoya: '138' }, beizhu: { binglibeizhu: '两周后复查' } })
})

it('shows what comes of an old draft of a dose that a colleague has lowered since', async () => {
  const [newest] = cases()
  const [insulin] = newest?.record.zhu_she_list ?? []
  if (!newest || !insulin) throw new Error('no insulin')
  const first = await openRecord(newest.nid, 4)
  await first.tap('甘精胰岛素注射液')
  await first.type('输入用量', '10')
  await first.tap('确定')
  await first.sees('每次10单位 每日1次')
  newest.record.zhu_she_list = [{ ...insulin, zhu_she_yong_ling: '6', zhu_she_mei_ri_ci_shu: '2' }]
  // Also when the counselor has seen it, and comes back another time.
  for (const answer of ['取消', '取消', '保存']) {
    const app = await openRecord(newest.nid, 4)
    await app.sees('已恢复上次未保存的内容')
    await app.sees('未保存，现有记录为：甘精胰岛素注射液 每次6单位 每日2次 睡前 22:00')
    await app.tap('修改')
    await app.sees('对方改为：\n甘精胰岛素注射液 每次6单位 每日2次')
    await app.sees('每次10单位 每日2次')
    expect(servers.sentTo(patientDetailEndpoints.updatebingli)).toEqual([])
    await app.tap(answer)
  }
  await eventually(() => expect(newest.record.zhu_she_list[0]).toMatchObject({ zhu_she_yong_ling: '10' }))
})

it.each([
  ['stood in an old draft', { shuzhangya: '60' }, undefined, '150/60', '140/60'],
  ['is typed back to what it was before an old draft', { shousuoya: '130' }, '150', '130/95', '150/95'],
])('shows what comes of the two pressures where one %s', async (_, change, typedBack, theirs, after) => {
  const [newest] = cases()
  if (!newest) throw new Error('no record')
  Object.assign(newest.record.shentizhibiao, { shousuoya: '150', shuzhangya: '95' })
  const first = await openRecord(newest.nid, 2)
  await first.type('请输入收缩压', '140')
  Object.assign(newest.record.shentizhibiao, change)
  const app = await openRecord(newest.nid, 2)
  if (typedBack) await app.type('请输入收缩压', typedBack)
  await app.tap('修改')
  await app.sees(`对方改为：\n血压 ${theirs} mmHg\n保存后为：\n血压 ${after} mmHg`)
  await app.tap('保存')
  await app.sees('修改成功')
  const { shousuoya, shuzhangya } = newest.record.shentizhibiao
  expect(`${shousuoya}/${shuzhangya}`).toBe(after)
})

it.each([
  ['使用我填写的内容', '足部有一处破溃，已转外科，每日换药。'],
  ['保留对方的内容', '对青霉素过敏！\n改用头孢前先做皮试。'],
])('shows the remark that a colleague has written over an old draft: %s', async (choice, remark) => {
  const [newest] = cases()
  if (!newest) throw new Error('no record')
  const first = await openRecord(newest.nid, 5)
  await first.type('请输入的备注信息', '足部有一处破溃，已转外科，每日换药。')
  newest.record.beizhu = { binglibeizhu: '对青霉素过敏！\n改用头孢前先做皮试。' }
  const app = await openRecord(newest.nid, 5)
  await app.sees('已恢复上次未保存的内容')
  servers.faults.next(patientDetailEndpoints.updatebingli, { code: 500, tips: '系统繁忙' })
  await app.tap('修改')
  await app.sees('对青霉素过敏！')
  await app.tap(choice)
  await app.sees('系统繁忙')
  await app.tap('修改') // they have decided
  await app.sees('修改成功')
  expect(newest.record.beizhu.binglibeizhu).toBe(remark)
})

it('leaves a birth date where it is when an old record is corrected after New Year', async () => {
  const [newest] = cases()
  if (!newest) throw new Error('no record')
  newest.record.jichuxinxi.nianling = '1961-04-12'
  const { age } = planInfoOf(servers.world.users.sample('patient'))
  const app = await openRecord(newest.nid, 2)
  await app.type('请输入空腹血糖', '6.6')
  vi.setSystemTime(new Date('2025-01-01T08:00:00'))
  await app.tap('修改')
  await app.sees('修改成功')
  expect(cases()[0]?.record.jichuxinxi.nianling).toBe('1961-04-12')
  expect(planInfoOf(servers.world.users.sample('patient')).age).toBe(age)
})

it.each([{ status: 500 }, { body: '{"code":200,"data":null}' }])(
  'cannot write over a record that %o has not brought',
  async (fault) => {
    servers.faults.next(patientDetailEndpoints.binglixiangqing, fault)
    const app = await openRecord(cases()[0]?.nid)
    await app.sees('加载失败')
    expect(app.text()).not.toContain('修改')
    await app.tap('重试')
    await app.sees('甘精胰岛素注射液')
    await app.tap('修改')
    await app.sees('修改成功')
    expect(servers.sentTo(patientInfo.SugarManagerPlanSet)).toEqual([])
    expect(cases()[0]?.record.zhu_she_list).toHaveLength(1)
  },
)

it.each([
  ['with meters', ({ userNumber }: Patient) => userNumber],
  ['without a meter, who share the number 0', () => userId(0)],
])('takes no drug of another patient that a notice has opened over it: patients %s', async (_, numberOf) => {
  const open = (patient: Patient) => pageUrl(route, { bbsUserId: patient.id, userId: numberOf(patient), firstLxbh: 4 })
  const app = await openApp(open(servers.world.users.sample('patient')), { as: 'counselor' })
  await app.tap('目前所有药物(口服)')
  await app.tap('药物名称')
  await app.tap('阿卡波糖片')
  await app.type('输入用量', '50')
  await app.type('输入次数', '3')

  await openPage(open(servers.world.users.sample('patientWithoutPhone')))
  await app.tap('目前所有药物(口服)')
  await app.tap('药物名称')
  await app.tap('格列美脲片')
  await app.type('输入用量', '2')
  await app.type('输入次数', '1')
  await app.tap('确定')
  await app.sees('每次2毫克 每日1次')
  await app.tap('返回')
  await app.sees('阿卡波糖片')
  await app.tap('确定')
  await app.sees('每次50毫克 每日3次')
  expect(app.text()).not.toContain('格列美脲片')
})

it('is only read in a team without the right to edit', async () => {
  setGroupMode(true)
  setDoctorPatientDetailPermisson({ ...state.doctorPatientDetailPermisson, permission_cases: false })
  const app = await openRecord(cases()[0]?.nid)
  await app.sees('甘精胰岛素注射液')
  expect(app.text()).not.toMatch(/修改|添加/)
  const usable = document.querySelectorAll(
    `[data-route="${route.slice(1)}"] .case-section :is(button, input, textarea):enabled`,
  )
  expect([...usable].filter((field) => !field.hasAttribute('readonly'))).toEqual([])
  setGroupMode(false)
})
