/*
 * Exercises the screen of one patient group from its title bar: managing members, renaming,
 * removing, and setting targets and measuring times. The tests drive the app by visible texts and
 * compare the result with the simulated server's data, which they also change directly to play
 * another device. Faults are queued for particular endpoints to lose, delay or refuse answers.
 * Because requests run in the background, most results are awaited with eventually before the next
 * step relies on them.
 */
import { expect, it } from 'vitest'
import { groupsOf } from '../../../../../server/patientGroup/data'
import { targetOf } from '../../../../../server/sugarPlan/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { comeBack } from '../../../../../testing/wakeAt'
import { patientGroupEndpoints as endpoints } from '@/api/patientGroup'
import { patientGroupSettingEndpoints as settings } from '@/api/patientGroupSetting'
import { events } from '@/common/events'
import { pageUrl } from '@/platform/navigation'

const openGroup = (query: { wayId: number; dataId?: string; wayName: string }) =>
  openApp(pageUrl('/pages/doctor/patient/doctor-patient-more/doctor-patient-more', query), { as: 'counselor' })
const ownGroup = { wayId: 1000, dataId: '3102', wayName: '每周随访' }
/**
 * Looks the group up anew on each call, so assertions see the server's present state, or undefined
 * when the group is gone.
 */
const group = () => groupsOf(servers.world.users.sample('counselor')).own.find(({ id }) => id === ownGroup.dataId)
/**
 * Hidden buttons stay in the document with display none and must be filtered out. A button without
 * an aria-label is known by its text.
 */
const buttons = () =>
  [...document.querySelectorAll<HTMLElement>('.title-bar__buttons button')]
    .filter(({ style }) => style.display !== 'none')
    .map((button) => button.getAttribute('aria-label') ?? button.textContent)

// The cases follow wayId and dataId. Without a dataId there are no buttons, and the empty menu
// text ends the test early. A dataId of '0' is given but not above zero, so the menu lacks 编辑.
// Only wayId 1000 with a positive dataId also gets 成员管理.
it.each([
  ['a subset of the workbench', { wayId: 6, wayName: '低血糖' }, [], ''],
  ['a group of the server', { wayId: 5, dataId: '0', wayName: '总管理患者' }, ['分组管理'], '设置 移除 取消'],
  ['an own group', ownGroup, ['成员管理', '分组管理'], '设置 编辑 移除 取消'],
])('offers for %s what can be done with it', async (_, query, offered, menu) => {
  const app = await openGroup(query)
  await app.sees(query.wayName)
  expect(buttons()).toEqual(offered)
  if (!menu) return
  await app.tap('分组管理')
  await eventually(() => expect(app.text()).toBe(menu))
})

it('acts on the group itself while the list shows another subset', async () => {
  const app = await openGroup(ownGroup)
  await app.tap('分组')
  await app.tap('低血糖')
  await app.tap('确定')
  // From here the title names the subset, while the settings and the removal below must still name
  // the group that was opened.
  await eventually(() => expect(document.querySelector('.title-bar__title')?.textContent).toBe('低血糖'))
  await app.tap('分组管理')
  await app.tap('设置')
  await app.sees('控糖目标')
  expect(document.querySelector('[data-route$=doctor-patient-group-setting] h2')?.textContent).toBe('每周随访')
  await app.tap('返回')
  await app.tap('分组管理')
  await app.tap('移除')
  await app.sees('确认要移除吗')
  expect(app.text()).toContain('每周随访')
})

it('saves the members that were changed and shows the group anew', async () => {
  const members = [...(group()?.members ?? [])]
  const app = await openGroup(ownGroup)
  await app.tap('成员管理')
  // Waits for the rows, so that this save is made with a loaded list and can show that unchanged
  // ticks leave the members as they were.
  await eventually(() => expect(document.querySelectorAll('.choice-row').length).toBeGreaterThan(3))
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  expect(new Set(group()?.members)).toEqual(new Set(members))

  // Counted before the second save, so that only a later request for the patients can raise the
  // number.
  const asked = servers.sentTo(endpoints.getGroupPatients).length
  await app.tap('成员管理')
  await eventually(() => expect(document.querySelectorAll('.choice-row').length).toBeGreaterThan(3))
  await app.tap('全选')
  await app.tap('保存')
  await eventually(() => expect(group()?.members.size).toBeGreaterThan(members.length))
  await eventually(() => expect(servers.sentTo(endpoints.getGroupPatients).length).toBeGreaterThan(asked))
})

