import { expect, it } from 'vitest'
import { readPressureStatistics, readTestPlan } from './bloodPressureAnswers'
import { followUpReportEndpoints } from './followUpReport'
import { glucoseEndpoints } from './glucose'
import { readReading } from './glucoseAnswers'
import { homeEndpoints } from './home'
import { inviteEndpoints } from './invite'
import { noticeSettingEndpoints } from './noticeSetting'
import { patientDetailEndpoints } from './patientDetail'
import { patientGroupEndpoints } from './patientGroup'
import { cartEndpoints } from './shopCart'
import { readOrders } from './shopOrder'
import { statisticsEndpoints } from './statistics'
import { subscriptionEndpoints } from './subscription'

it.each<[string, ((answer: unknown) => unknown) | undefined, unknown, unknown]>([
  [
    'who belongs to a group',
    patientGroupEndpoints.getGroupMemberManagePatients.read,
    [{ IsExist: 'False' }, { IsExist: 'True' }],
    [{ IsExist: false }, { IsExist: true }],
  ],
  ['who sees a group', patientGroupEndpoints.getGroupConfig.read, { opengroup: 'False' }, { opengroup: false }],
  [
    'what a counselor may do',
    patientDetailEndpoints.getAction.read,
    { permission_chat: 'True', permission_target: 'False' },
    { permission_chat: true, permission_target: false, permission_cases: false },
  ],
  [
    'which messages come',
    subscriptionEndpoints.getPatientMessageSubSetting.read,
    [{ ways: [{ sub: 'True' }, { sub: 1 }, { sub: '0' }] }],
    [{ ways: [{ sub: true }, { sub: true }, { sub: false }] }],
  ],
  [
    'which answer was chosen',
    followUpReportEndpoints.GetPatientReportInfo.read,
    [{ zdxxxx: [{ IsChecked: 'True' }, { IsChecked: false }] }],
    [{ zdxxxx: [{ IsChecked: true }, { IsChecked: false }] }],
  ],
  [
    'when to measure',
    readTestPlan,
    { plans: [{ NeedTest: 'True' }, { NeedTest: 'False' }] },
    { plans: [{ NeedTest: 1 }, { NeedTest: 0 }] },
  ],
  [
    'what was noted beside a reading',
    readReading,
    { bzImg: 3, xtbz: 12, tbsj: null, sbbh: 947 },
    { bzImg: '3', xtbz: '12', tbsj: null, sbbh: 947 },
  ],
  [
    'which counselors there are',
    glucoseEndpoints.getConsultants.read,
    [{ doc_name: '林佳慧', userMedals: [null], usertag: null }],
    [{ doc_name: '林佳慧', userMedals: [], usertag: [] }],
  ],
  [
    'what the cart holds',
    cartEndpoints.GetCartList.read,
    [{ IsLimitDiscount: true, IsExceptSKU: 'False' }, {}],
    [{ IsLimitDiscount: 1, IsExceptSKU: 0 }, { IsLimitDiscount: -1 }],
  ],
  [
    'how old a patient is, and that nothing was measured yet',
    patientDetailEndpoints.PatientDetail.read,
    [{ csnl: '62', bingcheng: '0', UploadTimes: '0', ManagerDays: null }],
    [{ csnl: 62, bingcheng: 0, UploadTimes: 0, ManagerDays: undefined }],
  ],
  [
    'who follows the company’s account',
    glucoseEndpoints.GetWeChatIsSubscribe.read,
    [{ IsSubscribe: true }, { IsSubscribe: 'False' }, { IsSubscribe: '1' }],
    [{ IsSubscribe: 1 }, { IsSubscribe: 0 }, { IsSubscribe: 1 }],
  ],
  [
    'when no alarm may come',
    noticeSettingEndpoints.GetNotDisturb.read,
    [{ StartTime: '0001-01-01T00:00:00', EndTime: '0001-01-01T06:30:00' }],
    [{ StartTime: '0001-01-01T00:00:00', EndTime: '0001-01-01T06:30:00' }],
  ],
  ['that an order goes out at once', readOrders, [{ DeliveryTime: '0001-01-01T00:00:00' }], [{ DeliveryTime: '' }]],
])('reads %s, however a server writes it', (_, read, answer, record) => {
  expect(read?.(answer)).toMatchObject(record as object)
})

it.each<[string, ((answer: unknown) => unknown) | undefined, object]>([
  ['glucose statistics', glucoseEndpoints.getSugarStatistics.read, { Table1: [], Table4: [] }],
  ['statistics of blood pressures', readPressureStatistics, { total: undefined, avgSbp: undefined }],
  ['this week’s tests', homeEndpoints.GetPatientThisWeekSugarPlan.read, { planTime: undefined }],
  ['figures of a counselor’s patients', statisticsEndpoints.UserPlanStatistics.read, { ExistPlanCount: undefined }],
  ['invited friends', inviteEndpoints.GetInviteUserList.read, { data: [], total: 0 }],
])('a new user without %s has none, and reads of no failure', (_, read, none) => {
  for (const nothing of [null, '']) expect(read?.(nothing)).toMatchObject(none)
  expect(() => read?.(['odd'])).toThrow()
})
