/*
 * Checks that `logText` keeps personal and bank details out of its text, whatever field names a
 * record uses for them.
 */
import { expect, it } from 'vitest'
import { logText } from './logText'

it.each([
  ['an application', { DoctorName: '王小帆', Mobile: '13900000001', SmsCode: '246810' }],
  ['an earlier application', { data: [{ zxsmc: '王小帆', zxssj: '13900000001' }] }],
  ['a payout account', { bankAccountNumber: '13900000001', name: '王小帆', mobile: '13900000001' }],
  ['the account of a company', { data: { accountNumber: '13900000001', accountBank: '榕江银行' } }],
  ['the tax number of a company', { taxNumber: '13900000001', companyName: '榕江' }],
  ['a profile', { data: { name: '王小帆', diabetesType: '2型' } }],
])('tells nothing of %s', (_, record) => {
  // One pattern covers the values of all rows, including a bank name that merely contains the
  // company's.
  expect(logText({ code: 500, ...record })).not.toMatch(/王小帆|13900000001|246810|2型|榕江/)
})