it('takes in everybody, also when told so before the list is there', async () => {
  const { users } = servers.world
  const app = await openGroup(ownGroup)
  // Holds the list back for 100 ms, so the tap on 全选 comes before there are rows to tick. The
  // choice has to be applied when they arrive.
  servers.faults.next(endpoints.getGroupMemberManagePatients, { delayMs: 100 })
  await app.tap('成员管理')
  await app.tap('全选')
  await eventually(() => expect(document.querySelectorAll('.choice-row :checked').length).toBeGreaterThan(3))
  await app.tap('保存')
  await eventually(() => expect(group()?.members.size).toBe(users.patientsOf(users.sample('counselor')).length))
})

it('saves the members as they were ticked, also when the counselor has to log in first', async () => {
  // Takes the number itself, which stays the same when the set shrinks later. Without a group it
  // becomes NaN and the last assertion fails.
  const { size } = group()?.members ?? {}
  const app = await openGroup(ownGroup)
  await app.tap('成员管理')
  await eventually(() => expect(document.querySelectorAll('.choice-row').length).toBeGreaterThan(3))
  // Picks a row that is ticked, so the click takes one member out. That untick must survive the
  // login and the reload, which gives size - 1.
  document.querySelector<HTMLElement>('.choice-row:has(:checked)')?.click()
  events.emit('LoginOut', {})
  await app.tap('重试')
  await eventually(() => expect(document.querySelectorAll('.choice-row').length).toBeGreaterThan(3))
  await app.tap('保存')
  await eventually(() => expect(group()?.members.size).toBe(Number(size) - 1))
})

it('keeps the members who have come and lets those go who have left since the list was opened', async () => {
  const { users } = servers.world
  // Deliberately not copied: the delete and add further down change the server's group behind the
  // open screen.
  const members = group()?.members ?? new Set()
  const [stays, leaves] = [...members]
  const comes = users.patientsOf(users.sample('counselor')).find((patient) => !members.has(patient))
  if (!stays || !leaves || !comes) throw new Error('The group has too few members')
  const app = await openGroup(ownGroup)
  await app.tap('成员管理')
  await eventually(() => expect(document.querySelectorAll('.choice-row').length).toBeGreaterThan(3))
  members.delete(leaves)
  members.add(comes)
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  // The counselor touched none of these three, so saving must neither bring back the one who left
  // nor drop the one who came.
  expect([stays, leaves, comes].map((patient) => group()?.members.has(patient))).toEqual([true, false, true])
})

it('shows the present members when the counselor comes back, with the ticks that they have set', async () => {
  const { users } = servers.world
  const members = group()?.members ?? new Set()
  const app = await openGroup(ownGroup)
  await app.tap('成员管理')
  // Queries the document on every call, since the rows may be drawn again when the list is
  // refreshed.
  const boxes = () => [...document.querySelectorAll<HTMLInputElement>('.choice-row input')]
  const ticked = () => boxes().filter(({ checked }) => checked).length
  await eventually(() => expect(ticked()).toBe(members.size))
  boxes()
    .find(({ checked }) => !checked)
    ?.click()
  await eventually(() => expect(ticked()).toBe(members.size + 1))

  const everybody = users.patientsOf(users.sample('counselor'))
  const left = [...members][0] ?? expect.fail('The group is empty')
  // Changes the group while the app is away. One member leaves and the last three patients join,
  // unless they were members already.
  comeBack(() => {
    members.delete(left)
    for (const patient of everybody.slice(-3)) members.add(patient)
  })
  const { size } = members
  // The server's new size plus the one tick set by hand. This needs the ticked patient not to be
  // among the last three, or the tick would add nobody.
  await eventually(() => expect(ticked()).toBe(size + 1))
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  expect(group()?.members.size).toBe(size + 1)
})

