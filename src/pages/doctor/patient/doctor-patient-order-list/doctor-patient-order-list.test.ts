/*
 * Compares what a counselor sees of a patient's purchases with the orders the test server holds
 * for the same sample patient. The first test walks from the patient page to the list, into four
 * orders and back. The second changes the server's data before it opens either page directly by
 * its address, so that the refusal has to come from the pages and the server rather than from a
 * hidden link.
 */
import { expect, it } from 'vitest'
import { orderStatus } from '@/api/shopOrder'
import { patientInfo } from '@/api/patientInfo'
import { pageUrl } from '@/platform/navigation'
import { ordersOf } from '../../../../../server/shopOrder/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { openPatientPage } from '../../../../../testing/openPatientPage'

const actions = ['去付款', '取消订单', '删除订单', '确认收货', '申请售后', '评价有礼', '去分享', '联系卖家']

it('shows what a patient has bought and leaves it as it is', async () => {
  const orders = ordersOf(servers.world.users.sample('patient'))
  const app = await openPatientPage()
  await app.tap('购买记录')
  for (const { id } of orders.slice(0, 10)) await app.sees(id) // the first page
  expect(servers.sentTo(patientInfo.getPatientSso)).toHaveLength(1)
  // One order for each of four states, since the state could decide which buttons a page offers.
  for (const state of [orderStatus.unpaid, orderStatus.shipped, orderStatus.received, orderStatus.groupOpen]) {
    const id = orders.find(({ status }) => status === state)?.id ?? ''
    await app.tap(id)
    await app.sees(`订单号：${id}`)
    await app.sees('实付金额(含运费):')
    expect(actions.filter((action) => app.text().includes(action))).toEqual([])
    await app.tap('返回')
    // The next id is tapped on the list, so the list has to be back first.
    await eventually(() => expect(app.screen()).toMatch(/order-list$/))
  }
  expect(actions.filter((action) => app.text().includes(action))).toEqual([])
})

it("shows neither the list nor an order of somebody else's patient", async () => {
  const patient = servers.world.users.sample('patient')
  const order = ordersOf(patient).find(({ status }) => status === orderStatus.shipped)
  // Leaves the patient without a counselor, so the pages opened below ask for somebody else's
  // patient.
  patient.counselorId = undefined
  const folder = '/pages/doctor/patient'
  const list = pageUrl(`${folder}/doctor-patient-order-list/doctor-patient-order-list`, { ssoUserId: patient.ssoId })
  await (await openApp(list, { as: 'counselor' })).sees('重试')
  const detail = pageUrl(`${folder}/doctor-patient-order-detail/doctor-patient-order-detail`, {
    orderid: order?.id ?? '',
  })
  await (await openApp(detail, { as: 'counselor' })).sees('无权查看该患者的资料')
})
