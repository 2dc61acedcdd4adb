/*
 * Checks the order and shortening of the two parts of a patient's name, and which patients need
 * their whole names shown.
 */
import { expect, it } from 'vitest'
import { findLookalikes, patientName } from './patientName'

const patient = (UserRemark: string | null, UserName: string | null) => ({ UserRemark, UserName })

it.each([
  ['扫码绑定', '王秀英', ['王秀英', '扫码绑定']],
  ['3床', '王秀英', ['3床', '王秀英']],
  ['3床', null, ['3床', '']],
  [null, '王秀英', ['王秀英', '']],
  ['每周二下午来', '阿卜杜拉·艾山', ['每周二下午来', '阿卜杜拉·艾山']],
  ['每周二下午复诊', '阿卜杜拉·艾山江·买', ['每周二下午复...', '阿卜杜拉·艾山江...']],
])('%s, %s', (remark, name, shown) => {
  expect(patientName(patient(remark, name))).toEqual(shown)
})

it('finds whom a shortened name would mix up', () => {
  const student = patient('控糖营二期学员', '王伟')
  const leader = patient('控糖营二期学员组长', '王伟')
  const other = patient('控糖营二期学员组长', '李伟')
  const twins = [patient('', '张敏'), patient('', '张敏')]
  // Student and leader both shorten to "控糖营二期学..." with 王伟. `other` differs by name, and the twins
  // stay out because even their whole names are equal.
  const found = findLookalikes([student, other, leader, ...twins])
  expect([...found]).toEqual([student, leader])
  expect(patientName(leader, { isWhole: true })).toEqual(['控糖营二期学员组长', '王伟'])
})