it('takes a member out again who was stored without an answer', async () => {
  const members = [...(group()?.members ?? [])]
  const app = await openGroup(ownGroup)
  await app.tap('成员管理')
  await eventually(() => expect(document.querySelector('.choice-row :checked')).toBeTruthy())
  const other = [...document.querySelectorAll<HTMLElement>('.choice-row')].find((row) => !row.querySelector(':checked'))
  other?.click()
  // The member is stored, yet the screen gets no answer. The untick that follows must still be
  // sent as a removal, although the patient was no member when the list was opened.
  servers.faults.next(endpoints.setGroupPatients, { answerLost: true })
  await app.tap('保存')
  // Makes sure the first save has reached the server before the same row is clicked again.
  await eventually(() => expect(group()?.members.size).toBe(members.length + 1))
  other?.click()
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  expect(new Set(group()?.members)).toEqual(new Set(members))
})

it('keeps a renamed group open to the team, though the first question about it has failed', async () => {
  // Writes straight into the server's group, so the app can learn of the visibility only by
  // asking.
  Object.assign(group() ?? {}, { isOpen: true })
  servers.faults.next(endpoints.getPatientGroupCreateOptions, { status: 500 })
  const app = await openGroup(ownGroup)
  await app.tap('分组管理')
  await app.tap('编辑')
  await app.type('分组名称', '高血压重点')
  await app.tap('确定')
  await eventually(() => expect(group()).toMatchObject({ name: '高血压重点', isOpen: true }))

  await eventually(() => expect(app.toasts.at(-1)).toBe('修改成功'))
  expect(document.querySelector('.title-bar__title')?.textContent).toBe('高血压重点')
  // Opening the dialog a second time shows that it starts from the new name, not from the one in
  // the page's address.
  await app.tap('分组管理')
  await app.tap('编辑')
  expect(document.querySelector<HTMLInputElement>('.text-dialog input')?.value).toBe('高血压重点')
})

// Each half changes one field in the dialog and the other on the server. Only the field the
// counselor touched may be written, so the foreign change has to survive.
it('leaves name and visibility as they were changed elsewhere while the dialog was open', async () => {
  const app = await openGroup(ownGroup)
  await app.tap('分组管理')
  await app.tap('编辑')
  await app.tap('是否团队成员可见')
  Object.assign(group() ?? {}, { name: '高血压重点' })
  await app.tap('确定')
  await eventually(() => expect(group()).toMatchObject({ name: '高血压重点', isOpen: true }))

  await app.tap('分组管理')
  await app.tap('编辑')
  await app.type('分组名称', '高血压随访')
  // The switch must show the old value before the server's one changes. Otherwise the dialog might
  // load the new value, and the test would prove nothing.
  await eventually(() => expect(document.querySelector('.text-dialog [aria-checked=true]')).toBeTruthy())
  Object.assign(group() ?? {}, { isOpen: false })
  await app.tap('确定')
  await eventually(() => expect(group()).toMatchObject({ name: '高血压随访', isOpen: false }))
})

it('renames no group while nobody knows whether the team sees it', async () => {
  Object.assign(group() ?? {}, { isOpen: true })
  // Two failures keep the visibility unknown up to the first confirmation, which must store
  // nothing. The second confirmation gets an answer and saves the name, with the group still open.
  servers.faults.next(endpoints.getGroupConfig, { status: 500, times: 2 })
  const app = await openGroup(ownGroup)
  await app.tap('分组管理')
  await app.tap('编辑')
  await app.type('分组名称', '高血压重点')
  await app.tap('确定')
  await eventually(() => expect(app.toasts.at(-1)).toContain('名称没有保存'))
  expect(group()).toMatchObject({ name: '每周随访', isOpen: true })
  await app.tap('确定')
  await eventually(() => expect(group()).toMatchObject({ name: '高血压重点', isOpen: true }))
})

it('cannot send the members away while they are unknown', async () => {
  servers.faults.next(endpoints.getGroupMemberManagePatients, { status: 500 })
  const app = await openGroup(ownGroup)
  await app.tap('成员管理')
  await app.sees('重试')
  // Clicks the save button directly while the list has failed to load. An empty selection sent now
  // would clear the group, so no request may go out.
  document.querySelector<HTMLElement>('.select-screen .action-bar button')?.click()
  await app.tap('重试')
  await app.sees('全选')
  expect(servers.sentTo(endpoints.setGroupPatients)).toEqual([])
})

it('removes the group, though the answer gets lost', async () => {
  const app = await openGroup(ownGroup)
  servers.faults.next(endpoints.delGroup, { answerLost: true })
  await app.tap('分组管理')
  await app.tap('移除')
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toContain('移除成功'))
  // The screen closes a moment after the message, hence the waiting.
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
})

it('sets a target and the measuring periods for all of the group', async () => {
  const app = await openApp(
    pageUrl('/pages/doctor/patient/doctor-patient-group-setting/doctor-patient-group-setting', ownGroup),
    { as: 'counselor' },
  )
  await app.tap('保存控糖目标')
  expect(app.toasts).toEqual(['请选择控糖目标']) // nobody has chosen one
  await app.tap('严格')
  await app.tap('保存控糖目标')
  await app.sees(`该组${group()?.members.size}位患者的控糖目标都会改为\n空腹/餐前 4.4-6.1\n餐后2小时 6.1-7.8`)
  // The dialog only announces the change. Nothing may be sent before 确认应用.
  expect(servers.sentTo(settings.setPatientGroupSugarRange)).toEqual([])
  await app.tap('确认应用')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  // The values match the dialog: 4.4 and 6.1 travel as cqd and cqg, 6.1 and 7.8 as chd and chg.
  expect(servers.sentTo(settings.setPatientGroupSugarRange)).toEqual([
    { wayId: 1000, dataId: '3102', cqg: 6.1, cqd: 4.4, chg: 7.8, chd: 6.1, refer: 3 },
  ])
  // One member stands for the group, to show that the target has reached the patients themselves.
  const [patient] = group()?.members ?? []
  expect(patient && targetOf(patient)).toMatchObject({ cqdxt: 4.4, cqgxt: 6.1, refer: 3 })

  await app.tap('自定义')
  // A lowest value of 6.5 is not below the highest one, and an empty field is no value at all.
  // Each has its own message.
  for (const [value, fault] of [
    ['6.5', '最低值应小于最高值'],
    ['', '请填写最低值和最高值'],
  ]) {
    const [low] = document.querySelectorAll<HTMLInputElement>('.group-target input')
    if (low) Object.assign(low, { value }).dispatchEvent(new Event('input'))
    low?.dispatchEvent(new Event('blur'))
    await app.tap('保存控糖目标')
    // The count stays at 1, the save made earlier, so neither faulty input was sent.
    expect([app.toasts.at(-1), servers.sentTo(settings.setPatientGroupSugarRange).length]).toEqual([fault, 1])
  }

  await app.tap('应用于该组患者')
  await app.sees('早餐前 05:00')
  await app.tap('取消')
  expect(servers.sentTo(settings.setPatientGroupSugarTimeSlot)).toEqual([])
  await app.tap('应用于该组患者')
  await app.tap('确认应用')
  await eventually(() => expect(servers.sentTo(settings.setPatientGroupSugarTimeSlot).length).toBe(1))
  expect(servers.sentTo(settings.setPatientGroupSugarTimeSlot)[0]).toEqual({
    wayId: 1000,
    dataId: '3102',
    ...{ dawnBefore: '04:00', breakfastBefore: '05:00', breakfastAfter: '08:00', lunchBefore: '11:00' },
    ...{ lunchAfter: '15:00', dinnerBefore: '17:00', dinnerAfter: '20:00', sleepBefore: '23:00' },
  })
})
